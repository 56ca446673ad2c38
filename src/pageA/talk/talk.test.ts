import { fireEvent } from '@testing-library/dom'
import { eq } from 'drizzle-orm'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { calm, chatOpens, fails, front, open, reload, screen, sentTo, tap, type } from '../../../tests/support/app'
import { says } from '../../../tests/support/chat'
import { FakeSocket } from '../../../tests/support/socket'
import { db } from '../../../server/database'
import { people } from '../../../server/seed/people'
import { bikes } from '../../../server/seed/vehicles'
import { chatMessages } from '../../../server/tables'
import { callback, createChatRoom, selMessageReadonlyCount, selRoomMessageHistory } from '../../api/chat'
import { queryProductDetails } from '../../api/mall'
import { userInfos } from '../../api/user'
import { toast } from '../../platform/dialogs'
import { openLocation } from '../../platform/location'
import { choosePictures, measurePicture, viewPictures } from '../../platform/media'
import { goBack, openPage, switchTab } from '../../platform/pages'
import { store as keep, stored } from '../../platform/storage'
import type { MessageContent } from '../../shared/chat/chatFrames'
import { useStore } from '../../store'

const placeholder = '在此输入信息'
const ownersRoom = { homeNum: '601', memberuuid: `mt${people.owner}`, title: '老陈的车库' }
const groupRoom = { homeNum: '603', memberuuid: '-1', title: '周末骑行' }

const kept = (room: string) => db.select().from(chatMessages).all().filter(({ chatRoomId }) => chatRoomId === room)
  .map(message => (JSON.parse(message.chatRoomMessageSingContent) as MessageContent).content)
const shown = () => [...front().querySelectorAll('.talk-text')].map(row => row.textContent)

async function openRoom(query: Record<string, string> = ownersRoom) {
  await open('pageA/talk/talk', query, { as: people.rider })
  await chatOpens()
}

async function write(...texts: string[]) {
  for (const text of texts) {
    await type(placeholder, text)
    await tap('发送')
  }
}

async function pass(milliseconds: number) {
  vi.advanceTimersByTime(milliseconds)
  await calm()
}

async function reconnect() {
  await pass(2000)
  await chatOpens()
}

beforeEach(() => { vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }) })

test('each message stands there once and in order, while it is on its way and after', async () => {
  await openRoom()
  await write('好的', '好的', ' ')
  says('owner', '601', '[7aC97biA]')
  await calm()
  for (const wait of [300, 10_000]) {
    await pass(wait)
    expect(shown().slice(-4)).toEqual(['好的', '好的', ' ', '[7aC97biA]'])
  }
  expect(screen().queryByLabelText('发送中')).toBeNull()
})

test('without a socket messages wait; of those on their way only the lost ones go out again', async () => {
  await openRoom()
  const [socket] = FakeSocket.all
  await write('到了')
  socket!.send.mockReset() // the network has gone
  await write('没到', '到了')
  socket!.close()
  await write('等着')
  says('owner', '601', '你在吗')
  await switchTab('pages/mine/mine')
  await reconnect()
  expect(kept('601').slice(-3)).toEqual(['到了', '你在吗', '等着'])
  await pass(10_000)
  void openPage('pageA/talk/talk', ownersRoom)
  await calm()
  const all = ['到了', '你在吗', '等着', '没到', '到了']
  expect([kept('601').slice(-5), shown().slice(-5)]).toEqual([all, all])
})

test.each([['lost', false], ['late', true]])('what a dead connection has not brought says so; sent again, it is there once, be it %s', async (_, comesLate) => {
  await openRoom()
  const before = kept('601').length
  const [dead] = FakeSocket.all
  const arrives = dead!.send.getMockImplementation()!
  dead!.send.mockReset()
  dead!.close.mockImplementation(() => {}) // nobody answers
  const texts = ['第一句', '第二句']
  await write(...texts)
  for (const wait of [3000, 3000, 3000]) await pass(wait)
  await reconnect()
  for (const _ of texts) await tap('发送失败，点击重新发送')
  await pass(3000)
  expect(kept('601').slice(before)).toEqual([])
  if (comesLate) for (const [frame] of dead!.send.mock.calls) arrives(frame)
  dead!.onclose!()
  for (const wait of [3000, 300, 10_000]) await pass(wait)
  expect([kept('601').slice(before), shown().slice(-2), FakeSocket.all.length]).toEqual([texts, texts, 2])
  expect([screen().queryByLabelText('发送中'), screen().queryByLabelText('发送失败，点击重新发送')]).toEqual([null, null])
})

test('what was written without a network goes out after a restart of the app, too', async () => {
  await openRoom()
  const before = kept('601').length
  FakeSocket.all[0]!.close()
  await write('断网前')
  await switchTab('pages/message/message')
  await reload()
  await reconnect()
  expect(kept('601').slice(before)).toEqual(['断网前'])
  void openPage('pageA/talk/talk', ownersRoom)
  await calm()
  expect([shown().at(-1), stored('unsent')]).toEqual(['断网前', undefined])
})

test('what had arrived before a restart is found in the history, however much was said since', async () => {
  await openRoom()
  await write('刚发完就没网了')
  await switchTab('pages/message/message')
  for (let n = 0; n < 160; n++) says('owner', '601', `回${n}`)
  const before = kept('601')
  await reload()
  await pass(10_000)
  await chatOpens()
  void openPage('pageA/talk/talk', ownersRoom)
  await calm()
  expect([kept('601'), stored('unsent')]).toEqual([before, undefined])
})

test('what a broken connection has lost goes out though its room has been left; what another tab has sent doesn’t', async () => {
  await openRoom()
  const before = kept('601')
  const [socket] = FakeSocket.all
  socket!.send.mockReset() // the network has gone
  await write('丢在路上')
  socket!.close()
  await write('两个标签')
  says('rider', '601', '两个标签')
  dispatchEvent(new StorageEvent('storage', { key: 'unsent' }))
  await switchTab('pages/mine/mine')
  await reconnect()
  for (const wait of [3000, 3000, 3000, 3000]) await pass(wait)
  expect(kept('601')).toEqual([...before, '两个标签', '丢在路上'])
})

test('what two tabs have written without a network goes out after a restart', async () => {
  await openRoom()
  const before = kept('601').length
  FakeSocket.all[0]!.close()
  await write('这边')
  const [mine] = stored('unsent')!
  keep('unsent', [{ ...mine!, key: 'other', text: mine!.text.replace('这边', '那边') }, mine!])
  await write('还有')
  await reload()
  await reconnect()
  expect(kept('601').slice(before).sort()).toEqual(['这边', '那边', '还有'].sort())
})

test('what is written before the history has come isn’t taken for what was said before', async () => {
  says('rider', '601', '在吗')
  const before = kept('601')
  let come = () => {}
  const comes = new Promise<void>(resolve => { come = resolve })
  changeHistory(async reply => {
    await comes
    return reply
  })
  await openRoom()
  FakeSocket.all[0]!.send.mockReset() // the network has gone
  await write('在吗')
  FakeSocket.all[0]!.close()
  await reconnect()
  come()
  for (const wait of [0, 3000, 3000, 3000, 3000]) await pass(wait)
  expect(kept('601')).toEqual([...before, '在吗'])
})

test('whoever has left the room reads nothing there; a room that lies on itself reads each message once', async () => {
  /** As the phone and as the service count. */
  const unread = async () => [useStore().msgNoRead, (await selMessageReadonlyCount({ UUID: `mt${people.rider}` })).data.data]
  await open('pages/mine/mine', {}, { as: people.rider })
  await chatOpens()
  for (const _ of [1, 2]) {
    void openPage('pageA/talk/talk', ownersRoom)
    await calm()
  }
  const [phone = 0, service = 0] = await unread()
  says('owner', '601', '在吗')
  await calm()
  expect(await unread()).toEqual([phone, service])

  goBack(2)
  await calm()
  FakeSocket.all.at(-1)!.close()
  says('owner', '601', '还在吗')
  await reconnect()
  expect(await unread()).toEqual([phone + 1, service + 1])
})

test('nobody gets a message into a room of others', async () => {
  await openRoom({ homeNum: '602', memberuuid: `mt${people.courier}` })
  await write('让我进来')
  await pass(3000)
  expect([kept('602').includes('让我进来'), screen().queryByLabelText('发送失败，点击重新发送')]).toEqual([false, expect.anything()])
})

test('the history comes page by page, and no message of it twice or not at all', async () => {
  const all = Array.from({ length: 43 }, (_, n) => `第${n + 1}条`)
  for (const text of all.slice(0, 40)) says('courier', '603', text)
  await openRoom(groupRoom)
  expect(shown()).toEqual(all.slice(20, 40))
  expect(front().querySelector('h1')!.textContent).toBe('周末骑行(4)')
  for (const text of all.slice(40)) says('courier', '603', text)
  await pass(3000)
  expect(sentTo(callback)).toHaveLength(3)
  FakeSocket.all[0]!.close()
  const missed = Array.from({ length: 12 }, (_, n) => `漏${n}`)
  for (const text of missed) says('courier', '603', text)
  await reconnect()
  all.push(...missed)
  expect(shown()).toEqual(all.slice(20))

  const list = front().querySelector('.talk-list')!
  Object.defineProperties(list, { clientHeight: { value: 600 }, scrollHeight: { value: 600, configurable: true } })
  fails(selRoomMessageHistory, 'offline')
  fireEvent.scroll(list)
  await calm()
  expect(shown()).toEqual(all.slice(20))
  fails(selRoomMessageHistory, undefined)
  await tap('加载失败，点击重试')
  expect(shown().slice(-55)).toEqual(all)
  expect(front().querySelector('.load-state')).toBeNull()
})

/** The history's replies come as the test changes them. */
function changeHistory(change: (text: string, address: string) => string | Promise<string>) {
  const ask = fetch
  const asking = vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, request) => {
    const address = String(input)
    const reply = await ask(address, request)
    return address.includes('selRoomMessageHistory') ? new Response(await change(await reply.text(), address), reply) : reply
  })
  onTestFinished(() => asking.mockRestore())
}

/** A service whose history has no numbers, masks a word, and shows nothing new while it is late. */
function otherService() {
  const service = { isLate: false }
  const before = new Map<string, string>()
  changeHistory((reply, address) => {
    const now = reply.replace(/"chatRoomMessageSingId":\d+,/g, '').replaceAll('傻瓜', '**')
    const text = service.isLate && before.get(address) || now
    before.set(address, text)
    return text
  })
  return service
}

test.each<[string, (total: number, asked: number, page: string) => number | undefined]>([
  ['missing', () => undefined],
  ['0', () => 0],
  ['another one at each reply', (total, asked) => total + asked],
  ['to and fro', (total, asked) => total + asked % 2],
  ['that of the page', () => 5],
  ['on the first page alone', (total, _, page) => page === '1' ? total : undefined],
])('where `total` is %s the room shows its last messages, and asks for them a few times only', async (_, told) => {
  let asked = 0
  changeHistory((reply, address) => reply.replace(/"total":(\d+)/, (_, total) =>
    `"total":${told(Number(total), ++asked, address.split('/').at(-2)!) ?? null}`))
  await openRoom()
  for (const text of ['一', '二', '三']) {
    says('owner', '601', text)
    await write(`${text}？`)
    for (let n = 0; n < 5; n++) await pass(3000)
  }
  expect(shown().slice(-6)).toEqual(['一', '一？', '二', '二？', '三', '三？'])
  expect(screen().queryByLabelText(/发送/)).toBeNull()
  expect(asked).toBeLessThan(100)
})

test('each message stands there once, too, where the history has no numbers and comes late, all is sent back and a word masked', async () => {
  const service = otherService()
  for (const room of [ownersRoom, groupRoom]) {
    await openRoom(room)
    const last = shown().at(-1)
    service.isLate = true
    for (const text of ['好的', '好的', '你这傻瓜']) {
      await write(text)
      FakeSocket.all[0]!.receives({ chatType: 2, data: { img: '', name: '', message: db.select().from(chatMessages).all().at(-1) } })
    }
    says(room === groupRoom ? 'courier' : 'owner', room.homeNum, '好的')
    for (const wait of [0, 3000, 3000]) {
      await pass(wait)
      expect(shown().slice(-5)).toEqual([last, '好的', '好的', '你这傻瓜', '好的'])
    }
    service.isLate = false
    for (const wait of [3000, 3000, 3000]) {
      await pass(wait)
      expect(shown().slice(-5)).toEqual([last, '好的', '好的', '你这**', '好的'])
    }
    expect(screen().queryByLabelText(/发送/)).toBeNull()
  }
})

test('what two say to each other word for word as before is told from what they had said', async () => {
  const service = otherService()
  await openRoom()
  const talk = ['在吗', '几点出发', '哪里见'].flatMap(text => [text, `${text}？`])
  for (let day = 1; day <= 3; day++) {
    service.isLate = true
    for (const text of talk) {
      if (text.endsWith('？')) says('owner', '601', text)
      else await write(text)
    }
    service.isLate = false
    for (let n = 0; n < 4; n++) await pass(3000)
    expect(shown().slice(-day * 6)).toEqual(Array(day).fill(talk).flat())
    expect(screen().queryByLabelText(/发送/)).toBeNull()
  }
})

test('what the service deletes hides nothing new, and lets nothing fail', async () => {
  await openRoom()
  const memberuuid = `mt${people.guide}`
  const homeNum = (await createChatRoom({ UUID: `mt${people.rider}`, memberuuid })).data.data
  for (let n = 0; n < 12; n++) says('guide', homeNum, `第${n}句`)
  await openRoom({ homeNum, memberuuid })
  const inRoom = eq(chatMessages.chatRoomId, homeNum)
  const talk = async (...texts: [string, string]) => {
    says('guide', homeNum, texts[0])
    await write(texts[1])
    for (const wait of [3000, 3000, 3000]) await pass(wait)
    expect(screen().queryByLabelText(/发送/)).toBeNull()
  }
  const { id } = db.select({ id: chatMessages.chatRoomMessageSingId }).from(chatMessages).where(inRoom).all().at(-3)!
  db.delete(chatMessages).where(eq(chatMessages.chatRoomMessageSingId, id)).run()
  await talk('删了一句', '好')
  expect(shown().slice(-5)).toEqual(['第8句', '第10句', '第11句', '删了一句', '好'])
  db.delete(chatMessages).where(inRoom).run()
  goBack()
  void openPage('pageA/talk/talk', { homeNum, memberuuid })
  await calm()
  expect(shown()).toEqual([])
  await talk('重新开始', '好')
  expect(shown()).toEqual(['重新开始', '好'])
})

test('after a long absence the last messages come at once, and those before them on scrolling back', async () => {
  await openRoom(groupRoom)
  FakeSocket.all[0]!.close()
  const missed = Array.from({ length: 130 }, (_, n) => `漏${n}`)
  for (const text of missed) says('courier', '603', text)
  const before = sentTo(selRoomMessageHistory).length
  await reconnect()
  expect(shown()).toEqual(missed.slice(-30))
  expect(sentTo(selRoomMessageHistory).length - before).toBeLessThan(10)
  const list = front().querySelector('.talk-list')!
  Object.defineProperties(list, { clientHeight: { value: 600 }, scrollHeight: { value: 600 } })
  const ask = fetch
  const asking = vi.spyOn(globalThis, 'fetch').mockImplementation((address, request) => {
    if (String(address).includes('selRoomMessageHistory')) says('courier', '603', '正说着') // pushes on what is still to come
    return ask(address, request)
  })
  fireEvent.scroll(list)
  await calm()
  asking.mockRestore()
  expect(shown()).toEqual(kept('603').filter(text => !String(text).startsWith('/pictures')))
})

test('a contact button’s greetings are stored before the history is read; without a number there is none', async () => {
  const greetings = async (query: Record<string, string>) => {
    const before = kept('601').length
    await openRoom({ ...ownersRoom, ...query })
    expect(shown().at(-1)).toBe(kept('601').at(-1))
    return kept('601').slice(before)
  }
  const contact = '我若不能及时回复，请您联系我：13800000002'
  expect(await greetings({ ifCarMaster: '1' })).toEqual([contact])
  expect(await greetings({ ifCarMaster: '1', kan: '1' })).toEqual([contact, '还请大侠刀下留情🤣'])
  const memberuuid = `mt${people.phoneless}`
  const homeNum = (await createChatRoom({ UUID: `mt${people.rider}`, memberuuid })).data.data
  await openRoom({ homeNum, memberuuid, ifCarMaster: '1', kan: '1' })
  expect(shown()).toEqual(['还请大侠刀下留情🤣'])
  fails(userInfos, { body: { code: 200, message: '' } })
  void openPage('pageA/talk/talk', { ...ownersRoom, ifCarMaster: '1' })
  await calm()
  expect(shown().at(-1)).toBe(kept('601').at(-1))
})

test('the motorcycle that the room was opened for goes as a card, once, with what its price is for', async () => {
  for (const [query, unit, page] of [
    [{}, '元/天', 'pageA/carDetail/carDetail'], [{ sell: '0' }, '元', 'pageE/carDetail/carDetail'],
  ] as const) {
    await openRoom({ ...ownersRoom, showLink: '0', carId: bikes.full, ...query })
    await tap('发给车主')
    expect(screen().queryByText('发给车主')).toBeNull()
    const tile = [...front().querySelectorAll('.card-tile')].at(-1)!
    expect(tile.textContent).toMatch(new RegExp(`￥\\d+${unit}[^/]`))
    openPage.answers(undefined)
    await tap(tile as HTMLElement)
    expect(openPage.asked.at(-1)).toEqual([page, { vehicleId: bikes.full }])
  }
  // One from before cards told: the room decides.
  says('owner', '601', { type: 'card', content: { id: '1', img: '', name: '旧卡片', price: 5 } })
  await calm()
  expect(front().textContent).toContain('￥5元旧卡片')

  await openRoom({ ...ownersRoom, showLink: '0', carId: 'gone' })
  expect(screen().queryByText('发给车主')).toBeNull()
})

test('a product goes as a card that leads to it', async () => {
  const product = {
    lbProductName: '夏季手套', lbProductimg: '/pictures/a.webp,/pictures/b.webp', lbBrand: '鹿野', ifNewProduct: 1, lbIfPostage: 1,
    lbTwoclassifyId: '32', minproductMoney: 99, maxproductMoney: 129,
  }
  fails(queryProductDetails, { body: { code: 200, message: '', result: product } })
  await openRoom({ ...ownersRoom, showLink: '0', shopId: '77' })
  await tap('发送链接')
  openPage.answers(undefined)
  await tap([...front().querySelectorAll<HTMLElement>('.card-tile')].at(-1)!)
  expect(openPage.asked).toEqual([['pageF/shopDetail/shopDetail', { id: '77', twoId: '32' }]])
  expect(front().textContent).toContain('夏季手套品牌：鹿野新品包邮￥99~129')
})

test('a picture travels as its address, a place as a map that opens it', async () => {
  await openRoom()
  const last = () => [...front().querySelectorAll<HTMLElement>('.talk-picture')].at(-1)!
  fails({ path: '/UploadFile/uploadFile' }, { body: { code: 200, message: '', result: '/uploads/1.webp' } })
  choosePictures.answers([new File(['.'], '1.png')], [new File(['.'], '2.png')])
  measurePicture.answers({ width: 700, height: 350 }, undefined)
  for (const _ of [1, 2]) {
    await tap('更多')
    await tap('图片')
  }
  expect(toast.asked).toEqual([['图片发送失败，请重新选择']])
  expect(kept('601').at(-1)).toBe('/uploads/1.webp')
  viewPictures.answers(undefined)
  await tap(last())
  expect(viewPictures.asked).toEqual([[['/uploads/1.webp']]])

  const point = { longitude: 116.46, latitude: 39.92 }
  openPage.answers({ point, address: '北京市朝阳区' })
  await tap('更多')
  await tap('位置')
  openLocation.answers(undefined)
  await tap(last())
  expect(openLocation.asked).toMatchObject([[{ ...point, address: '中国北京市朝阳区' }]])
  expect(kept('601').at(-1)).toContain('location=116.46,39.92&zoom=15&markers=mid,,A:116.46,39.92&size=300*300')

  const late = tap(last())
  goBack()
  await late
  expect(openLocation.asked.length).toBe(1)
})
