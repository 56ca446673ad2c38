import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { code, createTime, id } from './columns'

/** The message centre. Types 1 to 15, 24 and 25 are about orders, 16 and 17 notices, 18 to 20 rides, 26 to 30 interactions. */
export const systemMessages = sqliteTable('lb_message', {
  id: id(),
  userId: text('user_id').notNull(),
  lbMessageMsgtype: integer('lb_message_msgtype').notNull(),
  lbMessageTit: text('lb_message_tit').notNull(),
  lbMessageMsg: text('lb_message_msg').notNull(),
  /** 2 unread, 1 read */
  lbMessageReadonly: code('lb_message_readonly', 2),
  /** The record that it leads to, as in the ledger, or the comment that it tells of */
  kind: text('kind'),
  recordId: text('record_id'),
  createTime: createTime(),
}, table => [
  index('message_user').on(table.userId, table.createTime),
  index('message_about').on(table.kind, table.recordId),
  index('message_newest').on(table.userId, table.lbMessageReadonly, table.lbMessageMsgtype, table.createTime, table.id),
])

/** What the operator tells everybody. */
export const announcements = sqliteTable('lb_system_notice', {
  id: id(),
  title: text('title').notNull(),
  /** HTML */
  content: text('content').notNull(),
  createTime: createTime(),
}, table => [index('announcement_time').on(table.createTime)])

/** What users tell the operator. */
export const feedback = sqliteTable('lb_user_opinion', {
  id: id(),
  userId: text('user_id').notNull(),
  lbContent: text('lb_content').notNull(),
  /** Pictures, joined by "," */
  lbImgs: text('lb_imgs'),
  createTime: createTime(),
}, table => [index('feedback_user').on(table.userId)])
