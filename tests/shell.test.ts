import { afterAll, expect, test } from 'vitest'
import { front, go, newPhone, signIn } from './support/browser'
import { newServer } from './support/server'

test('tabs, pages on the stack and the browser go back and forth together', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  await phone.goto('/')
  const tab = (text: string) => front(phone).locator('.tab-bar').getByText(text)
  for (const [text, path] of [['订单', 'order/order'], ['消息', 'message/message'], ['我的', 'mine/mine'], ['首页', 'index/index']]) {
    await tab(text!).tap()
    await front(phone).and(phone.locator(`[data-page="pages/${path}"]`)).waitFor()
    expect(phone.url()).toContain(`#/pages/${path}`)
  }

  const scroller = front(phone).locator('.page-scroller')
  const scrolled = () => scroller.evaluate(element => element.scrollTop)
  const card = front(phone).locator('.feed-card').nth(3)
  await card.scrollIntoViewIfNeeded()
  const before = await scrolled()
  expect(before).toBeGreaterThan(0)
  await card.tap()
  await front(phone).and(phone.locator('[data-page="pageA/carDetail/carDetail"]')).waitFor()
  await phone.goBack()
  await front(phone).and(phone.locator('[data-page="pages/index/index"]')).waitFor()
  expect(await scrolled()).toBe(before)

  // An address of its own: the page opens alone, and "back" leads home.
  await go(phone, 'pageA/sellDetail/sellDetail', { id: '2001' })
  await phone.reload()
  await front(phone).getByText('售卖详情').waitFor()
  await front(phone).getByLabel('返回').tap()
  await front(phone).and(phone.locator('[data-page="pages/index/index"]')).waitFor()
})

const server = await newServer()
afterAll(server.end)

test('a frame raises the badge; after a restart nothing is lost and the socket comes back', async () => {
  const [rider, owner] = [await newPhone({ baseURL: server.address }), await newPhone({ baseURL: server.address })]
  await signIn(rider, '13800000001')
  await signIn(owner, '13800000002')
  await rider.goto('/')
  await owner.goto('/')
  const badge = rider.locator('.tab-badge').first()
  const before = Number(await badge.textContent())
  expect(before).toBeGreaterThan(0)

  const greet = () => owner.evaluate(async () => {
    const post = async (path: string, form: Record<string, string>) =>
      (await fetch(`/KvtChatServer/api/${path}`, { method: 'POST', body: new URLSearchParams(form) })).json() as Promise<{ data: string }>
    const { data: chatRoomId } = await post('chatRoom/createChatRoom/sing', { UUID: 'mt1002', memberuuid: 'mt1001' })
    await post('chatRoomMessage/addSingMessasge', {
      UUID: 'mt1002', chatRoomId, chatRoomMessageSingFrom: 'mt1002', chatRoomMessageSingTo: 'mt1001',
      chatRoomMessageSingContent: JSON.stringify({ type: 1, content: '车还在' }),
    })
  })
  await greet()
  await expect.poll(() => badge.textContent()).toBe(String(before + 1))

  await server.stop()
  await server.startAgain()
  await new Promise(resolve => setTimeout(resolve, 3000)) // the app knocks every two seconds
  await greet()
  await expect.poll(() => badge.textContent()).toBe(String(before + 2))
})
