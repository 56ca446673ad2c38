import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { twoCarBuy, twoCarIfPayAndBuy } from '../../../src/api/order'
import { buyNow, ownerOrderBuyCarList, rentOrderBuyCarList } from '../../../src/api/usedCar'
import { purchaseStatus as at } from '../../../src/shared/orders/purchaseStatus'
import { eq } from 'drizzle-orm'
import { db } from '../../database'
import { balance } from '../../ledger'
import { people, seed } from '../../seed'
import { purchaseIn } from '../../seed/purchases'
import { purchases } from '../../tables'

beforeAll(seed)

const all = { lbRenterType: 0, pageNum: 0, pageSize: 20 }

test('buyer and seller see the same purchases, each with the other one, until one of them deletes it', async () => {
  const [rider, owner] = [await phone(people.rider), await phone(people.owner)]
  const bought = async () => (await rider(rentOrderBuyCarList, { userId: people.rider, ...all })).result.list
  const sold = async () => (await owner(ownerOrderBuyCarList, { userId: people.owner, ...all })).result.list
  expect((await bought()).map(({ lb_status, lb_alipay_nickname, lb_wechat_nickname, zKMobile }) => [lb_status, lb_wechat_nickname ?? lb_alipay_nickname, zKMobile]))
    .toEqual([1, 2, 4, 5, 3, 6].map(status => [status, '老陈的车库', null]))
  // The buyer's number is for whom the buyer has paid.
  expect((await sold()).map(({ lb_status, zKMobile }) => [lb_status, zKMobile !== null]))
    .toEqual([[1, false], [2, true], [4, true], [5, false], [3, true], [6, false]])
  for (const [lbRenterType, statuses] of [[1, [2, 4]], [2, [3]]] as const) {
    const { result } = await owner(ownerOrderBuyCarList, { userId: people.owner, ...all, lbRenterType })
    expect(result.list.map(row => row.lb_status)).toEqual(statuses)
  }

  db.update(purchases).set({ buyerDeleted: true }).where(eq(purchases.id, purchaseIn(at.cancelled))).run()
  expect([(await bought()).length, (await sold()).length]).toEqual([5, 6])
  expect((await rider(ownerOrderBuyCarList, { userId: people.owner, ...all })).code).toBe(500)
})

test('a price is held until the buyer has the motorcycle; what came to nothing has gone back', () => {
  expect([balance({ wallet: people.owner, held: true }, 'price'), balance({ wallet: people.owner }, 'price')]).toEqual([19600 + 21500, 27800])
  expect(balance({ wallet: people.rider }, 'payment')).toBe(0)
})

test('a tenant can buy what nobody else has paid for, and learns what becomes of the rent', async () => {
  const [rider, nurse] = [await phone(people.rider), await phone(people.nurse)]
  const reserved = async (ask: typeof rider, userId: string, vehicleId: string) => (await ask(buyNow, { vehicleId, userId })).result.ifReserve
  expect([await reserved(rider, people.rider, '2010'), await reserved(nurse, people.nurse, '2035'), await reserved(rider, people.rider, '2035')]).toEqual([0, 1, 2])
  const rental = db.select().from(purchases).where(eq(purchases.id, purchaseIn(at.cancelled))).get()!.rentalId!
  const { result } = await rider(twoCarBuy, { id: rental })
  expect(result).toEqual({ lbDiscountId: 2, buyCarReturnMoney: 302.4 })
  expect((await nurse(twoCarBuy, { id: rental })).code).toBe(500)
  expect((await rider(twoCarIfPayAndBuy, { orderId: rental, userId: people.rider })).code).toBe(200)
})
