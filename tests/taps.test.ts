import { afterAll, expect, test } from 'vitest'
import type { PagePath } from '../src/pageTable'
import { front, go, newPhone, signIn, tap } from './support/browser'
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
