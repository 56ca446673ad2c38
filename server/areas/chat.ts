import { and, desc, eq, max, sum } from 'drizzle-orm'
import {
  addChatRoom, addSingMessasge, callback, createChatRoom, delChatRoomId, getChatRoomListNew, KvtChatServer,
  selMessageReadonlyCount, selRoomMember, selRoomMessageHistory,
} from '../../src/api/chat'
import { bargainGreeting, contactGreeting } from '../../src/shared/chatGreetings'
import { nameOf, pictureOf } from '../../src/shared/person'
import { answer } from '../answer'
import { chatId, checkedContent, openRooms, roomOf, say } from '../chatSocket'
import { db, together } from '../database'
import { refuse } from '../refusal'
import { page } from '../rows'
import type { Asker } from '../session'
import { chatMessages, chatRoomMembers, chatRooms, users } from '../tables'

/** The asker's chat id; `named` is the one that the request gives. */
const own = (asker: Asker, named?: string) => chatId(asker.sender(named?.replace(/^mt/, '')))
const userBy = (uuid: string) => db.select().from(users).where(eq(users.id, uuid.replace(/^mt/, ''))).get()

const membership = (roomId: string, uuid: string) =>
  and(eq(chatRoomMembers.chatRoomId, roomId), eq(chatRoomMembers.chatUserUuid, uuid))
const membersOf = (roomId: string) =>
  db.select({ chatUserUuid: chatRoomMembers.chatUserUuid }).from(chatRoomMembers).where(eq(chatRoomMembers.chatRoomId, roomId)).all()
const markRead = (roomId: string, uuid: string) =>
  db.update(chatRoomMembers).set({ noReadOnlyCount: 0 }).where(membership(roomId, uuid)).run()

// Name and picture come from the user's own record: the service believes nobody's word for them.
answer(KvtChatServer, ({ UUID }, asker) => {
  const uuid = own(asker, UUID)
  openRooms.delete(uuid)
  return uuid
})

answer(createChatRoom, ({ UUID, memberuuid = '' }, asker) => {
  const uuid = own(asker, UUID)
  const peer = userBy(memberuuid)
  if (!peer || chatId(peer) === uuid) refuse('对方账号不存在')
  const members = [uuid, chatId(peer)].sort()
  const pair = members.join()
  return together(() => {
    const room = db.select().from(chatRooms).where(eq(chatRooms.pair, pair)).get()
    if (room) return room.id
    const { id } = db.insert(chatRooms).values({ pair }).returning().get()
    // Neither sees the room in the list before something is said in it.
    db.insert(chatRoomMembers).values(members.map(chatUserUuid => ({ chatRoomId: id, chatUserUuid, hidden: true }))).run()
    return id
  })
})

answer(addChatRoom, ({ UUID, chatRoomId = '' }, asker) => {
  const chatUserUuid = own(asker, UUID)
  const room = db.select().from(chatRooms).where(eq(chatRooms.id, chatRoomId)).get()
  if (!room || room.pair) refuse('聊天室不存在')
  db.insert(chatRoomMembers).values({ chatRoomId, chatUserUuid }).onConflictDoNothing().run()
})

answer(delChatRoomId, ({ roomId = '', UUID }, asker) => {
  db.update(chatRoomMembers).set({ hidden: true, noReadOnlyCount: 0 }).where(membership(roomId, own(asker, UUID))).run()
})

answer(selRoomMember, ({ roomId }, asker) => ({ roomMember: membersOf(roomOf(own(asker), roomId).id) }))

answer(getChatRoomListNew, ({ page: number, UUID }, asker) => {
  const uuid = own(asker, UUID)
  openRooms.delete(uuid)
  const newest = db.select({ id: max(chatMessages.chatRoomMessageSingId) }).from(chatMessages)
    .where(eq(chatMessages.chatRoomId, chatRoomMembers.chatRoomId))
  const { list, total } = page(
    db.select({ room: chatRooms, message: chatMessages, noReadOnlyCount: chatRoomMembers.noReadOnlyCount }).from(chatRoomMembers)
      .innerJoin(chatRooms, eq(chatRooms.id, chatRoomMembers.chatRoomId))
      .innerJoin(chatMessages, eq(chatMessages.chatRoomMessageSingId, newest))
      .where(and(eq(chatRoomMembers.chatUserUuid, uuid), eq(chatRoomMembers.hidden, false)))
      .orderBy(desc(chatMessages.chatRoomMessageSingId)),
    number, '10')
  return {
    total,
    list: list.map(({ room, message, noReadOnlyCount }) => {
      const memberUserList = membersOf(room.id)
      const toUuid = room.pair ? memberUserList.find(({ chatUserUuid }) => chatUserUuid !== uuid)?.chatUserUuid ?? '' : '-1'
      const peer = userBy(toUuid) ?? {}
      return {
        roomId: room.id,
        roomName: room.chatRoomName ?? nameOf(peer),
        roomIcon: room.chatRoomImg ?? pictureOf(peer),
        toUuid,
        newMessage: message.chatRoomMessageSingContent,
        messageUp: message.chatRoomMessageSingTime,
        noReadOnlyCount,
        memberUserList,
        vip: false,
      }
    }),
  }
})

answer(selRoomMessageHistory, ({ roomId, page: number, UUID }, asker) => {
  const uuid = own(asker, UUID)
  const { id, pair } = roomOf(uuid, roomId)
  openRooms.set(uuid, id)
  markRead(id, uuid)
  const { list, total } = page(
    db.select().from(chatMessages).where(eq(chatMessages.chatRoomId, id)).orderBy(desc(chatMessages.chatRoomMessageSingId)),
    number, '5')
  return {
    _result: {
      total,
      list: list.map(({ chatRoomMessageSingContent, chatRoomMessageSingFrom }) => ({
        chatUserImg: pictureOf(userBy(chatRoomMessageSingFrom) ?? {}),
        ...pair
          ? { chatRoomMessageSingContent, chatRoomMessageSingFrom }
          : { chatRoomMessagePrototypeContent: chatRoomMessageSingContent, chatRoomMessagePrototypeFrom: chatRoomMessageSingFrom },
      })),
    },
  }
})

answer(selMessageReadonlyCount, ({ UUID }, asker) => {
  const unread = db.select({ count: sum(chatRoomMembers.noReadOnlyCount) }).from(chatRoomMembers)
    .where(eq(chatRoomMembers.chatUserUuid, own(asker, UUID))).get()
  return Number(unread?.count)
})

answer(addSingMessasge, ({ UUID, chatRoomId, chatRoomMessageSingFrom = '', chatRoomMessageSingContent = '' }, asker) => {
  const uuid = own(asker, UUID)
  if (chatRoomMessageSingFrom === uuid) return say(asker.sender(), chatRoomId, chatRoomMessageSingContent)

  // A greeting in the other one's name, for the asker alone to find: nothing else can be put into another's mouth.
  const { id, pair } = roomOf(uuid, chatRoomId)
  const text = checkedContent(chatRoomMessageSingContent)
  const isGreeting = text === bargainGreeting || (text.startsWith(contactGreeting('')) && text.length <= contactGreeting('').length + 20)
  if (!isGreeting || !pair?.split(',').includes(chatRoomMessageSingFrom)) refuse('只能以自己的身份发送消息')
  db.insert(chatMessages)
    .values({ chatRoomId: id, chatRoomMessageSingFrom, chatRoomMessageSingTo: uuid, chatRoomMessageSingContent }).run()
  db.update(chatRoomMembers).set({ hidden: false }).where(membership(id, uuid)).run()
})

answer(callback, ({ messageId, chatUserId }, asker) => {
  const uuid = own(asker, chatUserId)
  const message = db.select().from(chatMessages).where(eq(chatMessages.chatRoomMessageSingId, Number(messageId))).get()
  if (message) markRead(message.chatRoomId, uuid)
})
