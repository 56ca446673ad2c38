import { beforeEach, expect, test, vi } from 'vitest'
import { calm, fails, inPage, refusal, sentTo } from '../../../tests/support/app'
import { FakeSocket } from '../../../tests/support/socket'
import { people } from '../../../server/seed/people'
import { KvtChatServer, selMessageReadonlyCount } from '../../api/chat'
import { orderselMessageReadOnlyCount } from '../../api/message'
import { userInfo, type Account } from '../../api/user'
import { tabBadges } from '../../platform/stack/tabs'
import { forget, store as keep } from '../../platform/storage'
import { useStore } from '../../store'
import { completeSignIn } from '../people/signIn'
import { writeNotice } from './chatFrames'
import { foundUserChat } from './chatStart'
import { onFrame } from './onFrame'

const unread = (messages: number, chats: number) => {
  fails(orderselMessageReadOnlyCount, { body: { code: 200, result: messages } })
  fails(selMessageReadonlyCount, { body: { code: 0, data: chats } })
}
const badge = () => tabBadges[2]
const urls = () => FakeSocket.all.map(({ url }) => url.replace(/.*\//, ''))

async function pass(milliseconds: number) {
  vi.advanceTimersByTime(milliseconds)
  await calm()
}

beforeEach(async () => {
  await inPage(() => {}, { as: people.rider })
  vi.useFakeTimers()
  unread(3, 4)
})

test('however often pages show: one socket, and the unread counts of the server once', async () => {
  await foundUserChat('counts')
  await foundUserChat('counts') // still connecting
  FakeSocket.all[0]!.opens()
  await foundUserChat('counts')
  await pass(500)
  expect(urls()).toEqual([`mt${people.rider}`])
  expect(badge()).toBe('7')
})

test('counts that came only in part are added later, and nothing twice', async () => {
  fails(selMessageReadonlyCount, 'offline')
  await foundUserChat('counts')
  await pass(500)
  expect(badge()).toBe('')
  unread(3, 4)
  await foundUserChat('counts')
  await pass(500)
  expect(badge()).toBe('7')
})

test('a count that is missing is none', async () => {
  fails(orderselMessageReadOnlyCount, { body: { code: 200 } })
  await foundUserChat('counts')
  await pass(500)
  expect(badge()).toBe('4')
})

test('every frame counts one; the badge goes at 0, and shows again with the next', async () => {
  const store = useStore()
  const heard: unknown[] = []
  await inPage(() => onFrame(brought => heard.push(brought)), { as: people.rider })
  await foundUserChat('socket')
  const [socket] = FakeSocket.all
  socket!.opens()
  const message = { message: { chatRoomId: '1' }, img: '', name: '' }
  socket!.receives({ chatType: '1', data: { ...message, message: { chatRoomId: 1 } } })
  socket!.receives('no JSON')
  socket!.receives(writeNotice({ lbMessageMsgtype: 16, lbMessageMsg: '审核通过', createTime: '' }))
  expect(badge()).toBe('2')
  expect(heard).toMatchObject([{ message }, { notice: { lbMessageMsg: '审核通过' } }])
  store.DEL_MSG_NO_READ(3)
  expect(badge()).toBe('')
  socket!.receives({ chatType: 2, data: message })
  expect(badge()).toBe('1')
})

test('after a reconnect the server’s counts replace the old ones, and again when a frame has come meanwhile', async () => {
  await foundUserChat('counts')
  FakeSocket.all[0]!.opens()
  await pass(500)
  FakeSocket.all[0]!.receives({ chatType: 1 })
  expect(badge()).toBe('8')
  unread(10, 5)
  useStore().wxClose()
  await pass(2000)
  FakeSocket.all[1]!.opens()
  const before = sentTo(selMessageReadonlyCount).length
  FakeSocket.all[1]!.receives({ chatType: 1 })
  await calm()
  expect([badge(), sentTo(selMessageReadonlyCount).length]).toEqual(['15', before + 1])
})

test('a closed socket comes back after two seconds, until the user signs out', async () => {
  const store = useStore()
  await foundUserChat('socket')
  FakeSocket.all[0]!.opens()
  store.wxClose()
  expect(store.wsOpen).toBe(false)
  store.wsInit(store.userTalkId) // a page that shows meanwhile
  await pass(1999)
  expect(FakeSocket.all).toHaveLength(1)
  await pass(1)
  expect(FakeSocket.all).toHaveLength(2)

  FakeSocket.all[1]!.opens()
  FakeSocket.all[1]!.receives({})
  store.wxClose()
  store.signedOut() // while it waits to come back
  FakeSocket.all[1]!.receives({})
  await pass(10_000)
  expect(FakeSocket.all).toHaveLength(2)
  expect([store.wsOpen, store.userTalkId, store.msgNoRead, badge()]).toEqual([false, '', 0, ''])
})

test.each([[20_000, 1], [40_000, 2]])('after %d ms in the background the user has socket number %d', async (away, count) => {
  await foundUserChat('socket')
  FakeSocket.all[0]!.opens()
  FakeSocket.all[0]!.close.mockImplementation(() => {}) // nobody answers
  const hidden = vi.spyOn(document, 'hidden', 'get')
  for (const isHidden of [true, false]) {
    hidden.mockReturnValue(isHidden)
    document.dispatchEvent(new Event('visibilitychange'))
    await pass(isHidden ? away : 2000)
  }
  hidden.mockRestore()
  expect(FakeSocket.all).toHaveLength(count)
})

test.each([KvtChatServer, userInfo])('whom the back end no longer knows has no chat: %o', async endpoint => {
  await foundUserChat('socket')
  FakeSocket.all[0]!.opens()
  fails(endpoint, refusal('该用户不存在'))
  if (endpoint === userInfo) forget('userInfo')
  await foundUserChat('socket')
  await pass(10_000)
  expect([FakeSocket.all.length, useStore().userTalkId]).toEqual([1, ''])
})

test('a connection that takes longer than a minute is tried again', async () => {
  await foundUserChat('socket')
  await pass(60_000)
  await pass(2000)
  FakeSocket.all[1]!.opens()
  await pass(100_000)
  expect(FakeSocket.all).toHaveLength(2)
  expect(useStore().wsOpen).toBe(true)
})

test('the next user gets a socket and a count of their own', async () => {
  await foundUserChat('counts')
  FakeSocket.all[0]!.opens()
  await pass(500)
  keep('userId', people.owner)
  fails(KvtChatServer, { body: { code: 0, data: `mt${people.owner}` } })
  unread(1, 0)
  await foundUserChat('counts')
  await pass(5000)
  expect(urls()).toEqual([`mt${people.rider}`, `mt${people.owner}`])
  expect(FakeSocket.all[0]!.close).toHaveBeenCalled()
  expect(badge()).toBe('1')
})

test('whose session has ended by itself leaves no chat to the next one who signs in', async () => {
  await foundUserChat('socket')
  FakeSocket.all[0]!.opens()
  fails(KvtChatServer, 'offline')
  await completeSignIn({ id: people.owner } as Account)
  expect([useStore().userTalkId, FakeSocket.all[0]!.close.mock.calls.length]).toEqual(['', 1])
})

test('the chat service learns the first name that is there; an empty one is none', async () => {
  for (const lbWechatNickname of [null, '']) {
    keep('userInfo', JSON.stringify({ lbWechatNickname, lbAlipayNickname: '支付宝名', lbNickname: '自己的名' }))
    await foundUserChat('nothing')
    expect(sentTo(KvtChatServer).at(-1)).toMatchObject({ UUID: `mt${people.rider}`, name: '支付宝名' })
  }
  forget('userInfo')
  await foundUserChat('nothing')
  expect(sentTo(userInfo)).toHaveLength(1)
  expect(sentTo(KvtChatServer).at(-1)!.name).toBe('远方有风')
  expect(FakeSocket.all).toEqual([])
})
