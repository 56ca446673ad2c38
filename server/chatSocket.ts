import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { and, eq, ne } from 'drizzle-orm'
import { WebSocketServer, type WebSocket } from 'ws'
import { chatUserId, group, longestText, placeIn, readContent, writeContent, type Frame, type OutgoingMessage } from '../src/shared/chat/chatFrames'
import { nameOf, pictureOf } from '../src/shared/people/person'
import { db, onceStored, together } from './database'
import { dailyLimit } from './limit'
import { refuse, Refusal } from './refusal'
import { isForeign, userOf } from './session'
import { chatMessages, chatRoomMembers, chatRooms, type User } from './tables'
import { storedPictures } from './files/uploads'

/** Every device or tab of a user has a socket, and the cookies that it was opened with: their session may end before it. */
const sockets = new Map<string, Map<WebSocket, string | undefined>>()

/** What a phone may leave unread. One that has more waiting is cut off, and finds it all in the history when it is back. */
const mostWaiting = 2 ** 20

/** Sends a frame to every open phone of these chat users. */
export function send(uuids: string[], frame: Frame) {
  const text = JSON.stringify(frame)
  for (const uuid of uuids) sockets.get(uuid)?.forEach((cookies, socket) => {
    if (!userOf(cookies)) socket.close()
    else if (socket.bufferedAmount > mostWaiting) socket.terminate()
    else socket.send(text)
  })
}

/** The room, for its members only. */
export function roomOf(member: string, roomId = '', refusedWith?: number) {
  return db.select({ id: chatRooms.id, pair: chatRooms.pair, chatRoomName: chatRooms.chatRoomName, chatRoomImg: chatRooms.chatRoomImg })
    .from(chatRoomMembers).innerJoin(chatRooms, eq(chatRooms.id, chatRoomMembers.chatRoomId))
    .where(and(eq(chatRoomMembers.chatRoomId, roomId), eq(chatRoomMembers.chatUserUuid, member))).get()
    ?? refuse('聊天室不存在', refusedWith)
}

/** The room that two users have for themselves. The other one finds it in the list when something is said in it. */
export const roomOfTwo = (uuid: string, peer: string) => together(() => {
  const members = [uuid, peer].sort()
  const pair = members.join()
  const room = db.select({ id: chatRooms.id }).from(chatRooms).where(eq(chatRooms.pair, pair)).get()
  if (room) return room.id
  const { id } = db.insert(chatRooms).values({ pair }).returning().get()
  db.insert(chatRoomMembers).values(members.map(chatUserUuid => ({ chatRoomId: id, chatUserUuid, hidden: true }))).run()
  return id
})

/** A picture from elsewhere would tell its host who looks at it. Its size may stand behind the address. */
const isOurs = (picture: string) => storedPictures(picture.replace(/#\d+x\d+$/, '')).length === 1 || placeIn(picture) !== undefined

/** The text of a message's content, or a refusal. */
export function checkedContent(text = '') {
  const said = text.length < 20_000 ? readContent(text) : undefined
  const isRight = said?.type === 'text' ? said.content.length <= longestText
    : said?.type === 'img' ? isOurs(said.content)
    : (said?.type === 'card' || said?.type === 'shop') && (!said.content.img || isOurs(String(said.content.img)))
  return isRight ? text : refuse('消息格式错误')
}

export const countMessage = dailyLimit(5000, '发送的消息')

/** Stores a message and hands it to the room's other members. */
export function say(sender: User, roomId: string | undefined, content: string | undefined) {
  const from = chatUserId(sender.id)
  const { id, pair, chatRoomName } = roomOf(from, roomId)
  const chatRoomMessageSingContent = checkedContent(content)
  countMessage(sender.id)
  const inRoom = eq(chatRoomMembers.chatRoomId, id)
  const others = db.select({ uuid: chatRoomMembers.chatUserUuid }).from(chatRoomMembers)
    .where(and(inRoom, ne(chatRoomMembers.chatUserUuid, from))).all().map(({ uuid }) => uuid)

  const message = together(() => {
    db.update(chatRoomMembers).set({ hidden: false }).where(and(inRoom, eq(chatRoomMembers.hidden, true))).run()
    return db.insert(chatMessages).values({
      chatRoomId: id,
      chatRoomMessageSingFrom: from,
      chatRoomMessageSingTo: pair && others[0] ? others[0] : group,
      chatRoomMessageSingContent,
    }).returning().get()
  })
  onceStored(() => send(others, { chatType: pair ? 1 : 2, data: { message, img: pictureOf(sender), name: chatRoomName ?? nameOf(sender) } }))
}

/** Writes to somebody in the room of the two. */
export const writeTo = (userId: string, sender: User, text: string) =>
  say(sender, roomOfTwo(chatUserId(sender.id), chatUserId(userId)), writeContent({ type: 'text', content: text }))

/** One more closes the oldest. */
const mostSockets = 20

/** Takes an open socket of a chat user. */
export function connect(socket: WebSocket, id: string, cookies: string | undefined) {
  const own = sockets.get(id) ?? new Map<WebSocket, string | undefined>()
  sockets.set(id, own.set(socket, cookies))
  const [oldest] = own.keys()
  if (own.size > mostSockets && oldest) {
    own.delete(oldest)
    oldest.close()
  }
  socket.on('close', () => {
    // One that was put out earlier may end long after all others: by then the user has new ones.
    if (own.delete(socket) && !own.size) sockets.delete(id)
  })
  socket.on('error', error => console.warn(`chat socket: ${error.message}`))
  socket.on('message', (data: Buffer) => {
    const user = userOf(cookies)
    if (!user) return socket.close()
    try {
      const frame = JSON.parse(data.toString()) as Partial<OutgoingMessage> | null
      say(user, String(frame?.chatRoomId), String(frame?.chatRoomMessageSingContent))
    } catch (error) {
      // No message of the user's own room: there is nobody to tell.
      if (!(error instanceof Refusal || error instanceof SyntaxError)) console.error(error instanceof Error && error.cause || error)
    }
  })
}

// Between two messages of a phone others have their turn.
const chat = new WebSocketServer({ noServer: true, maxPayload: 2 ** 16, allowSynchronousEvents: false })

/** Takes a server's "upgrade" to /KvtChatServer/chat/<chat id>, each user's own only. */
export function takeSocket(request: IncomingMessage, socket: Duplex, head: Buffer) {
  // Nobody else listens any more: a phone that hangs up before the answer would end the whole server.
  socket.on('error', () => socket.destroy())
  const [, id] = /^\/KvtChatServer\/chat\/(\w+)$/.exec(request.url ?? '') ?? []
  if (!id) return socket.destroy()
  const { cookie, origin, host } = request.headers
  const user = userOf(cookie)
  if (!user || chatUserId(user.id) !== id || isForeign(origin, host)) return socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n')
  chat.handleUpgrade(request, socket, head, opened => connect(opened, id, cookie))
}
