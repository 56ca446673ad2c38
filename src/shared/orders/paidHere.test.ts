import { eq } from 'drizzle-orm'
import { afterEach, expect, test, vi } from 'vitest'
import { calm, fails, front, inPage, open, reload, screen, tap, toEnd } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { productOrderIn } from '../../../server/seed/mall'
import { orderIn } from '../../../server/seed/orders'
import { purchaseIn } from '../../../server/seed/purchases'
import { orders, productOrders, purchases } from '../../../server/tables'
import { getOrderInfo, selectTenantOrderInfo } from '../../api/order'
import { toast } from '../../platform/dialogs'
import { relaunch } from '../../platform/pages'
import { pay } from '../../platform/payment'
import { store } from '../../platform/storage'
import type { PagePath } from '../../pageTable'
import { signOut } from '../people/signIn'
import { paidOf, rememberPaid } from './paidHere'
import { choosePayment } from './payFor'

type Place = [PagePath, Record<string, string>]

const list: Place = ['pages/order/order', {}]
const product: Place = ['pageF/paySuccess/paySuccess', { id: productOrderIn(9) }]
const purchase: Place = ['pageE/success/success', { orderId: purchaseIn(1), ifCarOwner: '0' }]
const rental = (orderId: string): Place => ['pageB/order/orderInfo', { orderId, userType: '0' }]
const relet: Place = ['pageB/order/continue', { orderID: orderIn(9), people: '0', carid: '2003' }]

const setRental = (status: number, lbStatus: number) => db.update(orders).set({ lbStatus }).where(eq(orders.id, orderIn(status))).run()
const buttons = () => [...front().querySelectorAll('.card-buttons button, .bottom-bar button')].map(button => button.textContent.trim())

/** `minutes` later; the pages read again by themselves. */
async function wait(minutes = 0.05) {
  vi.advanceTimersByTime(minutes * 60_000)
  await calm()
}
const holdClock = () => vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'], now: Date.now() })

afterEach(() => vi.useRealTimers())

test.each<[string, Place, string[], Place, () => unknown, string]>([
  ['the price of a rental', list, ['待支付', '付款'], rental(orderIn(2)), () => setRental(2, 14), '待车主同意'],
  ['a relet', relet, ['确认申请'], rental(orderIn(9)), () => setRental(9, 5), '待车主同意续租'],
  ['a used motorcycle', purchase, ['立即支付'], purchase,
    () => db.update(purchases).set({ lbStatus: 2 }).where(eq(purchases.id, purchaseIn(1))).run(), '购买成功'],
  ['something of the mall', product, ['立即支付', '支付269元'], product,
    () => db.update(productOrders).set({ lbOrderDetailsType: 10 }).where(eq(productOrders.id, productOrderIn(9))).run(), '等待发货'],
])('who has paid %s is asked for nothing until the back end has heard of it, also after a reload', async (_, [path, query], taps, place, hear, state) => {
  await open(path, query, { as: people.rider })
  choosePayment.answers('wxpay')
  pay.answers('paid')
  for (const text of taps) await tap(text === '待支付' ? screen().getByRole('tab', { name: text }) : text)
  expect(pay.asked).toHaveLength(1)

  holdClock()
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
  await tap('付款')
  expect(front().textContent).toContain('支付确认中')
})

test('a list that waits for a payment still goes on', async () => {
  await open(...list, { as: people.rider })
  choosePayment.answers('wxpay')
  pay.answers('paid')
  await tap(screen().getByRole('tab', { name: '待支付' }))
  await tap('付款')
  holdClock()
  await relaunch(...list)
  await calm()
  expect(front().textContent).toContain('支付确认中')
  const rows = () => front().querySelectorAll('article').length
  const before = rows()
  void toEnd()
  vi.advanceTimersByTime(3000)
  await calm()
  expect(rows()).toBeGreaterThan(before)
})

test.each<[string, Parameters<typeof fails>[1]]>([
  ['is down', 'offline'], ['no longer has the order', { body: { code: 500, message: '订单不存在', result: null } }],
])('a page that waits for a back end which %s says so once, and goes on waiting', async (_, fault) => {
  await open(...relet, { as: people.rider })
  pay.answers('paid')
  await tap('确认申请')
  holdClock()
  await relaunch(...rental(orderIn(9)))
  await calm()
  toast.asked.length = 0
  fails(getOrderInfo, fault)
  for (let tries = 0; tries < 3; tries++) await wait()
  expect(toast.asked).toHaveLength(1)
  fails(getOrderInfo)
  setRental(9, 5)
  await wait()
  expect(front().textContent).toContain('待车主同意续租')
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

test('a relet that the owner has answered before the tenant looks is no longer on its way', async () => {
  await open(...relet, { as: people.rider })
  pay.answers('paid')
  await tap('确认申请')
  setRental(9, 6)
  await relaunch(...rental(orderIn(9)))
  await calm()
  expect(front().textContent).toContain('车主同意续租')
})

test('a second relet that is answered while the tenant is elsewhere is no longer on its way', async () => {
  setRental(9, 6)
  await open(...relet, { as: people.rider })
  pay.answers('paid')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('确认申请')
  for (const status of [5, 6]) {
    setRental(9, status)
    await wait()
  }
  await relaunch(...rental(orderIn(9)))
  await calm()
  expect(front().textContent).toContain('车主同意续租')
})

test('a relet is not offered again because the order could not be read after its payment', async () => {
  await open(...relet, { as: people.rider })
  pay.answers('paid')
  fails(getOrderInfo, 'offline')
  await tap('确认申请')
  fails(getOrderInfo)
  await relaunch(...relet)
  await calm()
  expect(front().textContent).toContain('支付确认中')
})

test('a used motorcycle that has just been paid for is not sold to its buyer a second time', async () => {
  const offer: Place = ['pageE/confirmOrder/confirmOrder', { buy: '0', vehicleid: '2109' }]
  await open(...offer, { as: people.rider })
  choosePayment.answers('alipay')
  pay.answers('paid')
  for (let n = 0; n < 2; n++) {
    await tap('同意合同')
    await tap('提交订单')
    await relaunch(...offer)
    await calm()
  }
  expect(pay.asked).toHaveLength(1)
  expect(toast.asked.at(-1)).toEqual(['支付确认中，请勿重复付款'])
})

test('nor by the order that a payment that failed has left', async () => {
  const { lbVehicleId } = db.select().from(purchases).where(eq(purchases.id, purchaseIn(1))).get()!
  await open(...list, { as: people.rider })
  rememberPaid({ kind: 'purchase', id: 'second try', item: lbVehicleId }, 5)
  await tap('购车')
  await tap('立即支付')
  expect([pay.asked, toast.asked]).toEqual([[], [['支付确认中，请勿重复付款']]])
})

test('it belongs to whoever has paid, who may sign in again', async () => {
  await inPage(() => {}, { as: people.rider })
  rememberPaid({ kind: 'product', id: '1' }, 5)
  signOut()
  store('userId', people.owner)
  expect(paidOf('product')).toEqual([])
  store('userId', people.rider)
  expect(paidOf('product')).toMatchObject([{ id: '1' }])
})
