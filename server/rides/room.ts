import { and, eq, sql } from 'drizzle-orm'
import { chatUserId } from '../../src/shared/chat/chatFrames'
import { db } from '../database'
import { chatMessages, chatRoomMembers, chatRooms } from '../tables'

/** The group room of a ride: for its organiser and whoever has a place. */

/** What has been said before is no news for whoever comes now. */
export const admit = (chatRoomId: string, userId: string) => db.insert(chatRoomMembers).values({
  chatRoomId, chatUserUuid: chatUserId(userId),
  lastReadId: sql`(SELECT coalesce(max(${chatMessages.chatRoomMessageSingId}), 0) FROM ${chatMessages} WHERE ${chatMessages.chatRoomId} = ${chatRoomId})`,
}).onConflictDoNothing().run()

export const expel = (chatRoomId: string, userId: string) => db.delete(chatRoomMembers)
  .where(and(eq(chatRoomMembers.chatRoomId, chatRoomId), eq(chatRoomMembers.chatUserUuid, chatUserId(userId)))).run()

export function openRoom(chatRoomName: string, chatRoomImg: string, organiserId: string) {
  const { id } = db.insert(chatRooms).values({ chatRoomName, chatRoomImg }).returning().get()
  admit(id, organiserId)
  return id
}
