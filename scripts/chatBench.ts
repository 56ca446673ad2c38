import { createHash } from 'node:crypto'
import { once } from 'node:events'
import { WebSocket } from 'ws'
import { writeContent } from '../src/shared/chat/chatFrames'
import { newServer } from '../tests/support/server'

/** 500 phones in groups of ten, 200 messages a second: does everybody hear each once and in order, and how soon? */

const [phones, size, perSecond, seconds] = [500, 10, 200, 10]
const groups = phones / size

const server = await newServer()
process.env.DATA_FOLDER = server.folder
const [{ db }, { chatRoomMembers, chatRooms, sessions, users }] = await Promise.all([import('../server/database'), import('../server/tables')])

const waits: number[] = []
/** For each phone the numbers that it has heard. */
const heard: number[][] = []

const sockets = await Promise.all(Array.from({ length: phones }, async (_, n) => {
  const id = String(5000 + n)
  const chatRoomId = `bench-${n % groups}`
  db.insert(users).values({ id, lbNickname: `骑士${id}` }).run()
  db.insert(sessions).values({ userId: id, tokenHash: createHash('sha256').update(id).digest('hex') }).run()
  if (n < groups) db.insert(chatRooms).values({ id: chatRoomId, chatRoomName: `第${n}组` }).run()
  db.insert(chatRoomMembers).values({ chatRoomId, chatUserUuid: `mt${id}` }).run()
  const socket = new WebSocket(`${server.address.replace('http', 'ws')}/KvtChatServer/chat/mt${id}`, { headers: { cookie: `session=${id}` } })
  heard[n] = []
  socket.on('message', (data: Buffer) => {
    const { data: { message } } = JSON.parse(data.toString()) as { data: { message: { chatRoomMessageSingContent: string } } }
    const [number = 0, sentAt = 0] = (JSON.parse(message.chatRoomMessageSingContent) as { content: string }).content.split(' ').map(Number)
    heard[n]!.push(number)
    waits.push(performance.now() - sentAt)
  })
  await once(socket, 'open')
  return socket
}))

const expected = Array.from({ length: groups }, (): number[] => [])
const start = performance.now()
for (let number = 0; number < perSecond * seconds; number++) {
  const due = start + number * 1000 / perSecond
  if (due > performance.now()) await new Promise(resolve => setTimeout(resolve, due - performance.now()))
  // The speaker of a group is always the same: what others hear has an order then.
  const n = number % groups
  const chatRoomMessageSingContent = writeContent({ type: 'text', content: `${number} ${performance.now()}` })
  sockets[n]!.send(JSON.stringify({ chatRoomId: `bench-${n}`, chatRoomMessageSingContent }))
  expected[n]!.push(number)
}
await new Promise(resolve => setTimeout(resolve, 1000))

const wrong = heard.filter((numbers, n) => numbers.join() !== (n < groups ? '' : expected[n % groups]!.join())).length
waits.sort((one, other) => one - other)
const wait = (share: number) => `${waits[Math.floor(waits.length * share)]?.toFixed(1)} ms`
console.log(`${phones} phones, ${perSecond} messages a second: ${waits.length} heard, half of them within ${wait(0.5)}, 99 % within ${wait(0.99)}`)
console.log(wrong ? `${wrong} phones have missed or doubled something` : 'each once and in order')
process.exitCode = wrong ? 1 : 0

for (const socket of sockets) socket.terminate()
await server.end()
