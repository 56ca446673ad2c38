import { fireEvent } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { calm, chatOpens, front, open, tap } from '../../../tests/support/app'
import { FakeSocket } from '../../../tests/support/socket'
import { says } from '../../../tests/support/chat'
import { tell } from '../../../server/events'
import { people } from '../../../server/seed/people'
import { getChatRoomListNew } from '../../api/chat'
import { selMessageTypeReadOnlyCount } from '../../api/message'
import { goBack, openPage, switchTab } from '../../platform/pages'
import { tabBadges } from '../../platform/stack/tabs'

/** The number on the message tab against what the service holds, after each step. */

async function pass(milliseconds: number) {
  vi.advanceTimersByTime(milliseconds)
  await calm()
}

const steps = {
  'owner writes': () => says('owner', '601'),
  'group writes': () => says('courier', '603'),
  'notice comes': () => tell(people.rider, { type: 16, title: '通知', text: '审核通过' }),
  'opens owner': () => void openPage('pageA/talk/talk', { homeNum: '601', memberuuid: `mt${people.owner}`, noReadOnlyCount: '2' }),
  'opens group': () => void openPage('pageA/talk/talk', { homeNum: '603', memberuuid: '-1', noReadOnlyCount: '9' }),
  'opens the tab': () => switchTab('pages/message/message'),
  'deletes a room': async () => {
    const button = front().querySelector<HTMLElement>('.row-delete')!
    fireEvent.contextMenu(button)
    await tap(button)
  },
  'opens notices': () => void openPage('pageA/noticeList/noticeList', { type: '2' }),
  'reads a notice': () => tap(front().querySelector<HTMLElement>('.message-text')!),
  'deletes a notice': async () => {
    fireEvent.contextMenu(front().querySelector('.message')!)
    await calm()
    await tap('删除此条')
  },
  'order moves': () => tell(people.rider, { type: 1, title: '订单通知', text: '车主已同意' }),
  'opens orders': () => tap('订单消息'),
  'deletes all orders': async () => {
    fireEvent.contextMenu(front().querySelector('.message')!)
    await calm()
    for (const button of ['多选', '全选', '删除']) await tap(button)
  },
  'fan comes': () => tell(people.rider, { type: 30, title: '新的关注', text: '小满关注了你' }),
  'opens interactions': () => tap('互动消息'),
  'looks elsewhere': () => void openPage('pageA/report/report'),
  'goes back': () => goBack(),
  'goes home': () => switchTab('pages/index/index'),
  'loses the socket': () => FakeSocket.all.at(-1)!.close(),
  'gets it back': async () => {
    await pass(2000)
    await chatOpens()
  },
}

async function unread() {
  const { list } = (await getChatRoomListNew(1, { UUID: `mt${people.rider}` })).data.data
  const categories = (await selMessageTypeReadOnlyCount({ userId: people.rider, readonly: 2 })).result
  return [...list.map(room => room.noReadOnlyCount), ...Object.values(categories).map(({ count }) => count)]
    .reduce((sum, count) => sum + count, 0)
}

beforeEach(() => { vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }) })

test.each<(keyof typeof steps)[]>([
  ['owner writes', 'group writes', 'notice comes'],
  ['opens owner', 'owner writes', 'owner writes', 'goes back', 'owner writes'],
  ['opens group', 'group writes', 'owner writes', 'notice comes', 'goes back', 'opens owner', 'goes home'],
  ['opens owner', 'looks elsewhere', 'owner writes', 'owner writes', 'goes back', 'goes home'],
  ['opens group', 'looks elsewhere', 'group writes', 'goes home', 'group writes'],
  ['loses the socket', 'owner writes', 'notice comes', 'gets it back', 'group writes'],
  ['owner writes', 'group writes', 'opens the tab', 'deletes a room', 'owner writes', 'group writes', 'deletes a room', 'deletes a room'],
  ['notice comes', 'notice comes', 'opens the tab', 'opens notices', 'reads a notice', 'goes back', 'deletes a notice', 'deletes a notice', 'goes back', 'notice comes'],
  ['opens the tab', 'opens group', 'owner writes', 'group writes', 'goes back', 'opens notices', 'notice comes', 'owner writes', 'goes back'],
  ['opens the tab', 'order moves', 'opens orders', 'order moves', 'deletes all orders', 'goes back', 'order moves'],
  ['opens the tab', 'fan comes', 'opens interactions', 'fan comes', 'goes back', 'fan comes', 'owner writes'],
  ['opens the tab', 'loses the socket', 'owner writes', 'notice comes', 'order moves', 'gets it back'],
  ['opens owner', 'loses the socket', 'owner writes', 'group writes', 'gets it back', 'owner writes', 'goes home'],
])('%s, %s, %s …', async (...sequence) => {
  await open('pages/index/index', {}, { as: people.rider })
  await chatOpens()
  await pass(500)
  let isOnline = true
  for (const step of sequence) {
    await steps[step]()
    await calm()
    if (step === 'loses the socket') isOnline = false
    if (step === 'gets it back') isOnline = true
    if (!isOnline) continue
    const count = await unread()
    expect(tabBadges[2], step).toBe(String(count || ''))
    const bubbles = [...front().querySelectorAll('.inbox-row em')].map(({ textContent }) => Number(textContent))
    if (front().querySelector('.inbox')) expect(bubbles.reduce((sum, bubble) => sum + bubble, 0), step).toBe(count)
  }
})
