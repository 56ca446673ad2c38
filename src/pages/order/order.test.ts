import { expect, test, vi } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { calm, chatOpens, fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd } from '../../../tests/support/app'
import { orderIn } from '../../../server/seed/orders'
import { people } from '../../../server/seed/people'
import {
  againPay, cancelOrderVerify, consentOrder, makeUpMoney, refuseOrder, rentVehicleCance, repulseChangePrice, selectPeopleOrderInfo,
  selectTenantOrderInfo, sellCar, twoCarBuy, warnMessage, type RentalOrder,
} from '../../api/order'
import { ownerOrderBuyCarList, rentCancelOrder, rentOrderBuyCarList, rentPaymentOrder } from '../../api/usedCar'
import { choose, confirm, toast } from '../../platform/dialogs'
import { openPage, switchTab } from '../../platform/pages'
import { pay } from '../../platform/payment'
import { orderStatus as at } from '../../shared/orders/orderStatus'
import { choosePayment } from '../../shared/orders/payFor'

const openOrders = async (as: string, ...tabs: string[]) => {
  await open('pages/order/order', {}, { as })
  for (const tab of tabs) await tap(screen().getByRole('tab', { name: tab }))
}

const cards = () => [...front().querySelectorAll<HTMLElement>('.order-card')]
const text = (element?: Element | null) => element?.textContent.replace(/\s+/g, ' ').trim()
const states = () => cards().map(card => text(card.querySelector('.state')))
/** A button of the card that stands in this state. */
function button(state: string, caption: string) {
  const card = cards().find(card => text(card.querySelector('.state')) === state)
  const found = [...card?.querySelectorAll('button') ?? []].find(other => text(other) === caption)
  if (!found) throw new Error(`no "${caption}" on "${state}": ${text(card)}`)
  return found
}
const press = (state: string, caption: string) => tap(button(state, caption))

test.each([
  ['租车', selectTenantOrderInfo, 'lb_status', [0, 1, 8, 2, 3, 4, 5, 6]],
  ['出租', selectPeopleOrderInfo, 'lb_status', [0, 8, 1, 2, 3, 4, 5]],
  ['购车', rentOrderBuyCarList, 'lbRenterType', [0, 1, 2, 3]],
  ['出售', ownerOrderBuyCarList, 'lbRenterType', [0, 1, 2]],
] as const)('the tabs of "%s" ask for their own orders', async (role, list, key, codes) => {
  await openOrders(people.owner, role)
  const tabs = [...front().querySelectorAll<HTMLElement>('.van-tab')]
  for (const tab of tabs.slice(1)) await tap(tab)
  const firstPages = sentTo(list).filter(({ pageNum }) => pageNum === '0').map(sent => Number(sent[key]))
  expect([...new Set(firstPages)]).toEqual(codes)
})

/** The tenant's card of an order with these values, whatever the market holds. */
async function cardWith(order: Partial<RentalOrder>, role = '租车') {
  await openOrders(people.rider)
  const { result } = await selectTenantOrderInfo({ lb_tenant_id: people.rider, lb_status: 0, pageNum: 0, pageSize: 1 })
  const body = { code: 200, message: '', result: { total: 1, pages: 1, list: [{ ...result.list[0]!, ...order }] } }
  fails(selectTenantOrderInfo, { body })
  fails(selectPeopleOrderInfo, { body })
  await openOrders(people.rider, role)
  return text(cards()[0])
}

const paid = { lb_practical_money: 500, lb_change_price_before: 600, lb_tenant_refund: null }
const deposit = { lb_status: 16, lb_deposit: 300 }

test.each<[Partial<RentalOrder>, string, RegExp]>([
  [{ ...paid, lb_status: 1, lb_renter_type: 2 }, '租车', /需付款：￥500$/],
  [{ ...paid, lb_status: 3 }, '租车', /需付款：￥600改价后需付：￥500/],
  [{ ...paid, lb_status: 3 }, '出租', /需付款：￥500$/],
  [{ ...paid, lb_status: 4 }, '租车', /需付款：￥500/],
  [{ ...paid, lb_status: 13 }, '租车', /押金：￥\d+$/],
  [{ ...paid, lb_status: 13, lb_tenant_refund: 500 }, '租车', /已付款：￥500$/],
  [{ lb_status: 20, lb_repair_type: null }, '租车', /￥\d+立即支付$/],
  [{ lb_status: 20, lb_repair_type: 2, lb_if_overtime_outrange_money: 90, lb_repair_pay_money: 40 }, '出租', /超里程扣费：90元还需支付40元超里程费用算了还车确认还车$/],
  [{ ...deposit, lb_illegal_deposit_type: 2, lb_illegal_deposit_if: 1 }, '租车', /押金已退：300元违章押金退还：1500元/],
  [{ ...deposit, lb_illegal_deposit_type: 1, lb_illegal_deposit_if: 2 }, '租车', /违章押金待退：1500元/],
  [{ ...deposit, lb_illegal_deposit_type: 2, deposit_to: '7' }, '租车', /押金已退：300元违章押金：1500元已转入新订单/],
  [{ ...deposit, lb_illegal_deposit_type: 1, lb_illegal_deposit_if: 1, lb_vehicle_status: 3 }, '租车', /押金已退：300元购买此车申请退违押$/],
  [{ lb_status: 11, lb_if_comment: 1, lb_vehicle_status: 2 }, '租车', /评价订单查看详情购买此车$/],
  [{ lb_status: 22, lb_if_deposit_refund: 2 }, '出租', /￥\d+$/],
  [{ lb_status: 99 }, '租车', /￥\d+$/],
])('a card with %o says so to "%s"', async (order, role, end) => {
  expect(await cardWith(order, role)).toMatch(end)
})

test('a step is on its card at once, and the list keeps its place', async () => {
  await openOrders(people.owner, '出租')
  await toEnd()
  await toEnd()
  const before = states()
  expect(before).toHaveLength(15)
  await press('待同意', '接受订单')
  expect([sentTo(consentOrder), toast.asked]).toEqual([[{ orderId: orderIn(at.paid) }], [['同意成功', { icon: 'success', duration: undefined }]]])
  const place = before.indexOf('待同意')
  expect(states()).toEqual(before.with(place, '待取车'))

  await press('改时间申请', '同意更改')
  expect(states()).toEqual(before.with(place, '待取车').with(before.indexOf('改时间申请'), '已同意改时间申请'))
})

test('whoever acts on an order that has moved on reads so, then sees how it stands', async () => {
  await openOrders(people.owner, '出租', '待同意')
  const reads = () => sentTo(selectPeopleOrderInfo).length
  const before = reads()
  fails(refuseOrder, refusal('订单状态已变更', 506))
  confirm.answers(false, true)
  await press('待同意', '拒绝此单')
  expect(reads()).toBe(before)
  await press('待同意', '拒绝此单')
  expect(confirm.asked[1]).toEqual([{ title: '温馨提示', text: '订单状态已变更', confirmText: '我知道了', cancel: false }])
  expect([reads(), toast.asked]).toEqual([before + 1, []])
})

test.each([
  ['wxpay', 'paid', '3', ['支付成功'], []],
  ['wxpay', 'channelNotReady', '3', [], []],
  ['alipay', 'failed', '2', [], [['pageB/order/orderInfo', { orderId: orderIn(at.priceAsked), userType: '0' }]]],
] as const)('an order is paid later by %s: %s', async (provider, outcome, type, told, opened) => {
  await openOrders(people.rider, '待支付')
  const reads = sentTo(selectTenantOrderInfo).length
  openPage.answers(undefined)
  choosePayment.answers(provider)
  pay.answers(outcome)
  await press('待车主改价', '付款')
  expect(sentTo(againPay)).toMatchObject([{ userId: people.rider, type, orderId: orderIn(at.priceAsked) }])
  expect(toast.asked.map(([text]) => text)).toEqual(told)
  expect(openPage.asked).toEqual(opened)
  expect(sentTo(selectTenantOrderInfo).length).toBe(reads + 1)
})

test('a make-up is paid the way the order was, once however often one taps', async () => {
  await openOrders(people.rider, '进行中')
  await toEnd()
  pay.answers('paid')
  for (const _ of ['double', 'tap']) button('还车失败', '立即支付').click()
  await calm()
  expect(sentTo(makeUpMoney)).toHaveLength(1)
  expect(states()).toContain('补交完成')
})

test('a free cancellation asks once more; one that costs something leads to its page', async () => {
  await openOrders(people.rider, '待取车')
  confirm.answers(false, true)
  for (let i = 0; i < 2; i++) await press('待取车', '取消订单')
  expect([confirm.asked.length, sentTo(rentVehicleCance)]).toEqual([2, [{ orderId: orderIn(at.accepted) }]])
  expect(states()[0]).toBe('已取消')

  fails(cancelOrderVerify, { body: { code: 200, message: '', result: { ifGather: 2, money: 68 } } })
  openPage.answers(undefined)
  await press('车主同意改时间申请', '取消订单')
  expect(openPage.asked).toMatchObject([['pageB/order/cancelOrder', { money: '68', name: '老陈的车库' }]])
})

test.each([['no amount', refusal('', 200)], ['a refusal', refusal('系统繁忙')]])('the owner decides on a cancellation for which there is %s', async (_, answer) => {
  await openOrders(people.owner, '出租', '待取车')
  fails(cancelOrderVerify, answer)
  fails(rentVehicleCance, refusal('', 200))
  choose.answers(true)
  await press('取消订单申请', '同意退单')
  expect([choose.asked[0]![0].text, sentTo(rentVehicleCance)]).toEqual(['退单后是否收取违约金？', [{ orderId: orderIn(at.cancellationAsked), type: '1' }]])
})

test('a tenant is reminded once in three seconds, however often the owner taps', async () => {
  await openOrders(people.owner, '出租', '进行中')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  for (const [passed, sent] of [[0, 1], [2999, 1], [1, 2]] as const) {
    vi.advanceTimersByTime(passed)
    await press('进行中', '提醒还车')
    expect(sentTo(warnMessage)).toHaveLength(sent)
  }
})

test('the owner takes or waives a penalty, or leaves the order as it is', async () => {
  await openOrders(people.owner, '出租', '待取车')
  fails(rentVehicleCance, refusal('', 200))
  choose.answers(undefined, true, false)
  for (let i = 0; i < 3; i++) await press('取消订单申请', '同意退单')
  const { result } = await cancelOrderVerify({ orderId: orderIn(at.cancellationAsked) })
  expect(choose.asked[0]![0].text).toBe(`退单后是否收取${result.money}元违约金？`)
  expect(sentTo(rentVehicleCance)).toEqual([{ orderId: orderIn(at.cancellationAsked), type: '1' }, { orderId: orderIn(at.cancellationAsked) }])
})

test.each([
  ['owner', '出租', '待取车', '取消订单申请', '同意退单', choose],
  ['rider', '租车', '进行中', '还车失败', '立即支付', pay],
] as const)('the %s who has gone elsewhere before the answer came is asked nothing there, and can tap again', async (who, role, tab, state, caption, asks) => {
  await open('pages/mine/mine', {}, { as: people[who] }) // loaded now, it comes before the answer
  await openOrders(people[who], role, tab)
  await toEnd()
  button(state, caption).click()
  switchTab('pages/mine/mine')
  await calm()
  expect([shownPage(), asks.asked]).toEqual(['pages/mine/mine', []])

  switchTab('pages/order/order')
  await calm()
  asks.answers(undefined)
  await press(state, caption)
  expect(asks.asked).toHaveLength(1)
})

test.each([
  [{ lb_vehicle_sale: 0, lb_if_rentable_vendibility: 2, lb_discount: 10 }, /将按“1折”收取/, 1],
  [{ lb_vehicle_sale: 0, lb_if_rentable_vendibility: 1 }, /买家支付购车款后/, 0],
])('the owner sells a motorcycle that was offered to its tenant: %o', async (order, text, sales) => {
  fails(sellCar, refusal('', 200))
  fails(twoCarBuy, { body: { code: 200, message: '', result: { lbDiscountId: 2, buyCarReturnMoney: 302.4 } } })
  await cardWith({ lb_status: 16, lb_vehicle_status: 3, ...order }, '出租')
  confirm.answers(true)
  await press('违章押金未清退', '把车卖给他')
  expect([confirm.asked[0]![0].text, sentTo(sellCar).length]).toEqual([expect.stringMatching(text), sales])
})

test('what the other party does shows at once', async () => {
  await openOrders(people.rider, '待支付')
  await chatOpens()
  expect(states()).toContain('车主拒绝改价')
  const owner = await phone(people.owner)
  await owner(repulseChangePrice, { orderId: orderIn(at.priceAsked) })
  await calm()
  expect(states()).not.toContain('待车主改价')
})

test('a purchase that is not paid says that the payment failed; a cancelled one where the money goes', async () => {
  await openOrders(people.rider, '购车')
  pay.answers(undefined)
  fails(rentPaymentOrder, { body: { code: 200, message: '操作成功', result: { orderInfo: 'text' } } })
  await press('待支付', '立即支付')
  expect(toast.asked).toEqual([['支付失败']])

  fails(rentCancelOrder, refusal('', 200))
  confirm.answers(false, true, true, true)
  for (let i = 0; i < 2; i++) await press('待车主同意取车', '取消订单')
  expect(sentTo(rentCancelOrder)).toHaveLength(1)
  expect(confirm.asked.at(-1)![0].text).toContain('您的钱款将退还到原支付账户')
  await press('待取车', '确认取车')
  expect(toast.asked.at(-1)![0]).toBe('取车成功')
})

test('coming back shows how the orders stand, in the same tab', async () => {
  await openOrders(people.rider, '待支付')
  const reads = sentTo(selectTenantOrderInfo).length
  switchTab('pages/mine/mine')
  await calm()
  switchTab('pages/order/order')
  await calm()
  expect(sentTo(selectTenantOrderInfo).slice(reads)).toMatchObject([{ lb_status: '1', pageNum: '0' }])
})
