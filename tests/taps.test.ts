import { afterAll, expect, test } from 'vitest'
import type { PagePath } from '../src/pageTable'
import { at, front, go, newPhone, signIn, tap } from './support/browser'
import { newServer } from './support/server'

const server = await newServer()
afterAll(server.end)

const wait = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))

interface Row {
  button: string
  sends: RegExp
  who: string
  page: PagePath
  query?: Record<string, string>
  tab?: string
}

test.each<Row>([
  { button: '删除', sends: /deleteArticleInfo/, who: '13800000020', page: 'pageB/networkManagement/index' },
  { button: '邀请', sends: /insertMember/, who: '13800000001', page: 'pageD/circle/invitation', query: { id: '5201' } },
  { button: '互相关注', sends: /deleteCircleMutually/, who: '13800000001', page: 'pageD/myinformation/follow', tab: '我的关注' },
])('$button: a second tap spares the row that has moved up, also when the answer is late', async ({ button, sends, who, page, query, tab }) => {
  const phone = await newPhone({ baseURL: server.address })
  await signIn(phone, who)
  await go(phone, page, query)
  if (tab) await tap(phone, tab)
  const first = front(phone).getByText(button, { exact: true }).locator('visible=true').first()
  const { x, y } = (await first.boundingBox())!
  const touch = () => phone.touchscreen.tap(x + 10, y + 10)
  /** Whose row lies there now */
  const row = () => phone.evaluate(([x, y]) => document.elementFromPoint(x!, y!)?.closest('article, p')?.textContent, [x, y])
  let sent = 0
  phone.on('request', request => { if (sends.test(request.url())) sent++ })

  await touch()
  await wait(250)
  await touch()
  await wait(1000)
  expect(sent).toBe(1)

  await phone.route(/\/App\//, async route => {
    await wait(500)
    await route.continue()
  })
  const before = await row()
  await touch()
  while (await row() === before) await wait(10)
  await touch()
  await wait(1500)
  expect(sent).toBe(2)
})

test('three quick taps on "back" go back three pages, also where it lies on a picture', async () => {
  const phone = await newPhone({ baseURL: server.address })
  await signIn(phone, '13800000001')
  const pages: [PagePath, id?: string][] = [['pageD/mySet/mySet'], ['pageD/circle/circle', '5201'], ['pageD/myinformation/follow'], ['pageD/circle/circle', '5202']]
  for (const [page, id = ''] of pages) {
    await go(phone, page, { id })
    await at(phone, page)
  }
  await wait(500)
  for (const _ of pages.slice(1)) {
    await phone.touchscreen.tap(20, 22)
    await wait(250)
  }
  await at(phone, pages[0]![0])
})

test('a question that comes late hears no impatient tap; half a second later its answer counts', async () => {
  const phone = await newPhone({ baseURL: server.address })
  await signIn(phone, '13800000002')
  await go(phone, 'pages/order/order')
  await tap(phone, '出租')
  const button = front(phone).getByText('同意退单', { exact: true }).first()
  await button.scrollIntoViewIfNeeded()
  // There the question has "收取违约金".
  await button.evaluate(element => { element.closest('.page-scroller')!.scrollTop += element.getBoundingClientRect().y - 400 })
  let charged = 0
  await phone.route(/rentVehicleCance/, route => {
    charged++
    return route.abort()
  })
  await phone.route(/cancelOrderVerify/, async route => {
    await wait(1000)
    await route.continue()
  })
  await button.tap()
  const { x, y } = (await button.boundingBox())!
  const touch = () => phone.touchscreen.tap(x + 10, y + 10)
  await phone.getByText('收取违约金', { exact: true }).waitFor()
  await touch()
  await wait(600)
  expect(charged).toBe(0)
  await touch()
  await expect.poll(() => charged).toBe(1)
})
