import type { Server } from 'node:http'
import { and, eq, ne, notInArray, sql } from 'drizzle-orm'
import { WebSocketServer, type WebSocket } from 'ws'
import { nameOf, pictureOf } from '../src/shared/person'
import { db, together } from './database'
import { refuse, Refusal } from './refusal'
import { userOf } from './session'
import { chatMessages, chatRoomMembers, chatRooms, type User } from './tables'

export const chatId = (user: User) => `mt${user.id}`

/** Who has which room open. The app doesn't tell when it closes one, but it asks for something else then. */
export const openRooms = new Map<string, string>()

/** Every device or tab of a user has a socket, and the cookies that it was opened with: their session may end before it. */
const sockets = new Map<string, Map<WebSocket, string | undefined>>()

/** Sends a frame to every open phone of these chat users. */
export function send(uuids: string[], frame: object) {
  const text = JSON.stringify(frame)
  for (const uuid of uuids) sockets.get(uuid)?.forEach((cookies, socket) => userOf(cookies) ? socket.send(text) : socket.close())
}

/** The room, for its members only. */
export function roomOf(member: string, roomId = '') {
  return db.select({ id: chatRooms.id, pair: chatRooms.pair, chatRoomName: chatRooms.chatRoomName, chatRoomImg: chatRooms.chatRoomImg })
    .from(chatRoomMembers).innerJoin(chatRooms, eq(chatRooms.id, chatRoomMembers.chatRoomId))
    .where(and(eq(chatRoomMembers.chatRoomId, roomId), eq(chatRoomMembers.chatUserUuid, member))).get()
    ?? refuse('聊天室不存在')
}

/** The JSON text of `{ type, content }`, or a refusal. */
export function checkedContent(text = '') {
  let parsed: unknown
  try {
    parsed = text.length < 10_000 && JSON.parse(text)
  } catch {
    parsed = undefined
  }
  if (!parsed || typeof parsed !== 'object' || !('content' in parsed) || typeof parsed.content !== 'string') refuse('消息格式错误')
  return parsed.content
}

/** Stores a message and hands it to the room's other members, who have it unread unless they are looking. */
export function say(sender: User, roomId: string | undefined, content: string | undefined) {
  const from = chatId(sender)
  const { id, pair, chatRoomName } = roomOf(from, roomId)
  checkedContent(content)
  const inRoom = eq(chatRoomMembers.chatRoomId, id)
  const others = db.select({ uuid: chatRoomMembers.chatUserUuid }).from(chatRoomMembers)
    .where(and(inRoom, ne(chatRoomMembers.chatUserUuid, from))).all().map(({ uuid }) => uuid)
  const looking = others.filter(other => sockets.has(other) && openRooms.get(other) === id)

  const message = together(() => {
    db.update(chatRoomMembers).set({ hidden: false }).where(inRoom).run()
    db.update(chatRoomMembers).set({ noReadOnlyCount: sql`${chatRoomMembers.noReadOnlyCount} + 1` })
      .where(and(inRoom, notInArray(chatRoomMembers.chatUserUuid, [from, ...looking]))).run()
    return db.insert(chatMessages).values({
      chatRoomId: id,
      chatRoomMessageSingFrom: from,
      chatRoomMessageSingTo: pair && others[0] ? others[0] : '-1',
      chatRoomMessageSingContent: content!,
    }).returning().get()
  })

  const data = { message, img: pictureOf(sender), name: pair ? nameOf(sender) : chatRoomName }
  send(others, { chatType: pair ? 1 : 2, data })
}

function connect(socket: WebSocket, id: string, cookies: string | undefined) {
  const own = sockets.get(id) ?? new Map<WebSocket, string | undefined>()
  sockets.set(id, own.set(socket, cookies))
  socket.on('close', () => {
    own.delete(socket)
    if (!own.size) sockets.delete(id)
  })
  socket.on('error', error => console.warn(`chat socket: ${error.message}`))
  socket.on('message', (data: Buffer) => {
    const user = userOf(cookies)
    if (!user) return socket.close()
    try {
      const frame = JSON.parse(data.toString()) as { chatRoomId?: string | number; chatRoomMessageSingContent?: string } | null
      say(user, String(frame?.chatRoomId), frame?.chatRoomMessageSingContent)
    } catch (error) {
      // No message of the user's own room: there is nobody to tell.
      if (!(error instanceof Refusal || error instanceof SyntaxError)) console.error(error instanceof Error && error.cause || error)
    }
  })
}

/** Takes the sockets at /KvtChatServer/chat/<chat id>, each user's own only. */
export function attachChat(server: Server) {
  const chat = new WebSocketServer({ noServer: true, maxPayload: 2 ** 16 })
  server.on('upgrade', (request, socket, head) => {
    // Nobody else listens any more: a phone that hangs up before the answer would end the whole server.
    socket.on('error', () => socket.destroy())
    const [, id] = /^\/KvtChatServer\/chat\/(\w+)$/.exec(request.url ?? '') ?? []
    if (!id) {
      // In development the server has another listener, for the app's own updates.
      if (server.listenerCount('upgrade') === 1) socket.destroy()
      return
    }
    const user = userOf(request.headers.cookie)
    if (!user || chatId(user) !== id) return socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n')
    chat.handleUpgrade(request, socket, head, opened => connect(opened, id, request.headers.cookie))
  })
}
