import { eq } from 'drizzle-orm'
import { afterEach, expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { newId, productOrders } from '../../../server/tables'
import { people } from '../../../server/seed/people'
import { productOrderIn } from '../../../server/seed/mall'
import { affirmConsignee, againPayProduct, deleteProductOrder, myProductOrderList, remindDeliverGoods } from '../../api/mall'
import { confirm, toast } from '../../platform/dialogs'
import { goBack, openPage } from '../../platform/pages'
import { pay } from '../../platform/payment'
import { productOrderState as at } from '../../shared/mall/productOrderState'

const openList = (type: string) => open('pageF/order/order', { type }, { as: people.rider })
const cards = () => [...front().querySelectorAll('article')]
const text = (element?: Element | null) => element?.textContent.replace(/\s+/g, ' ').trim() ?? ''
const stateOf = (card: Element) => text(card.querySelector('header b'))
const cardIn = (state: string) => cards().find(card => stateOf(card) === state)!
const press = (state: string, caption: string) =>
  tap([...cardIn(state).querySelectorAll('button')].find(button => text(button) === caption) ?? `no ${caption}`)
const told = () => toast.asked.map(([words]) => words)
const later = async (ms: number) => {
  await vi.advanceTimersByTimeAsync(ms)
  await calm()
}

afterEach(() => vi.useRealTimers())

test('each tab asks for its own orders, and a card offers what its state allows', async () => {
  await openList('3')
  for (const tab of ['全部', '退款/售后']) await tap(screen().getByRole('tab', { name: tab }))
  expect(sentTo(myProductOrderList).map(({ lbPayStatus, pageNum }) => [lbPayStatus, pageNum])).toEqual([['3', '0'], ['', '0'], ['4', '0']])

  await openList('')
  await toEnd()
  expect(new Set(cards().map(card => [stateOf(card), ...[...card.querySelectorAll('button')].map(text)].join()))).toEqual(new Set([
    '待支付,取消订单,去支付', '等待发货,申请退款,提醒发货', '等待收货,查看物流,确认收货', '已完成,退货/售后,评价商品,删除订单',
    '申请退货中,评价商品,申请中', '退款成功,删除订单', '退款失败,评价商品,再次申请',
  ]))
  expect(text(cardIn('等待发货'))).toMatch(/暮野 四季骑行服.*规格：松林绿\/M¥ 1798数量：2\d{4}\/\d\d\/\d\d/)

  const { result } = await myProductOrderList({ userId: people.rider, lbPayStatus: '', pageNum: 0, pageSize: 1 })
  fails(myProductOrderList, { body: { code: 200, message: '', result: { total: 1, list: [{ ...result.list[0]!, lbStatus: 8 }] } } })
  await openList('0')
  expect([stateOf(cards()[0]!), cards()[0]!.querySelectorAll('button').length]).toEqual(['退款失败', 0])
})

test('buttons and cards lead to their pages', async () => {
  await openList('0')
  await toEnd()
  openPage.answers(...Array<undefined>(8).fill(undefined))
  confirm.answers(false, true)
  await press('申请退货中', '申请中')
  await tap(cardIn('申请退货中'))
  await tap(cardIn('等待发货'))
  await press('等待收货', '查看物流')
  await press('等待发货', '申请退款')
  await press('已完成', '退货/售后')
  await press('已完成', '退货/售后')
  await press('退款失败', '再次申请')
  await press('已完成', '评价商品')
  const id = (state: keyof typeof at) => ({ id: productOrderIn(at[state]) })
  expect(openPage.asked).toEqual([
    ['pageF/refundDetail/refundDetail', id('refundAsked')], ['pageF/paySuccess/paySuccess', id('paid')],
    ['pageF/logisticsInfo/logisticsInfo', { id: '700000000007511', shopId: productOrderIn(at.sent) }], ['pageF/applyRefund/applyRefund', id('paid')],
    ['pageF/applyRefund/applyRefund', id('received')], ['pageF/applyRefund/applyRefund', id('refused')], ['pageF/pushComment/pushComment', id('received')],
  ])

  db.update(productOrders).set({ lbIfEvaluate: 2 }).where(eq(productOrders.id, productOrderIn(at.received))).run()
  await openList('0')
  await press('已完成', '评价商品')
  expect(told()).toEqual(['您已评价'])
})

test('what leaves the list takes no order of the next page with it; a received one is back later', async () => {
  const one = db.select().from(productOrders).where(eq(productOrders.id, productOrderIn(at.received))).get()!
  for (let n = 0; n < 14; n++) db.insert(productOrders).values({ ...one, id: newId(), lbOrderNo: `no ${n}`, createTime: `2020-01-01 08:00:${10 + n}` }).run()
  await openList('0')
  await press('等待收货', '确认收货')
  await press('待支付', '取消订单')
  expect([sentTo(affirmConsignee), sentTo(deleteProductOrder)]).toEqual([at.sent, at.unpaid].map(state => [{ productOrderId: productOrderIn(state) }]))
  for (let i = 0; i < 3; i++) await toEnd()
  expect([cards().length, new Set(cards().map(text)).size, told()]).toEqual([23, 23, ['收货成功', '取消成功']])

  void openPage('pageF/paySuccess/paySuccess', { id: one.id })
  await calm()
  await goBack()
  await calm()
  expect(cards()).toHaveLength(24)

  fails(remindDeliverGoods, refusal('订单状态已变更，请查看最新状态', 506))
  const reads = sentTo(myProductOrderList).length
  await press('等待发货', '提醒发货')
  expect([told().at(-1), cards().length]).toEqual(['订单状态已变更，请查看最新状态', 24])
  expect(sentTo(myProductOrderList).length, 'the order has gone on meanwhile').toBeGreaterThan(reads)
})

test.each([
  ['paid', 'pageF/paySuccess/paySuccess'], ['channelNotReady', 'pageF/order/order'], ['failed', 'pageF/order/order'],
] as const)('a payment from the list that ends as "%s" leaves the user on %s', async (outcome, page) => {
  await openList('1')
  await press('待支付', '去支付')
  pay.answers(outcome)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const button = screen().getByText('支付269元')
  for (const _ of ['double', 'tap']) button.click()
  await calm()
  const isOpen = () => front().querySelector('[aria-label="付款方式"]')?.closest<HTMLElement>('.van-popup')?.style.display !== 'none'
  expect([sentTo(againPayProduct), isOpen(), told()]).toEqual([
    [{ userId: people.rider, type: '3', productOrderId: productOrderIn(at.unpaid) }], outcome === 'failed', outcome === 'paid' ? ['支付成功'] : [],
  ])
  await later(1500)
  expect([shownPage(), sentTo(myProductOrderList).length]).toEqual([page, outcome === 'paid' ? 1 : 2])
})

test('the page of an order that is gone says so, with another try: it may be a passing fault', async () => {
  await open('pageF/paySuccess/paySuccess', { id: '77' }, { as: people.rider })
  expect(text(front())).toMatch(/该订单不存在 ?重试$/)
})

const openOrder = (state: number, type?: string) =>
  open('pageF/paySuccess/paySuccess', { id: productOrderIn(state), ...type && { type } }, { as: people.rider })
const buttons = () => [...front().querySelectorAll('.bottom-bar button')].map(text)

test.each([
  [at.unpaid, /^订单详情剩余 ?2\d:\d\d ?后删除订单等待付款/, ['取消订单', '立即支付']],
  [at.paid, /^支付成功支付1798元等待发货.*￥ 899x2.*购买数量2.*￥1798.*包邮.*备注无/, ['申请退款', '提醒发货']],
  [at.sent, /^订单详情已发货/, ['查看物流', '确认收货']],
  [at.received, /^订单详情已完成/, []],
  [at.refundAsked, /^订单详情申请退货中.*快递费8元/, []],
  [at.refunded, /^订单详情退款成功/, []],
  [at.returnRefused, /^订单详情退款失败/, []],
])('the page of an order in the state %i', async (state, says, offers) => {
  await openOrder(state)
  expect([text(front()), buttons()]).toEqual([expect.stringMatching(says), offers])
})

test('an order that has just been paid is only shown', async () => {
  await openOrder(at.paid, '0')
  expect([text(front()), buttons()]).toEqual([expect.stringMatching(/^支付成功1798等待发货/), []])
})

test('an order is paid, sent for and received on its own page', async () => {
  await openOrder(at.unpaid)
  await tap('立即支付')
  await tap(screen().getByRole('radio', { name: '支付宝付款' }))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('支付269元')
  await tap('支付成功')
  await later(1500)
  expect([sentTo(againPayProduct)[0]!.type, told(), buttons()]).toEqual(['2', ['支付成功'], ['申请退款', '提醒发货']])
  await tap('提醒发货')
  expect(told().at(-1)).toBe('提醒发货成功')
  vi.useRealTimers()

  await openList('0')
  await tap(cardIn('等待收货'))
  await tap('确认收货')
  expect([told().at(-1), shownPage()]).toEqual(['收货成功', 'pageF/order/order'])
})
