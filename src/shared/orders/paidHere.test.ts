import { eq } from 'drizzle-orm'
import { afterEach, expect, test, vi } from 'vitest'
import { calm, fails, front, inPage, open, refusal, reload, screen, tap, toEnd } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { productOrderIn } from '../../../server/seed/mall'
import { orderIn } from '../../../server/seed/orders'
import { purchaseIn } from '../../../server/seed/purchases'
import { orders, productOrders, purchases } from '../../../server/tables'
import { queryProductOrderDetails } from '../../api/mall'
import { getOrderInfo, selectTenantOrderInfo } from '../../api/order'
import { toast } from '../../platform/dialogs'
import { relaunch } from '../../platform/pages'
import { pay } from '../../platform/payment'
import { store } from '../../platform/storage'
import type { PagePath } from '../../pageTable'
import { signOut } from '../people/signIn'
import { paidOf, rememberPaid, type PaidHere } from './paidHere'
import { choosePayment } from './payFor'

type Place = [PagePath, Record<string, string>]

const list: Place = ['pages/order/order', {}]
const product: Place = ['pageF/paySuccess/paySuccess', { id: productOrderIn(9) }]
const purchase: Place = ['pageE/success/success', { orderId: purchaseIn(1), ifCarOwner: '0' }]
const rental = (orderId: string): Place => ['pageB/order/orderInfo', { orderId, userType: '0' }]
const relet: Place = ['pageB/order/continue', { orderID: orderIn(9), people: '0', carid: '2003' }]

const setRental = (status: number, lbStatus: number) => db.update(orders).set({ lbStatus }).where(eq(orders.id, orderIn(status))).run()
const buttons = () => [...front().querySelectorAll('.card-buttons button, .bottom-bar button')].map(button => button.textContent.trim())

/** `minutes` later; by then the back end has been asked again. */
async function wait(minutes = 0.05) {
  await vi.advanceTimersByTimeAsync(minutes * 60_000)
  await calm()
}
/** Before the payment: with it the phone begins to ask. */
const holdClock = () => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: Date.now() })

afterEach(() => vi.useRealTimers())

test.each<[string, Place, string[], Place, () => unknown, string]>([
  ['the price of a rental', list, ['待支付', '付款'], rental(orderIn(2)), () => setRental(2, 14), '待车主同意'],
  ['a used motorcycle', purchase, ['立即支付'], purchase,
    () => db.update(purchases).set({ lbStatus: 2 }).where(eq(purchases.id, purchaseIn(1))).run(), '购买成功'],
  ['something of the mall', product, ['立即支付', '支付269元'], product,
    () => db.update(productOrders).set({ lbOrderDetailsType: 10 }).where(eq(productOrders.id, productOrderIn(9))).run(), '等待发货'],
])('who has paid %s is asked for nothing until the back end has heard of it, also after a reload', async (_, [path, query], taps, place, hear, state) => {
  await open(path, query, { as: people.rider })
  choosePayment.answers('wxpay')
  pay.answers('paid')
  holdClock()
  for (const text of taps) await tap(text === '待支付' ? screen().getByRole('tab', { name: text }) : text)
  expect(pay.asked).toHaveLength(1)

  await relaunch(...place)
  await reload()
  expect([front().textContent, buttons().filter(text => text !== '联系车主')]).toEqual([expect.stringContaining('支付确认中'), []])
  hear()
  await wait()
  expect(front().textContent).toContain(state)
  expect(front().textContent).not.toContain('支付确认中')
})

test.each([['failed', 0], ['channelNotReady', 1], ['paid', 5]] as const)('a payment that ended as "%s", and of which the back end never hears, is offered again after %i minutes', async (outcome, minutes) => {
  await open(...purchase, { as: people.rider })
  holdClock()
  pay.answers(outcome)
  await tap('立即支付')
  await relaunch(...purchase)
  await calm()
  if (minutes) {
    await wait(minutes - 0.1)
    expect(buttons()).toEqual(['联系车主'])
    await wait(0.15)
  }
  expect(buttons()).toEqual(['删除订单', '立即支付'])
})

test('a list that can\'t be read again knows what was paid, too', async () => {
  await open(...list, { as: people.rider })
  await tap(screen().getByRole('tab', { name: '待支付' }))
  fails(selectTenantOrderInfo, 'offline')
  choosePayment.answers('wxpay')
  pay.answers('paid')
  holdClock()
  await tap('付款')
  expect(front().textContent).toContain('支付确认中')
  setRental(2, 14)
  await wait()
  expect(front().textContent).toContain('支付确认中')
  fails(selectTenantOrderInfo)
  await wait()
  expect(front().textContent).not.toContain('支付确认中')
})

test('a list that waits for a payment still goes on', async () => {
  await open(...list, { as: people.rider })
  choosePayment.answers('wxpay')
  pay.answers('paid')
  holdClock()
  await tap(screen().getByRole('tab', { name: '待支付' }))
  await tap('付款')
  await relaunch(...list)
  await calm()
  expect(front().textContent).toContain('支付确认中')
  const rows = () => front().querySelectorAll('article').length
  const before = rows()
  void toEnd()
  await wait()
  expect(rows()).toBeGreaterThan(before)
})

test.each<[string, Parameters<typeof fails>[1], string]>([
  ['is down', 'offline', '加载失败'], ['refuses', refusal('系统繁忙'), '系统繁忙重试'],
])('the page of what is paid stays while the back end %s, says so in its place, and goes on waiting', async (_, fault, says) => {
  await open(...product, { as: people.rider })
  pay.answers('paid')
  holdClock()
  for (const text of ['立即支付', '支付269元']) await tap(text)
  fails(queryProductOrderDetails, fault)
  await relaunch(...product)
  await wait()
  toast.asked.length = 0
  for (let tries = 0; tries < 3; tries++) await wait()
  expect([front().textContent, toast.asked]).toEqual([expect.stringContaining(says), []])
  fails(queryProductOrderDetails)
  db.update(productOrders).set({ lbOrderDetailsType: 10 }).where(eq(productOrders.id, productOrderIn(9))).run()
  await wait()
  expect(front().textContent).toContain('等待发货')
})

test('what is paid in another tab is asked for in none', async () => {
  await open(...rental(orderIn(1)), { as: people.rider })
  const elsewhere = async (paid: PaidHere[]) => {
    store('paidHere', paid)
    dispatchEvent(new StorageEvent('storage', { key: 'paidHere' }))
    await calm()
    return front().textContent
  }
  expect(await elsewhere([{ kind: 'rental', id: orderIn(1), userId: people.rider, until: Date.now() + 60_000 }])).toContain('支付确认中')
  setRental(1, 14)
  expect(await elsewhere([])).toContain('待车主同意')
})

test('a clock that is put back prolongs no wait', async () => {
  await open(...purchase, { as: people.rider })
  holdClock()
  pay.answers('paid')
  await tap('立即支付')
  vi.setSystemTime(Date.now() - 60 * 60_000)
  await relaunch(...purchase)
  await calm()
  expect(buttons()).toEqual(['联系车主'])
  await wait(5.1)
  expect(buttons()).toEqual(['删除订单', '立即支付'])
})

test('a relet is not paid again until the back end has heard of it, and keeps nobody from returning the motorcycle', async () => {
  setRental(9, 6)
  await open(...list, { as: people.rider })
  await tap(screen().getByRole('tab', { name: '进行中' }))
  const offered = buttons()
  await relaunch(...relet)
  await calm()
  pay.answers('paid', 'paid')
  holdClock()
  fails(getOrderInfo, 'offline')
  await tap('确认申请')
  await relaunch(...relet)
  await calm()
  await tap('确认申请')
  expect([pay.asked.length, toast.asked.at(-1)]).toEqual([1, ['支付确认中，请勿重复付款']])
  await relaunch(...list)
  await calm()
  await tap(screen().getByRole('tab', { name: '进行中' }))
  expect(buttons()).toEqual(offered)

  fails(getOrderInfo)
  for (const status of [5, 6]) { // the owner answers
    setRental(9, status)
    await wait()
  }
  await relaunch(...relet)
  await calm()
  await tap('确认申请')
  expect(pay.asked).toHaveLength(2)
})

test('a used motorcycle that has just been paid for is not sold to its buyer a second time, unless the seller has refused', async () => {
  const offer: Place = ['pageE/confirmOrder/confirmOrder', { buy: '0', vehicleid: '2109' }]
  await open(...list, { as: people.rider })
  choosePayment.answers('alipay', 'alipay')
  pay.answers('paid', 'paid')
  holdClock()
  const buy = async () => {
    await relaunch(...offer)
    await calm()
    await tap('同意合同')
    await tap('提交订单')
  }
  await buy()
  await buy()
  expect([pay.asked.length, toast.asked.at(-1)]).toEqual([1, ['支付确认中，请勿重复付款']])
  await reload()
  expect(front().textContent).toContain('支付确认中')
  db.update(purchases).set({ lbStatus: 5 }).where(eq(purchases.lbVehicleId, '2109')).run()
  await wait()
  await buy()
  expect(pay.asked).toHaveLength(2)
})

test.each([['the list', list, ['购车', '立即支付']], ['its own page', purchase, ['立即支付']]] as const)('nor by the order that a payment that failed has left, on %s', async (_, place, taps) => {
  await open(...place, { as: people.rider })
  rememberPaid({ kind: 'purchase', id: 'second try' }, 5)
  for (const text of taps) await tap(text)
  expect([pay.asked, toast.asked]).toEqual([[], [['支付确认中，请勿重复付款']]])
})

test('a rental is not cancelled while the money for its new period is on its way', async () => {
  await open(...list, { as: people.rider })
  for (const status of [8, 23, 24, 25]) rememberPaid({ kind: 'period', id: orderIn(status) }, 5)
  await tap(screen().getByRole('tab', { name: '待取车' }))
  await tap('取消订单')
  expect(toast.asked).toEqual([['支付确认中，请勿重复付款']])
})

test('it belongs to whoever has paid, who may sign in again', async () => {
  await inPage(() => {}, { as: people.rider })
  rememberPaid({ kind: 'product', id: '1' }, 5)
  signOut()
  store('userId', people.owner)
  expect(paidOf('product')).toEqual([])
  store('userId', people.rider)
  expect(paidOf('product')).toEqual(['1'])
})
