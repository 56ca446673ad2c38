import { within } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { calm, chatOpens, fails, front, open, sentTo, tap, toEnd } from '../../../tests/support/app'
import { says } from '../../../tests/support/chat'
import { FakeSocket } from '../../../tests/support/socket'
import { db } from '../../../server/database'
import { tell } from '../../../server/events'
import { people } from '../../../server/seed/people'
import { chatMessages, chatRoomMembers, chatRooms, users } from '../../../server/tables'
import { delChatRoomId, getChatRoomListNew, selMessageReadonlyCount } from '../../api/chat'
import { orderselMessageReadOnlyCount, selMessageTypeReadOnlyCount } from '../../api/message'
import { toast } from '../../platform/dialogs'
import { goBack, openPage, relaunch } from '../../platform/pages'
import { tabBadges } from '../../platform/tabs'
import { writeNotice } from '../../shared/chatFrames'

async function openTab(as: string = people.rider) {
  await open('pages/message/message', {}, { as })
  await chatOpens()
}

const rowOf = (title: string) => within(front()).getByText(title).closest('button')!
const shows = (title: string) => rowOf(title).textContent.replace(/\s+/g, ' ').trim()
const titles = () => [...front().querySelectorAll('.inbox-row b')].map(title => title.textContent).slice(4)

beforeEach(() => { vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }) })

// --- the badge --------------------------------------------------------------------------------------

const [rider, UUID] = [people.rider, `mt${people.rider}`]

async function longPress(text: string) {
  within(front()).getAllByText(text)[0]!.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true }))
  await calm()
}

async function deleteRoom(title: string) {
  await longPress(title)
  await tap(within(rowOf(title).closest<HTMLElement>('.van-swipe-cell')!).getByText('删除'))
}

const steps = {
  'owner writes': () => says('owner', '601'),
  'group writes': () => says('courier', '603'),
  'order moves': () => tell(rider, { about: 'order', title: '订单通知', text: '车主已同意' }),
  'ride is announced': () => tell(rider, { about: 'ride', title: '周末骑行', text: '明早七点' }),
  'fan comes': () => tell(rider, { about: 'follow', title: '新的关注', text: '小满关注了你' }),
  'deletes room': () => deleteRoom('老陈的车库'),
  'opens room': () => tap('周末骑行：妙峰山'),
  'opens orders': () => tap('订单消息'),
  'opens rides': () => tap('骑行活动'),
  'opens fans': () => tap('互动消息'),
  'reads one': () => tap(within(front()).getAllByText('订单通知')[0]!),
  'marks one': () => longPress('订单通知').then(() => tap('标为已读')),
  'deletes one': () => longPress('周末骑行').then(() => tap('删除此条')),
  'deletes all': async () => {
    await longPress('订单通知')
    await tap('多选')
    await tap('全选')
    await tap('删除')
  },
  'goes back': () => goBack(),
}

test.each<(keyof typeof steps)[]>([
  ['owner writes', 'order moves', 'fan comes', 'group writes', 'ride is announced', 'deletes room', 'owner writes'],
  ['opens room', 'group writes', 'owner writes', 'goes back', 'group writes', 'opens room', 'goes back'],
  ['order moves', 'order moves', 'opens orders', 'reads one', 'order moves', 'goes back', 'marks one', 'goes back', 'order moves'],
  ['ride is announced', 'opens rides', 'deletes one', 'ride is announced', 'goes back', 'fan comes', 'opens fans', 'fan comes', 'goes back'],
  ['order moves', 'opens orders', 'order moves', 'deletes all', 'goes back', 'order moves'],
])('the badge is what the server holds, and the sum of the rows: %s, %s, %s …', async (...sequence) => {
  await openTab()
  for (const step of sequence) {
    await steps[step]()
    await calm()
    const unread = (await orderselMessageReadOnlyCount({ userId: rider, readonly: 2 })).result + (await selMessageReadonlyCount({ UUID })).data.data
    expect(tabBadges[2], step).toBe(unread ? String(unread) : '')
    if (!front().querySelector('.inbox')) continue
    const rows = [...front().querySelectorAll('.inbox-row em')].map(bubble => Number(bubble.textContent))
    expect(rows.reduce((sum, count) => sum + count, 0), step).toBe(unread)
  }
})

// --- the rows ---------------------------------------------------------------------------------------

test('frames change the rows at once', async () => {
  await openTab(people.unsigned)
  expect(front().textContent).toContain('还没有聊天')
  expect(shows('订单消息')).toBe('订单消息')
  const [socket] = FakeSocket.all
  const notice = (lbMessageMsgtype: number, lbMessageMsg: string) =>
    socket!.receives(writeNotice({ lbMessageMsgtype, lbMessageMsg, createTime: '2021-03-07 10:00:00' }))
  const message = (chatType: number, name: string, text: string) => socket!.receives({ chatType, data: { name, img: '/pictures/avatar-3.webp', message: {
    chatRoomId: 7 + chatType, chatRoomMessageSingId: 1, chatRoomMessageSingFrom: 'mt1003', chatRoomMessageSingTime: '2021-12-25 08:00:00',
    chatRoomMessageSingContent: JSON.stringify({ type: 'text', content: text }),
  } } })
  notice(24, '请尽快还车')
  notice(22, '没有去处')
  notice(27, '有人评论')
  notice(30, '有人关注')
  message(1, '北川', '在吗')
  message(2, '周末骑行', '出发')
  message(1, '北川机车', '看看这个')
  await calm()
  expect(['订单消息', '通知消息', '互动消息', '北川机车', '周末骑行'].map(shows))
    .toEqual(['订单消息【】请尽快还车3月7 1', '通知消息', '互动消息有人关注3月7 2', '北川机车看看这个12月25 2', '周末骑行出发12月25 1'])

  openPage.answers(undefined, undefined)
  await tap('周末骑行')
  await tap('北川机车')
  expect(openPage.asked.map(([, query]) => query?.memberuuid)).toEqual(['-1', 'mt1003'])
})

test('all rooms come, ten at a time, and a deleted one leaves no gap', async () => {
  const fans = db.select().from(users).all().filter(({ id }) => id !== people.nurse).slice(0, 13)
  fans.forEach(({ id }, n) => {
    const chatRoomId = `many${n}`
    db.insert(chatRooms).values({ id: chatRoomId, chatRoomName: `第${n}间` }).run()
    db.insert(chatRoomMembers).values({ chatRoomId, chatUserUuid: `mt${people.nurse}` }).run()
    db.insert(chatMessages).values({
      chatRoomId, chatRoomMessageSingFrom: `mt${id}`, chatRoomMessageSingTo: '-1', chatRoomMessageSingContent: '{"type":"img","content":"/1.webp"}',
    }).run()
  })
  const all = fans.map((_, n) => `第${12 - n}间`)
  await openTab(people.nurse)
  expect(titles()).toEqual(all.slice(0, 10))
  expect(shows('第12间')).toContain('[图片]')
  fails(delChatRoomId, { body: { code: 500, data: null } })
  await deleteRoom('第11间')
  expect(titles()).toContain('第11间')
  fails(delChatRoomId)
  await deleteRoom('第11间')
  expect(toast.asked.map(([text]) => text)).toEqual(['删除失败，请重试', '删除成功'])
  await toEnd()
  expect(titles()).toEqual(all.filter(name => name !== '第11间'))
  expect(sentTo(getChatRoomListNew).length).toBeLessThan(5)
})

test('what was there last stands there at once, and stays without a network', async () => {
  await openTab()
  await tap('订单')
  const before = front()
  for (const endpoint of [getChatRoomListNew, selMessageTypeReadOnlyCount]) fails(endpoint, 'offline')
  await relaunch('pages/index/index')
  await tap('消息')
  expect(front()).not.toBe(before)
  expect(titles()).toContain('老陈的车库')
  expect(shows('通知消息')).toContain('雨天路滑')
})
