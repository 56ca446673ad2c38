import { once } from 'node:events'
import type { Server } from 'node:http'
import { connect as dial, type AddressInfo } from 'node:net'
import { createAdaptorServer } from '@hono/node-server'
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import { WebSocket } from 'ws'
import { cookieOf, enter } from '../tests/support/phone'
import { app } from './app'
import { takeSocket } from './chatSocket'
import { db, together } from './database'
import { tell } from './events'
import { chatRoomMembers, chatRooms, users, vehicles } from './tables'

const server = createAdaptorServer({ fetch: app.fetch }) as Server
const cookies: Record<string, string> = {}
const said = (type: string, content: string) => JSON.stringify({ type, content })
const text = (content: string) => said('text', content)

async function ask<Result>(who: string, path: string, params: Record<string, string> = {}) {
  const response = await app.request(path, { method: 'POST', body: new URLSearchParams(params), headers: { cookie: cookies[who] ?? '' } })
  return await response.json() as { code: number; data: Result; result: Result }
}
const chat = async <Result>(who: string, path: string, params: Record<string, string> = {}) =>
  (await ask<Result>(who, `/KvtChatServer/api/${path}`, { UUID: `mt${who}`, ...params })).data
const unread = (who: string) => chat<number>(who, 'chatRoomMessage/selMessageReadonlyCount')
const rooms = async (who: string) => (await chat<{ list: Record<string, unknown>[] }>(who, 'chatRoom/getChatRoomListNew/1/10')).list
const history = async (who: string, room: string, page = 1) =>
  (await chat<{ _result: { list: Record<string, string>[]; total: number } }>(who, `chatRoomMessage/selRoomMessageHistory/${room}/${page}/5`))._result

const port = () => (server.address() as AddressInfo).port
const connect = (who: string, id = who, origin?: string) =>
  new WebSocket(`ws://localhost:${port()}/KvtChatServer/chat/mt${id}`, { headers: { cookie: cookies[who] ?? '' }, origin: origin ?? `http://localhost:${port()}` })

async function connected(who: string) {
  const socket = connect(who)
  await once(socket, 'open')
  return {
    closed: once(socket, 'close').then(() => 'closed'),
    close: () => { socket.close(); return once(socket, 'close') },
    say: (room: string, content: string, from = who) => socket.send(JSON.stringify({
      chatRoomMessageSingFrom: `mt${from}`, chatRoomMessageSingTo: 'mt-', chatRoomId: room, chatRoomMessageSingContent: content,
    })),
    heard: async () => JSON.parse(String((await once(socket, 'message'))[0])) as {
      chatType: number
      data: { name: string; img: string; message: Record<string, unknown> }
    },
  }
}

beforeAll(async () => {
  server.on('upgrade', takeSocket)
  server.listen(0)
  for (const id of ['1', '2', '3']) {
    db.insert(users).values({ id, lbNickname: `骑士${id}`, lbHeadUrl: `/${id}.webp`, lbMobile: `1380000000${id}` }).run()
    cookies[id] = await cookieOf(id)
  }
})

afterAll(() => server.close())

describe('a private room', () => {
  test('hands a message to the peer, counts it until it is read, and keeps it', async () => {
    const room = await chat<string>('1', 'chatRoom/createChatRoom/sing', { memberuuid: 'mt2' })
    for (const memberuuid of ['mt1', '1']) expect(await chat('2', 'chatRoom/createChatRoom/sing', { memberuuid })).toBe(room)
    expect(await rooms('2')).toEqual([])

    const [first, second] = [await connected('1'), await connected('2')]
    let heard = second.heard()
    first.say(room, text('你好'), '3')
    expect(await heard).toMatchObject({
      chatType: 1,
      data: { name: '骑士1', img: '/1.webp', message: { chatRoomId: room, chatRoomMessageSingFrom: 'mt1', chatRoomMessageSingContent: text('你好') } },
    })
    expect([await unread('1'), await unread('2')]).toEqual([0, 1])
    expect(await rooms('2')).toMatchObject([{ roomId: room, roomName: '骑士1', toUuid: 'mt1', noReadOnlyCount: 1, newMessage: text('你好') }])

    expect(await history('2', room)).toMatchObject({ total: 1, list: [{ chatRoomMessageSingFrom: 'mt1', chatUserImg: '/1.webp' }] })
    heard = second.heard()
    first.say(room, text('在吗'))
    await heard
    expect(await unread('2'), 'reading marks nothing that comes later').toBe(1)

    heard = second.heard()
    for (const content of ['no content', text('长'.repeat(2001)), said('img', 'https://elsewhere.example/1.png'), said('card', '{"img":"//elsewhere.example/1.png"}')]) {
      first.say(room, content)
    }
    first.say('99', text('没有这个房间'))
    for (let i = 1; i <= 5; i++) first.say(room, text(`第${i}条`))
    await heard
    await expect.poll(() => unread('2')).toBe(6)
    await history('2', room, 2)
    expect(await unread('2'), 'the newest has not been seen').toBe(6)
    expect((await history('1', room)).list.map(row => row.chatRoomMessageSingContent)[0]).toBe(text('第5条'))
    expect(await history('1', room, 2)).toMatchObject({ total: 7, list: { length: 2 } })

    await chat('2', `chatRoom/delChatRoomId/${room}`)
    expect([await unread('2'), await rooms('2')]).toEqual([0, []])
    await chat('2', 'chatRoom/createChatRoom/sing', { memberuuid: 'mt1' })
    expect(await rooms('2'), 'it is back').toMatchObject([{ roomId: room, noReadOnlyCount: 0 }])
    await Promise.all([first.close(), second.close()])
  })

  test('is closed to others, and lets nobody speak for the peer but in a greeting', async () => {
    const room = await chat<string>('1', 'chatRoom/createChatRoom/sing', { memberuuid: 'mt3' })
    expect(await ask('2', `/KvtChatServer/api/chatRoomMessage/selRoomMessageHistory/${room}/1/5`)).toMatchObject({ code: 404, data: null })
    expect(await ask('2', `/KvtChatServer/api/chatRoom/selRoomMember/${room}`)).toMatchObject({ code: 500 })
    expect(await ask('2', '/KvtChatServer/api/chatRoom/addChatRoom', { chatRoomId: room })).toMatchObject({ code: 500 })

    const inTheirName = (content: string) => ask('1', '/KvtChatServer/api/chatRoomMessage/addSingMessasge', {
      UUID: 'mt1', chatRoomId: room, chatRoomMessageSingFrom: 'mt3', chatRoomMessageSingTo: 'mt1', chatRoomMessageSingContent: text(content),
    })
    const greeting = '我若不能及时回复，请您联系我：13800000003'
    for (const content of ['押金退给你', greeting]) expect((await inTheirName(content)).code).toBe(500)
    db.insert(vehicles).values({ lbUploadingUserId: '3', lbVehicleName: '铁雀', lbVehicleAudit: 2 }).run() // now everybody may read the number
    for (const [content, code] of [['我若不能及时回复，请您联系我：13900000000', 500], [greeting, 0]] as const) expect((await inTheirName(content)).code).toBe(code)
    expect(await history('1', room)).toMatchObject({ total: 1, list: [{ chatRoomMessageSingFrom: 'mt3' }] })
    expect([await unread('3'), await rooms('3')]).toEqual([0, []])
  })
})

test('a group has its own kind of rows, and a receipt marks it read', async () => {
  const { id } = db.insert(chatRooms).values({ chatRoomName: '周末骑行', chatRoomImg: '/g.webp' }).returning().get()
  db.insert(chatRoomMembers).values(['mt1', 'mt2'].map(chatUserUuid => ({ chatRoomId: id, chatUserUuid }))).run()
  expect((await ask('3', '/KvtChatServer/api/chatRoom/addChatRoom', { chatRoomId: id })).code).toBe(500)
  const [first, second] = [await connected('1'), await connected('2')]
  const heard = second.heard()
  first.say(id, text('集合'))
  const { chatType, data } = await heard
  expect([chatType, data.name, data.message.chatRoomMessageSingTo]).toEqual([2, '周末骑行', '-1'])
  expect(await unread('2')).toBe(1)
  const { chatRoomMessageSingId } = data.message
  first.say(id, text('出发'))
  await expect.poll(() => unread('2')).toBe(2)
  await ask('2', `/KvtChatServer/api/message/callback/2/${String(chatRoomMessageSingId)}/mt2`)
  expect(await unread('2')).toBe(1)
  expect((await history('2', id)).list[1]).toEqual({
    chatRoomMessageSingId, chatUserImg: '/1.webp', chatRoomMessagePrototypeContent: text('集合'), chatRoomMessagePrototypeFrom: 'mt1',
  })
  await Promise.all([first.close(), second.close()])
})

test('a phone that hangs up before it is answered harms nobody', async () => {
  for (let i = 0; i < 20; i++) {
    const socket = dial(port(), 'localhost')
    await once(socket, 'connect')
    socket.write('GET /KvtChatServer/chat/mt1 HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n', () => socket.resetAndDestroy())
    await once(socket, 'close')
  }
  expect(await unread('1')).toBe(0)
})

test('a socket opens for its own user only, and for no page of another site', async () => {
  for (const [who, id, origin] of [['1', '2'], ['', '1'], ['1', '1', 'http://localhost:81'], ['1', '1', 'null']] as const) {
    const [error] = await once(connect(who, id, origin), 'error') as [Error]
    expect(error.message).toContain('403')
  }
})

test('a user’s twenty latest phones hear; an earlier one closes, and takes no later one along', async () => {
  const room = await chat<string>('1', 'chatRoom/createChatRoom/sing', { memberuuid: 'mt2' })
  const first = await connected('1')
  const earliest = connect('2')
  await once(earliest, 'open')
  earliest.pause() // in a tunnel
  const latest = []
  for (let n = 0; n < 20; n++) latest.push(await connected('2'))
  const all = Promise.all(latest.map(({ heard }) => heard()))
  first.say(room, text('都在吗'))
  expect((await all).map(({ data }) => data.message.chatRoomMessageSingContent)).toEqual(latest.map(() => text('都在吗')))

  await Promise.all(latest.map(phone => phone.close()))
  const next = await connected('2')
  earliest.resume()
  await once(earliest, 'close')
  const heard = next.heard()
  first.say(room, text('还在吗'))
  expect((await heard).data.message.chatRoomMessageSingContent).toBe(text('还在吗'))
  await Promise.all([first, next].map(phone => phone.close()))
})

test('an event is told to its reader alone, counted, and never when its step has failed', async () => {
  const second = await connected('2')
  const heard = second.heard()
  const event = { type: 16, title: '通知', text: '审核通过' } as const
  expect(() => together(() => {
    tell('2', { ...event, text: '没有发生' })
    throw new Error('no')
  })).toThrow()
  for (const userId of ['2', '2', '1']) together(() => tell(userId, event))
  const { chatType, data } = await heard as unknown as { chatType: number; data: string }
  const { msgTxt } = JSON.parse(data) as { msgTxt: string }
  expect([chatType, JSON.parse(msgTxt)]).toMatchObject([3, { lbMessageMsgtype: 16, lbMessageMsg: '审核通过' }])
  const path = '/jeecg-boots/App/LbMessage/selMessageReadOnlyCount'
  expect((await ask('2', path, { userId: '2', readonly: '2' })).result).toBe(2)
  expect((await ask('1', path, { userId: '2', readonly: '2' })).result).toBeNull()
  await second.close()
})

test('a device hears on when its user signs in again, and nothing more when the session has ended', async () => {
  const room = await chat<string>('1', 'chatRoom/createChatRoom/sing', { memberuuid: 'mt2' })
  const [first, second] = [await connected('1'), await connected('2')]
  await ask('2', `/jeecg-boots/App${enter.path}`, { id: '2' })
  const heard = second.heard()
  first.say(room, text('欢迎回来'))
  expect((await heard).data.message.chatRoomMessageSingContent).toBe(text('欢迎回来'))
  await ask('2', '/jeecg-boots/App/lbUser/endSession')
  const next = Promise.race([second.heard(), second.closed])
  first.say(room, text('只给你看'))
  expect(await next).toBe('closed')
  await first.close()
})
