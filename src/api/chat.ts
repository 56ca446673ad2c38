/** The chat service. It knows a user as `UUID`, "mt" and the user's id. */
import { chat, chatAt, type Id } from './endpoint'

export { KvtChatServer, selMessageReadonlyCount } from './start'

// Rooms

export interface ChatRoom {
  roomId: Id
  roomName: string
  roomIcon: string
  /** The other's chat user id, "-1" for a group. */
  toUuid: string
  /** JSON of the newest message's type and content. */
  newMessage: string
  noReadOnlyCount: number
  /** When the newest message was sent. */
  messageUp: string
  memberUserList: { chatUserUuid: string }[]
  vip: boolean
}

/** Pages count from 1. */
export const getChatRoomListNew =
  chatAt<[page: number], { UUID: string }, { list: ChatRoom[]; total: number }>('api/chatRoom/getChatRoomListNew/:page/10')
/** Opens or finds the private room with `memberuuid` and answers its id. */
export const createChatRoom = chat<{ UUID: string; memberuuid: string }, Id>('api/chatRoom/createChatRoom/sing')
/** Brings a group's room back into the list of a member. */
export const addChatRoom = chat<{ UUID: string; chatRoomId: Id }>('api/chatRoom/addChatRoom')
/** Takes the room off the user's own list. */
export const delChatRoomId = chatAt<[roomId: Id], { UUID: string }>('api/chatRoom/delChatRoomId/:roomId')
export const selRoomMember =
  chatAt<[roomId: Id], void, { roomMember: { chatUserUuid: string }[] }>('api/chatRoom/selRoomMember/:roomId')

// Messages

/** A private room's message has the `Sing` keys, a group's the `Prototype` ones. */
export interface ChatHistoryRow {
  /** Not every service sends it. */
  chatRoomMessageSingId?: number
  /** JSON of type and content. */
  chatRoomMessageSingContent?: string
  chatRoomMessageSingFrom?: string
  chatRoomMessagePrototypeContent?: string
  chatRoomMessagePrototypeFrom?: string
  /** The sender's picture. */
  chatUserImg: string
}

/**
 * Pages count from 1; the newest message comes first. Whoever asks for the first page has read whatever is there. An empty
 * list may come as null at any level; code 404: the user isn't in that room.
 */
export const selRoomMessageHistory =
  chatAt<[roomId: Id, page: number], { UUID: string }, { _result: { list: ChatHistoryRow[] | null; total: number } | null } | null>(
    'api/chatRoomMessage/selRoomMessageHistory/:roomId/:page/5')
/** Stores a message without the socket. */
export const addSingMessasge = chat<{
  UUID: string
  chatRoomId: Id
  chatRoomMessageSingFrom: string
  chatRoomMessageSingTo: string
  chatRoomMessageSingContent: string
}>('api/chatRoomMessage/addSingMessasge')
/** Tells that a group's message was seen; its type is always 2. */
export const callback =
  chatAt<[type: number, messageId: number, chatUserId: string]>('api/message/callback/:type/:messageId/:chatUserId')
