import { beforeEach, expect, test } from 'vitest'
import { app } from './app'
import { alipayProfile, onPaid, paymentOrder, provider, vouched } from './provider'
import { refuse } from './refusal'

const post = async (path: string, fields: Record<string, string>) => {
  const response = await app.request(`/provider/${path}`, { method: 'POST', body: new URLSearchParams(fields) })
  return { cookie: response.headers.get('set-cookie')?.split(';')[0] ?? '', body: await response.json() }
}
const pay = async (order: string) => (await post('pay', { order })).body.message

let paid: [string, number][] = []
beforeEach(() => { paid = [] })
onPaid('test', (orderNo, amount) => {
  if (orderNo === 'cancelled') refuse('订单已取消')
  paid.push([orderNo, amount])
})

test('a payment counts once, with the amount that the back end asked for', async () => {
  const order = paymentOrder({ kind: 'test', orderNo: '7', amount: 388.5, subject: '租金&amount=1' })
  expect(await pay(order.replace('388.50', '0.01'))).toBe('支付订单无效')
  expect(await pay(order)).toBe('支付成功')
  expect(await pay(order)).toBe('该订单已支付')
  expect(paid).toEqual([['7', 388.5]])
  expect((await app.request('/provider/pay', { method: 'POST', body: `order=${'x'.repeat(3e6)}` })).status).toBe(413)
})

test('a payment that its seller refuses is not taken', async () => {
  const order = paymentOrder({ kind: 'test', orderNo: 'cancelled', amount: 1, subject: '租金' })
  expect(await pay(order)).toBe('订单已取消')
  expect(await pay(order)).toBe('订单已取消')
})

test('an open id is vouched for only in the browser that signed in with it', async () => {
  const { cookie, body: { result: { openId } } } = await post('wechat', { nickName: '新来的骑士' })
  const other = await post('wechat', { nickName: '别人' })
  provider.get('/vouched/:id', context => context.text(vouched(context, context.req.param('id'))?.nickName ?? 'nobody'))
  const ask = async (id: string, cookie: string) => (await provider.request(`/vouched/${id}`, { headers: { cookie } })).text()

  expect(await ask(openId, cookie)).toBe('新来的骑士')
  expect(await ask(openId, '')).toBe('nobody')
  expect(await ask(openId, other.cookie)).toBe('nobody')
  expect(await ask(openId, `provider=openId=${openId}&until=9999999999999&sign=x`)).toBe('nobody')
})

test.each([['type=2&userId=1', true], ['', false]])('Alipay opens the app again as the page that asked expects it (%s)', async (query, asList) => {
  const { body } = await post('alipay', { nickName: '小蓝', address: `https://host/selectAliUserLogin?${query}` })
  const given = JSON.parse(decodeURIComponent(body.result.split('?')[1]))
  expect(Array.isArray(given.code)).toBe(asList)
  expect(alipayProfile(asList ? given.code1 : given.accessToken)).toMatchObject({ nickName: '小蓝', openId: [given.code].flat()[0] })
})
