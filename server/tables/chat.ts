import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { stamp } from '../time'
import { code, createTime, id } from './columns'

export const chatRooms = sqliteTable('lb_chat_room', {
  id: id(),
  /** Of a private room the two chat users' ids, sorted and joined by ",": the two have one room; empty for a group */
  pair: text('pair').unique(),
  /** Of a group only: a private room shows the other one's name and picture */
  chatRoomName: text('chat_room_name'),
  chatRoomImg: text('chat_room_img'),
  createTime: createTime(),
})

export const chatRoomMembers = sqliteTable('lb_chat_room_member', {
  chatRoomId: text('chat_room_id').notNull(),
  chatUserUuid: text('chat_user_uuid').notNull(),
  /** Whatever others have said after this message is unread. */
  lastReadId: code('last_read_id', 0),
  /** Deleted from this member's list until the next message */
  hidden: integer('hidden', { mode: 'boolean' }).notNull().$default(() => false),
}, table => [
  primaryKey({ columns: [table.chatRoomId, table.chatUserUuid] }),
  index('member_rooms').on(table.chatUserUuid),
])

export const chatMessages = sqliteTable('lb_chat_message', {
  /** Counts up by itself */
  chatRoomMessageSingId: integer('chat_room_message_sing_id').primaryKey(),
  chatRoomId: text('chat_room_id').notNull(),
  chatRoomMessageSingFrom: text('chat_room_message_sing_from').notNull(),
  /** "-1" in a group */
  chatRoomMessageSingTo: text('chat_room_message_sing_to').notNull(),
  /** JSON text of `{ type, content }` */
  chatRoomMessageSingContent: text('chat_room_message_sing_content').notNull(),
  chatRoomMessageSingTime: text('chat_room_message_sing_time').notNull().$default(() => stamp()),
}, table => [index('chat_message_room').on(table.chatRoomId, table.chatRoomMessageSingId)])

export const chatReports = sqliteTable('lb_vehicle_im_report', {
  id: id(),
  userId: text('user_id').notNull(),
  /** The chat user's id; "-1" from a group */
  beenUserId: text('been_user_id').notNull(),
  /** Reasons, then pictures, each joined by "," */
  reportName: text('report_name').notNull(),
  photograph: text('photograph').notNull(),
  createTime: createTime(),
})
