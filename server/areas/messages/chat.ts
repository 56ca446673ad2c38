import { and, count, desc, eq, gt, max, ne, sql } from 'drizzle-orm'
import { insertImRepor } from '../../../src/api/activity'
import {
  addChatRoom, addSingMessasge, callback, createChatRoom, delChatRoomId, getChatRoomListNew, KvtChatServer,
  selMessageReadonlyCount, selRoomMember, selRoomMessageHistory,
} from '../../../src/api/chat'
import { chatUserId, group, readContent, userIdOf } from '../../../src/shared/chat/chatFrames'
import { bargainGreeting, contactGreeting } from '../../../src/shared/chat/chatGreetings'
import { nameOf, pictureOf } from '../../../src/shared/people/person'
import { reportReasons } from '../../../src/shared/reportReasons'
import { mobileFor } from '../../people/accounts'
import { answer } from '../../answer'
import { checkedContent, countMessage, roomOf, roomOfTwo, say } from '../../chatSocket'
import { db } from '../../database'
import { dailyLimit } from '../../limit'
import { refuse } from '../../refusal'
import { byId, page } from '../../rows'
import type { Asker } from '../../session'
import { chatMessages, chatReports, chatRoomMembers, chatRooms, users } from '../../tables'
import { storedPictures } from '../../files/uploads'

/** The asker's chat id; `named` is the one that the request gives. */
const own = (asker: Asker, named = '') => chatUserId(asker.sender(userIdOf(named)).id)
const userBy = (uuid: string) => byId(users, userIdOf(uuid))

const membership = (roomId: string, uuid: string) =>
  and(eq(chatRoomMembers.chatRoomId, roomId), eq(chatRoomMembers.chatUserUuid, uuid))
const membersOf = (roomId: string) =>
  db.select({ chatUserUuid: chatRoomMembers.chatUserUuid }).from(chatRoomMembers).where(eq(chatRoomMembers.chatRoomId, roomId)).all()

/** Brings a deleted room back into the member's list. */
const show = (roomId: string, uuid: string) => db.update(chatRoomMembers).set({ hidden: false }).where(membership(roomId, uuid)).run()

/** What a member has read stays read. */
const markRead = (roomId: string, uuid: string, upTo: number) => db.update(chatRoomMembers)
  .set({ lastReadId: sql`max(${chatRoomMembers.lastReadId}, ${upTo})` }).where(membership(roomId, uuid)).run()
const newestIn = (roomId: string) =>
  db.select({ id: max(chatMessages.chatRoomMessageSingId) }).from(chatMessages).where(eq(chatMessages.chatRoomId, roomId)).get()?.id ?? 0

/** The unread messages of a member's room. */
const isUnread = and(
  eq(chatMessages.chatRoomId, chatRoomMembers.chatRoomId),
  gt(chatMessages.chatRoomMessageSingId, chatRoomMembers.lastReadId),
  ne(chatMessages.chatRoomMessageSingFrom, chatRoomMembers.chatUserUuid),
)

// Name and picture come from the user's own record: the service believes nobody's word for them.
answer(KvtChatServer, ({ UUID }, asker) => own(asker, UUID))

answer(createChatRoom, ({ UUID, memberuuid = '' }, asker) => {
  const uuid = own(asker, UUID)
  const peer = userBy(memberuuid)
  if (!peer || chatUserId(peer.id) === uuid) refuse('对方账号不存在')
  const id = roomOfTwo(uuid, chatUserId(peer.id))
  show(id, uuid)
  return id
})

// Whoever signs up for a ride becomes a member there: nobody gets into a group by asking for it here.
answer(addChatRoom, ({ UUID, chatRoomId }, asker) => {
  const uuid = own(asker, UUID)
  show(roomOf(uuid, chatRoomId).id, uuid)
})

answer(delChatRoomId, ({ roomId = '', UUID }, asker) => {
  db.update(chatRoomMembers).set({ hidden: true, lastReadId: newestIn(roomId) }).where(membership(roomId, own(asker, UUID))).run()
})

answer(selRoomMember, ({ roomId }, asker) => ({ roomMember: membersOf(roomOf(own(asker), roomId).id) }))

answer(getChatRoomListNew, ({ page: number, UUID }, asker) => {
  const uuid = own(asker, UUID)
  const newest = db.select({ id: max(chatMessages.chatRoomMessageSingId) }).from(chatMessages)
    .where(eq(chatMessages.chatRoomId, chatRoomMembers.chatRoomId))
  const { list, total } = page(
    db.select({ room: chatRooms, message: chatMessages }).from(chatRoomMembers)
      .innerJoin(chatRooms, eq(chatRooms.id, chatRoomMembers.chatRoomId))
      .innerJoin(chatMessages, eq(chatMessages.chatRoomMessageSingId, newest))
      .where(and(eq(chatRoomMembers.chatUserUuid, uuid), eq(chatRoomMembers.hidden, false)))
      .orderBy(desc(chatMessages.chatRoomMessageSingId)),
    number, '10', 1)
  return {
    total,
    list: list.map(({ room, message }) => {
      const memberUserList = membersOf(room.id)
      const toUuid = room.pair ? memberUserList.find(({ chatUserUuid }) => chatUserUuid !== uuid)?.chatUserUuid ?? '' : group
      const peer = userBy(toUuid) ?? {}
      return {
        roomId: room.id,
        roomName: room.chatRoomName ?? nameOf(peer),
        roomIcon: room.chatRoomImg ?? pictureOf(peer),
        toUuid,
        newMessage: message.chatRoomMessageSingContent,
        messageUp: message.chatRoomMessageSingTime,
        noReadOnlyCount: unreadOf(membership(room.id, uuid)),
        memberUserList,
        vip: false,
      }
    }),
  }
})

const unreadOf = (whose: ReturnType<typeof membership>) => db.select({ count: count() }).from(chatRoomMembers)
  .innerJoin(chatMessages, isUnread).where(whose).get()?.count ?? 0

answer(selMessageReadonlyCount, ({ UUID }, asker) => unreadOf(eq(chatRoomMembers.chatUserUuid, own(asker, UUID))))

answer(selRoomMessageHistory, ({ roomId, page: number, UUID }, asker) => {
  const uuid = own(asker, UUID)
  const { id, pair } = roomOf(uuid, roomId, 404) // no fault that passes: what is written there doesn't arrive
  const { list, total } = page(
    db.select().from(chatMessages).where(eq(chatMessages.chatRoomId, id)).orderBy(desc(chatMessages.chatRoomMessageSingId)),
    number, '5', 1)
  // Whoever sees the newest has read them all; what comes from now on is unread.
  if (number === '1' && list[0]) markRead(id, uuid, list[0].chatRoomMessageSingId)
  return {
    _result: {
      total,
      list: list.map(({ chatRoomMessageSingId, chatRoomMessageSingContent, chatRoomMessageSingFrom }) => ({
        chatRoomMessageSingId,
        chatUserImg: pictureOf(userBy(chatRoomMessageSingFrom) ?? {}),
        ...pair
          ? { chatRoomMessageSingContent, chatRoomMessageSingFrom }
          : { chatRoomMessagePrototypeContent: chatRoomMessageSingContent, chatRoomMessagePrototypeFrom: chatRoomMessageSingFrom },
      })),
    },
  }
})

answer(addSingMessasge, ({ UUID, chatRoomId, chatRoomMessageSingFrom = '', chatRoomMessageSingContent = '' }, asker) => {
  const uuid = own(asker, UUID)
  if (chatRoomMessageSingFrom === uuid) return say(asker.sender(), chatRoomId, chatRoomMessageSingContent)

  // A greeting in the other one's name, for the asker alone to find: nothing else can be put into another's mouth.
  const { id, pair } = roomOf(uuid, chatRoomId)
  const said = readContent(checkedContent(chatRoomMessageSingContent))?.content
  const peer = userBy(chatRoomMessageSingFrom)
  // Who may not read the number can't try out numbers here.
  const mobile = peer && mobileFor(userIdOf(uuid), peer)
  const isGreeting = said === bargainGreeting || (mobile && said === contactGreeting(mobile))
  if (!isGreeting || !pair?.split(',').includes(chatRoomMessageSingFrom)) refuse('只能以自己的身份发送消息')
  countMessage(userIdOf(uuid))
  db.insert(chatMessages)
    .values({ chatRoomId: id, chatRoomMessageSingFrom, chatRoomMessageSingTo: uuid, chatRoomMessageSingContent }).run()
  show(id, uuid)
})

answer(callback, ({ messageId, chatUserId: named }, asker) => {
  const uuid = own(asker, named)
  const message = db.select().from(chatMessages).where(eq(chatMessages.chatRoomMessageSingId, Number(messageId))).get()
  if (message) markRead(message.chatRoomId, uuid, message.chatRoomMessageSingId)
})

const countReport = dailyLimit(100, '提交的举报')

answer(insertImRepor, ({ userid, beenuserid = '', reportname = '', photograph }, asker) => {
  const userId = asker.sender(userid).id
  if (beenuserid !== group && !userBy(beenuserid)) refuse('未找到该用户')
  countReport(userId)
  const reasons = reportname.split(',')
  const reportName = reportReasons.filter(reason => reasons.includes(reason)).join()
  db.insert(chatReports).values({ userId, beenUserId: beenuserid, reportName, photograph: storedPictures(photograph).slice(0, 6).join() }).run()
})
