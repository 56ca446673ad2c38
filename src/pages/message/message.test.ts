import { fireEvent, within } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { calm, chatOpens, fails, front, open, sentTo, tap, toEnd } from '../../../tests/support/app'
import { FakeSocket } from '../../../tests/support/socket'
import { db } from '../../../server/database'
import { people } from '../../../server/seed/people'
import { chatMessages, chatRoomMembers, chatRooms, users } from '../../../server/tables'
import { delChatRoomId, getChatRoomListNew, selRoomMessageHistory } from '../../api/chat'
import { selMessageTypeReadOnlyCount, selMessageTypeReadOnlyPage } from '../../api/message'
import { toast } from '../../platform/dialogs'
import { openPage, relaunch } from '../../platform/pages'
import { writeNotice } from '../../shared/chat/chatFrames'
import { useStore } from '../../store'

async function openTab(as: string = people.rider) {
  await open('pages/message/message', {}, { as })
  await chatOpens()
}

const rowOf = (title: string) => within(front()).getByText(title).closest('button')!
const shows = (title: string) => rowOf(title).textContent.replace(/\s+/g, ' ').trim()
const titles = () => [...front().querySelectorAll('.inbox-row b')].map(title => title.textContent).slice(4)

async function deleteRoom(title: string) {
  fireEvent.contextMenu(rowOf(title))
  await tap(within(rowOf(title).closest<HTMLElement>('.van-swipe-cell')!).getByText('删除'))
}

test('frames change the rows at once', async () => {
  await openTab(people.unsigned)
  expect(front().textContent).toContain('还没有聊天')
  expect(shows('订单消息')).toBe('订单消息')
  const [socket] = FakeSocket.all
  const notice = (lbMessageMsgtype: number, lbMessageMsg: string) =>
    socket!.receives(writeNotice({ lbMessageMsgtype, lbMessageMsg, createTime: '2021-03-07 10:00:00' }))
  const message = (chatType: number, name: string, text: string, from = 'mt1003') => socket!.receives({ chatType, data: { name, img: '/pictures/avatar-3.webp', message: {
    chatRoomId: 7 + chatType, chatRoomMessageSingId: 1, chatRoomMessageSingFrom: from, chatRoomMessageSingTime: '2021-12-25 08:00:00',
    chatRoomMessageSingContent: JSON.stringify({ type: 'text', content: text }),
  } } })
  notice(24, '请尽快还车')
  notice(22, '没有去处')
  notice(27, '有人评论')
  notice(30, '有人关注')
  message(1, '北川', '在吗')
  message(2, '周末骑行', '出发')
  message(1, '北川机车', '看看这个')
  message(1, '我', '从另一部手机', `mt${people.unsigned}`)
  await calm()
  expect(['订单消息', '通知消息', '互动消息', '北川', '周末骑行'].map(shows))
    .toEqual(['订单消息【】请尽快还车3月7 1', '通知消息', '互动消息有人关注3月7 2', '北川从另一部手机12月25 2', '周末骑行出发12月25 1'])
  expect(useStore().msgNoRead).toBe(7)

  // Which of them is a group only the list tells, whatever the frames say.
  db.insert(chatRooms).values([{ id: '8', chatRoomName: '北川' }, { id: '9', chatRoomName: '周末骑行', pair: `mt1003,mt${people.unsigned}` }]).run()
  for (const chatRoomId of ['8', '9']) {
    db.insert(chatRoomMembers).values(['mt1003', `mt${people.unsigned}`].map(chatUserUuid => ({ chatRoomId, chatUserUuid }))).run()
    db.insert(chatMessages).values({ chatRoomId, chatRoomMessageSingFrom: 'mt1003', chatRoomMessageSingTo: '-1', chatRoomMessageSingContent: '' }).run()
  }
  openPage.answers(undefined, undefined)
  await tap('周末骑行')
  await tap('北川')
  expect(openPage.asked.map(([, query]) => query?.memberuuid)).toEqual(['mt1003', '-1'])
})

test('what the service leaves out of its counts is nothing unread, and the tab opens again', async () => {
  fails(selMessageTypeReadOnlyCount, { body: { code: 200, message: '', result: { OrderMessage: null, ActiveMessage: { count: 0, newTitle: null } } } })
  for (const _ of [1, 2]) {
    await openTab()
    FakeSocket.all.at(-1)!.receives(writeNotice({ lbMessageMsgtype: 30, lbMessageMsg: '有人关注', createTime: '2021-03-07 10:00:00' }))
    await calm()
    expect(['订单消息', '互动消息'].map(shows)).toEqual(['订单消息', '互动消息有人关注3月7 1'])
    await tap('订单')
  }
})

test('nothing at all from the service is an empty list', async () => {
  fails(getChatRoomListNew, { body: { code: 0, data: null } })
  await openTab(people.unsigned)
  expect(front().textContent).toContain('还没有聊天')
  fails(selMessageTypeReadOnlyPage, { body: { code: 200, message: '', result: null } })
  await tap('通知消息')
  expect(front().textContent).toContain('暂无数据')
  fails(selRoomMessageHistory, { body: { code: 0, data: null } })
  await open('pageA/talk/talk', { homeNum: '601', memberuuid: `mt${people.owner}` }, { as: people.rider })
  expect(front().querySelector('.load-state')).toBeNull()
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
