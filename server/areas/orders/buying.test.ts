import { and, eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { payNow, phone } from '../../../tests/support/phone'
import { outcome } from '../../../tests/support/undone'
import type { Id } from '../../../src/api/endpoint'
import { consentOrder, generateOrder, sellCar } from '../../../src/api/order'
import { delmycarelist, vehicleTransfer } from '../../../src/api/myCar'
import { updateCar } from '../../../src/api/user'
import {
  buyNow, buyUsedCar, immediatelyBuyCar, ownerAgreeGetCar, ownerOrderBuyCarList, ownerRefuseGetCar, rentCancelOrder, rentDeleteOrder,
  rentPaymentOrder, selectOrderDetails, selectSecondVehicle, tenantAgreeCollectionCar,
} from '../../../src/api/usedCar'
import { purchaseStatus as at } from '../../../src/shared/orders/purchaseStatus'
import { othersAccount } from '../../people/accounts'
import { closeAccount } from '../../people/closing'
import { db } from '../../database'
import { balance } from '../../ledger'
import { orderBy } from '../../orders/step'
import { purchaseBy, purchaseMoves, stepPurchase } from '../../purchases/moves'
import { people, seed } from '../../seed'
import { orderIn } from '../../seed/orders'
import { purchaseIn } from '../../seed/purchases'
import { ledger, orders, purchases, rides, systemMessages, users, vehicles, vehicleTransfers } from '../../tables'

beforeAll(seed)

const buyer = people.rider
const seller = people.owner

function tried(status: number, who: typeof purchaseMoves[number]['who'], by: typeof purchaseMoves[number]['by']) {
  const { lbPayMoney, lbPayType } = purchaseBy(purchaseIn(status))
  const paid = by === rentPaymentOrder ? lbPayMoney : 0
  return outcome(() => stepPurchase(purchaseIn(status), who, by, { payType: String(lbPayType) }, paid).lbStatus)
}

const all = Object.values(at).sort()

test.each([
  ['pays', 'buyer', rentPaymentOrder, { 1: 2 }],
  ['agrees to the hand-over', 'seller', ownerAgreeGetCar, { 2: 4 }],
  ['refuses', 'seller', ownerRefuseGetCar, { 2: 5 }],
  ['cancels', 'buyer', rentCancelOrder, { 2: 6, 4: 6 }],
  ['takes the motorcycle over', 'buyer', tenantAgreeCollectionCar, { 4: 3 }],
  ['deletes', 'buyer', rentDeleteOrder, { 1: 1, 3: 3, 5: 5, 6: 6 }],
  ['deletes', 'seller', rentDeleteOrder, { 3: 3, 5: 5, 6: 6 }],
] as const)('%s: the %s alone, and only from there', (_, who, by, allowed: Record<number, number>) => {
  const other = who === 'buyer' ? 'seller' : 'buyer'
  expect(all.map(status => [status, tried(status, who, by)])).toEqual(all.map(status => [status, allowed[status] ?? 506]))
  if (by !== rentDeleteOrder) expect(new Set(all.map(status => tried(status, other, by)))).toEqual(new Set([500]))
})

const standing = (buyerId: Id, vehicleId: Id) => db.select().from(purchases)
  .where(and(eq(purchases.lbRentId, buyerId), eq(purchases.lbVehicleId, vehicleId))).all()

test('of two who want the same motorcycle the first to pay gets it, and the other one has paid nothing', async () => {
  const [rider, courier, host] = [await phone(buyer), await phone(people.courier), await phone(people.nurse)]
  const wish = { vehicleId: '2109', money: '19600', type: 2 }
  const ask = async (as: typeof rider, userId: Id, more = {}) => as(immediatelyBuyCar, { ...wish, userId, ...more })
  expect(await ask(rider, buyer, { money: '1' })).toMatchObject({ code: 500, message: '车辆价格已变更，请重新确认' })
  expect(await ask(rider, people.courier)).toMatchObject({ code: 500 })
  expect(await ask(host, people.nurse)).toMatchObject({ code: 500, message: '不能购买自己的车辆' })

  // The seller lowers the price meanwhile: asked again, the same purchase costs less, and what was to be paid before is void.
  const [dear, other] = [await ask(rider, buyer), await ask(courier, people.courier)]
  db.update(vehicles).set({ lbVehicleRollOutPrice: 19000 }).where(eq(vehicles.id, '2109')).run()
  expect(await rider(rentPaymentOrder, { orderId: dear.result.orderId })).toMatchObject({ code: 506, message: '车辆价格已变更，现需支付19000元，请确认后再支付' })
  const cheap = await ask(rider, buyer, { money: '19000.00', type: 3 })
  expect(standing(buyer, '2109')).toEqual([expect.objectContaining({ id: cheap.result.orderId, lbPayMoney: 19000, lbPayType: 3 })])
  expect(await payNow(dear.result)).toBe('车辆价格已变更，请重新支付')
  expect(await payNow(cheap.result)).toBe('支付成功')
  expect(await payNow(cheap.result)).toBe('该订单已支付')
  expect(await ask(rider, buyer, { money: '19000' })).toMatchObject({ code: 500, message: '您已下单，请在订单中查看' })

  expect(await payNow(other.result)).toBe('该车已被预订')
  expect(await ask(courier, people.courier, { money: '19000' })).toMatchObject({ code: 500, message: '该车已被预订' })
  expect(db.select().from(ledger).where(eq(ledger.recordId, other.result.orderId)).all()).toEqual([])
  expect((await courier(buyNow, { vehicleId: '2109', userId: people.courier })).result).toEqual({ ifReserve: 1 })

  // … until that comes to nothing
  expect(await host(ownerRefuseGetCar, { orderId: cheap.result.orderId })).toMatchObject({ code: 200 })
  expect(balance({ wallet: people.nurse, held: true }, 'price')).toBe(0)
  const again = await ask(courier, people.courier, { money: '19000' })
  expect(again.result.orderId).toBe(other.result.orderId)

  // A deleted one is over, for the seller, too.
  expect(await courier(rentDeleteOrder, { orderId: other.result.orderId, userId: people.courier })).toMatchObject({ code: 200 })
  expect(await payNow(again.result)).toBe('该订单已删除')
  const sales = await host(ownerOrderBuyCarList, { userId: people.nurse, lbRenterType: 0, pageNum: 0, pageSize: 5 })
  expect(sales.result.list.map(({ lb_status }) => lb_status)).toEqual([at.refused])
  expect((await ask(courier, people.courier, { money: '19000' })).result.orderId).not.toBe(other.result.orderId)
})

test('a tenant pays the price less the rent; the motorcycle is kept for them, and the seller has the money when they have it', async () => {
  const [rider, host, nurse] = [await phone(buyer), await phone(seller), await phone(people.nurse)]
  const [rental, vehicleId] = [orderIn(11), '2010']
  const offer = (await rider(selectSecondVehicle, { vehicleid: vehicleId, userid: buyer, orderId: rental })).result
  expect(offer).toMatchObject({ lb_vehicle_roll_out_price: 23800, lb_vehicle_sum_rent: 336, discountsname: '购车享租金1折', buyCarReturnMoney: 302.4 })
  expect(await nurse(selectSecondVehicle, { vehicleid: vehicleId, userid: people.nurse, orderId: rental })).toMatchObject({ code: 500 })
  expect(await nurse(buyUsedCar, { orderId: rental, surplusMoney: '23497.60', type: 2 })).toMatchObject({ code: 500 })
  expect(await rider(buyUsedCar, { orderId: rental, surplusMoney: '23800', type: 2 })).toMatchObject({ code: 500 })
  const { result } = await rider(buyUsedCar, { orderId: rental, surplusMoney: '23497.60', type: 2 })

  const before = balance({ wallet: seller })
  const { orderId } = result
  db.insert(vehicleTransfers).values({ vehicleId, giverId: seller, receiverId: people.nurse }).run()
  expect(await payNow(result)).toBe('支付成功')
  expect(balance({ wallet: seller, held: true }, 'price')).toBe(19600 + 21500 + 23497.6)
  expect(await nurse(generateOrder, {
    userId: people.nurse, vehicleId, type: 2, practicalMoney: '1', collectionTime: '2091-05-04 10:00:00', returnTime: '2091-05-07 10:00:00',
  })).toMatchObject({ code: 500, message: '该车辆已被预订购买，暂不能租赁' })
  for (const [request, deed] of [[delmycarelist, '删除'], [vehicleTransfer, '转移']] as const) {
    expect(await host(request, { vehicleId })).toMatchObject({ code: 500, message: `该车辆还有未完成的订单，暂不能${deed}` })
  }

  // Each reads the other one's name; nobody else reads anything.
  expect((await rider(selectOrderDetails, { orderId })).result).toMatchObject({
    lb_status: 2, lb_if_direct_buy: 2, lb_pay_type: 2, lb_roll_out_money: 23800, lb_vehicle_sum_rent: 336, lb_discount: 10, lb_rent_money: 302.4,
    lb_pay_money: 23497.6, lb_rent_id: buyer, lb_update_id: seller, lb_wechat_nickname: '老陈的车库',
  })
  expect((await host(selectOrderDetails, { orderId })).result.lb_wechat_nickname).not.toBe('老陈的车库')
  for (const request of [selectOrderDetails, ownerAgreeGetCar, rentCancelOrder]) expect(await nurse(request, { orderId })).toMatchObject({ code: 500 })

  // Somebody else had paid to rent it, but wasn't promised anything.
  expect(await host(consentOrder, { orderId: '3062' })).toMatchObject({ code: 500, message: '该车辆已被他人购买，请拒绝此单' })
  db.update(orders).set({ lbStatus: 8 }).where(eq(orders.id, '3062')).run()
  expect(await host(ownerAgreeGetCar, { orderId })).toMatchObject({ code: 500, message: '该车辆还有其他租客的未完成订单，完成后才能同意取车' })
  db.update(orders).set({ lbStatus: 14 }).where(eq(orders.id, '3062')).run()
  expect(await host(ownerAgreeGetCar, { orderId })).toMatchObject({ code: 200 })
  expect(await host(ownerRefuseGetCar, { orderId })).toMatchObject({ code: 506 })
  expect(balance({ wallet: seller })).toBe(before)
  expect(await rider(tenantAgreeCollectionCar, { orderId })).toMatchObject({ code: 200 })
  // The buyer was riding it: that rental ends with its three days' rent. Whoever still waited to rent it has everything back.
  expect(balance({ wallet: seller })).toBeCloseTo(before + 23497.6 + 504, 5)
  expect(orderBy(orderIn(9))).toMatchObject({ lbStatus: 16, lbDeposit: 4000, lbIfOvertimeOutrangeMoney: null, lbVehicleStatus: null })
  const waited = orderBy('3062')
  expect([waited.lbStatus, waited.lbTenantRefund]).toEqual([12, waited.lbPracticalMoney])
  expect(balance({ wallet: buyer }, 'payment')).toBe(0)

  // Sold: nobody can have it as a gift or buy it, nor does the rental offer it any more, and no edit brings it back.
  expect(db.select().from(vehicleTransfers).where(eq(vehicleTransfers.vehicleId, vehicleId)).all()).toEqual([])
  expect(await host(updateCar, { id: vehicleId })).toMatchObject({ code: 500, message: '该车辆已售出' })
  expect(await host(sellCar, { orderId: rental })).toMatchObject({ code: 500 })
  expect((await nurse(buyNow, { vehicleId, userId: people.nurse })).result).toEqual({ ifReserve: 1 })
  expect(await nurse(immediatelyBuyCar, { vehicleId, userId: people.nurse, type: 2, money: '23800' })).toMatchObject({ code: 500, message: '该车辆已售出' })
  const told = (userId: Id) => db.select().from(systemMessages)
    .where(and(eq(systemMessages.userId, userId), eq(systemMessages.lbMessageTit, '购车订单'))).all().length
  expect([told(seller), told(buyer)]).toEqual([2, 1])
})

test('who buys what others have rented reads that the hand-over must wait', async () => {
  const waiting = async (who: Id, vehicleid: Id) => (await (await phone(who))(selectSecondVehicle, { vehicleid, userid: who })).result.waiting
  const text = `该车辆已有租客，${orderBy(orderIn(5)).lbReturnTime.slice(0, 16)} 还车后才能取车`
  // The guide has it.
  expect([await waiting(people.nurse, '2016'), await waiting(people.guide, '2016'), await waiting(people.nurse, '2041')]).toEqual([text, null, null])
})

test('buyer and seller can call each other, and neither of them can leave before the end', async () => {
  const user = (id: Id) => db.select().from(users).where(eq(users.id, id)).get()!
  const courier = await phone(people.courier)
  db.update(vehicles).set({ lbIsShelf: 2 }).where(eq(vehicles.lbUploadingUserId, people.courier)).run()
  db.update(rides).set({ overTime: '2026-01-01 00:00:00' }).run()
  const number = () => othersAccount(user(people.courier), people.merchantC).lbMobile
  const { result } = await courier(immediatelyBuyCar, { vehicleId: '2308', money: '54000', type: 2, userId: people.courier })
  expect(number()).toBeNull()
  await payNow(result)
  expect(number()).toBe(user(people.courier).lbMobile)
  expect(() => closeAccount(user(people.courier))).toThrow('您还有未完成的订单')

  await courier(rentCancelOrder, { orderId: result.orderId })
  await courier(immediatelyBuyCar, { vehicleId: '2308', money: '54000', type: 2, userId: people.courier })
  closeAccount(user(people.courier))
  const shownToSeller = standing(people.courier, '2308').filter(({ sellerDeleted }) => !sellerDeleted)
  expect(shownToSeller.map(({ lbStatus }) => lbStatus)).toEqual([at.cancelled])
})
