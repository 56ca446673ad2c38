import { eq } from 'drizzle-orm'
import { afterEach, expect, test, vi } from 'vitest'
import { calm, front, open, screen, tap } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { productOrderIn } from '../../../server/seed/mall'
import { orderIn } from '../../../server/seed/orders'
import { people } from '../../../server/seed/people'
import { purchaseIn } from '../../../server/seed/purchases'
import { orders, productOrders, purchases } from '../../../server/tables'
import { relaunch } from '../../platform/pages'
import { pay } from '../../platform/payment'
import type { PagePath } from '../../pageTable'
import { choosePayment } from './payFor'

type Place = [PagePath, Record<string, string>]

const product: Place = ['pageF/paySuccess/paySuccess', { id: productOrderIn(9) }]
const purchase: Place = ['pageE/success/success', { orderId: purchaseIn(1), ifCarOwner: '0' }]
const rental = (orderId: string): Place => ['pageB/order/orderInfo', { orderId, userType: '0' }]

const buttons = () => [...front().querySelectorAll('.card-buttons button, .bottom-bar button')].map(button => button.textContent.trim())

afterEach(() => vi.useRealTimers())

test.each<[string, Place, string[], Place, () => unknown, string]>([
  ['the price of a rental', ['pages/order/order', {}], ['待支付', '付款'], rental(orderIn(2)),
    () => db.update(orders).set({ lbStatus: 14 }).where(eq(orders.id, orderIn(2))).run(), '待车主同意'],
  ['a relet', ['pageB/order/continue', { orderID: orderIn(9), people: '0', carid: '2003' }], ['确认申请'], rental(orderIn(9)),
    () => db.update(orders).set({ lbStatus: 5 }).where(eq(orders.id, orderIn(9))).run(), '待车主同意续租'],
  ['a used motorcycle', purchase, ['立即支付'], purchase,
    () => db.update(purchases).set({ lbStatus: 2 }).where(eq(purchases.id, purchaseIn(1))).run(), '购买成功'],
  ['something of the mall', product, ['立即支付', '支付269元'], product,
    () => db.update(productOrders).set({ lbOrderDetailsType: 10 }).where(eq(productOrders.id, productOrderIn(9))).run(), '等待发货'],
])('who has paid %s is not asked for it again while the back end hasn’t heard of it', async (_, [path, query], taps, place, hear, state) => {
  await open(path, query, { as: people.rider })
  choosePayment.answers('wxpay')
  pay.answers('paid')
  for (const text of taps) await tap(text === '待支付' ? screen().getByRole('tab', { name: text }) : text)
  expect(pay.asked).toHaveLength(1)

  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await relaunch(...place)
  await calm()
  expect([front().textContent, buttons().filter(text => text !== '联系车主')]).toEqual([expect.stringContaining('支付确认中'), []])
  hear()
  vi.advanceTimersByTime(3000)
  await calm()
  expect(front().textContent).toContain(state)
  expect(front().textContent).not.toContain('支付确认中')
})
