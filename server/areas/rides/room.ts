import { and, eq, sql } from 'drizzle-orm'
import { selChatUUIdList } from '../../../src/api/message'
import { chatUserId } from '../../../src/shared/chat/chatFrames'
import { answer } from '../../answer'
import { roomOf } from '../../chatSocket'
import { db } from '../../database'
import { isOneOf } from '../../rows'
import { chatRoomMembers, rides, users } from '../../tables'

/** The people in a ride's room, for each other. */
answer(selChatUUIdList, ({ roomId, userIds = '' }, asker) => {
  const { id } = roomOf(chatUserId(asker.sender().id), roomId)
  const { lbWechatUrl, lbAlipayUrl, lbHeadUrl, lbWechatNickname, lbAlipayNickname, lbNickname, lbMobile } = users
  const asked = userIds.split(',')
  return db.select({
    id: users.id,
    userState: sql<number>`${users.id} IN (SELECT ${rides.suerId} FROM ${rides} WHERE ${rides.chatRoomId} = ${id})`,
    user: { lbWechatUrl, lbAlipayUrl, lbHeadUrl, lbWechatNickname, lbAlipayNickname, lbNickname, lbMobile },
  }).from(chatRoomMembers).innerJoin(users, eq(chatRoomMembers.chatUserUuid, sql`${chatUserId('')} || ${users.id}`))
    .where(and(eq(chatRoomMembers.chatRoomId, id), isOneOf(users.id, asked))).all()
    .sort((one, other) => asked.indexOf(one.id) - asked.indexOf(other.id)).map(({ userState, user }) => ({ userState, user }))
})
