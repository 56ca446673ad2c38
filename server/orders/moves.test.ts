import { and, eq, inArray, isNotNull, lt } from 'drizzle-orm'
import { beforeAll, expect, test, vi } from 'vitest'
import { phone } from '../../tests/support/phone'
import { outcome, undone } from '../../tests/support/undone'
import { orderEvaluate } from '../../src/api/activity'
import { delmycarelist } from '../../src/api/myCar'
import {
  againPay, applyForReletMakeUpMoney, carOwnerConsentRelet, carOwnerRefuseRelet, consentChangePrice, consentOrder, makeUpMoney,
  ownerConsentReturnVehicle, ownerConsentUpdateTime, ownerDepositRefundVehicle, ownerRefuseUpdateTime, proposerChangePrice,
  proposerIllegalDeposit, refuseOrder, rentVehicleCance, repulseChangePrice, retreatIllegalDeposit, sellCar, takeVehicleConfirmorderId,
  tenantCancelOrderGiveCarOwne, tenantReturnVehicle, warnMessage,
} from '../../src/api/order'
import { renterChangeTime } from '../../src/api/user'
import { newDate } from '../../src/shared/newDate'
import { orderStatus as at } from '../../src/shared/orders/orderStatus'
import { doChores } from '../chores'
import { db } from '../database'
import { balance } from '../ledger'
import type { Given } from '../moves'
import { people, seed } from '../seed'
import { orderIn, take } from '../seed/orders'
import { ledger, orders, systemMessages, users } from '../tables'
import { happenAt, stamp } from '../time'
import { penaltyOf } from './agreeing'
import { moves } from './moves'
import { overuseOf } from './returning'
import { live } from './statuses'
import { orderBy } from './step'

beforeAll(seed)

const photo = '/pictures/scene-4.webp'
const given: Given = {
  rentMoney: '500', oldMileageNum: '6200', oldMileageNumImg: photo, returnMileageNum: '6300', lbOwnerMileageImg: photo, status: '1', lbCount: '好骑',
}

function tried(status: number, who: typeof moves[number]['who'], by: typeof moves[number]['by'], more: Given = {}, hoursBefore?: number) {
  const { lbCollectionTime } = orderBy(orderIn(status))
  const time = hoursBefore === undefined ? new Date() : new Date(newDate(lbCollectionTime).getTime() - hoursBefore * 3_600_000)
  return outcome(() => happenAt(time, () => take(orderIn(status), who, by, { ...given, ...more }, 60)).lbStatus)
}

const all = Array.from({ length: 25 }, (_, n) => n + 1)

/** All that two people can do to an order: who, and from where to where. */
test.each([
  ['asks for another price', 'tenant', proposerChangePrice, { 1: 2, 4: 2 }],
  ['sets a price', 'owner', consentChangePrice, { 2: 3 }],
  ['refuses another price', 'owner', repulseChangePrice, { 2: 4 }],
  ['pays', 'tenant', againPay, { 1: 14, 2: 14, 3: 14, 4: 14 }],
  ['accepts', 'owner', consentOrder, { 14: 8 }],
  ['refuses', 'owner', refuseOrder, { 14: 15 }],
  ['asks for another period', 'tenant', renterChangeTime, { 8: 23, 24: 23, 25: 23 }],
  ['agrees to the period', 'owner', ownerConsentUpdateTime, { 23: 24 }],
  ['refuses the period', 'owner', ownerRefuseUpdateTime, { 23: 25 }],
  ['cancels', 'tenant', rentVehicleCance, { 8: 12, 14: 12, 23: 12, 24: 12, 25: 12 }],
  ['agrees to the cancellation', 'owner', rentVehicleCance, { 18: 12 }],
  ['picks up', 'tenant', takeVehicleConfirmorderId, { 8: 9, 24: 9, 25: 9 }],
  ['asks for a relet', 'tenant', applyForReletMakeUpMoney, { 6: 5, 7: 5, 9: 5 }],
  ['agrees to the relet', 'owner', carOwnerConsentRelet, { 5: 6 }],
  ['refuses the relet', 'owner', carOwnerRefuseRelet, { 5: 7 }],
  ['returns', 'tenant', tenantReturnVehicle, { 5: 10, 6: 10, 7: 10, 9: 10 }],
  ['accepts the return', 'owner', ownerConsentReturnVehicle, { 10: 16, 20: 16 }],
  ['pays the rest', 'tenant', makeUpMoney, { 20: 21 }],
  ['refunds the vehicle deposit', 'owner', ownerDepositRefundVehicle, { 22: 16 }],
  ['asks for the violation deposit', 'tenant', proposerIllegalDeposit, { 16: 17 }],
  ['refunds the violation deposit', 'owner', retreatIllegalDeposit, { 17: 11 }],
  ['evaluates', 'tenant', orderEvaluate, { 11: 11 }],
  ['sells the motorcycle', 'market', 'vehicle sold', { 5: 16, 6: 16, 7: 16, 8: 12, 9: 16, 10: 16, 14: 12, 18: 12, 23: 12, 24: 12, 25: 12 }],
  ['lets time run out', 'market', 'time', { 1: 13, 2: 13, 3: 13, 4: 13, 14: 13, 23: 25, 8: 12, 18: 12, 24: 12, 25: 12 }],
] as const)('%s: the %s alone, and only from there', (_, who, by, allowed: Record<number, number>) => {
  expect(all.map(status => [status, tried(status, who, by)])).toEqual(all.map(status => [status, allowed[status] ?? 506]))
  const other = who === 'tenant' ? 'owner' : 'tenant'
  if (by !== rentVehicleCance) expect(new Set(all.map(status => tried(status, other, by)))).toEqual(new Set([500]))
})

test('on the last day before the pick-up a cancellation costs something, if the owner has accepted', () => {
  for (const status of [8, 23, 24, 25]) {
    expect([31, 29].map(hours => tried(status, 'tenant', rentVehicleCance, {}, hours))).toEqual([12, 500])
    expect([31, 29].map(hours => tried(status, 'tenant', tenantCancelOrderGiveCarOwne, {}, hours))).toEqual([500, 18])
  }
  expect(tried(14, 'tenant', rentVehicleCance, {}, 1)).toBe(12)

  const order = orderBy(orderIn(8))
  const penalty = (rent: number) => happenAt(newDate(order.lbCollectionTime), () => penaltyOf({ ...order, lbVehicleRent: 100, lbVehicleSumRent: rent }))
  // 30 %, but at least a day's rent and never more than the whole
  expect([1000, 200, 80].map(penalty)).toEqual([300, 100, 80])
})

test.each([
  // limit 200 km a day for 90 yuan, one day; hours late, kilometres ridden
  ['in time', 0, 200, undefined],
  ['half an hour is free', 0.45, 0, undefined],
  ['an hour costs a sixth', 0.5, 0, [1, '1小时', 15]],
  ['six hours are a day', 6, 0, [1, '6小时', 90]],
  ['a day and two hours', 26, 0, [1, '26小时', 120]],
  ['too far', 0, 280, [2, 80, 36]],
  ['both: the larger excess counts', 8, 280, [2, 80, 36]],
  ['both: here the time', 10, 280, [1, '10小时', 90]],
  ['a reading below that of the pick-up is a typing error', 0, -500, undefined],
])('extra charge, %s', (_, hours, ridden, charge) => {
  const lbOwnerRealityReturnTime = stamp(new Date(new Date(2090, 0, 2, 9).getTime() + hours * 3_600_000))
  const overuse = overuseOf({
    ...orderBy(orderIn(10)), lbVehicleRent: 90, lbDailyLimitDistance: 200, lbRenterVehicleMileage: 1000, lbOwnerRealityReturnTime,
    lbCollectionTime: '2090-01-01 09:00:00', lbReturnTime: '2090-01-02 09:00:00',
  }, 1000 + ridden)
  expect(overuse && [overuse.type, overuse.excess, overuse.money]).toEqual(charge)
})

test('what the deposit does not cover must be paid first; else the owner may keep the deposit for now', () => {
  // 1500 yuan of deposit, 68 yuan for 300 km
  const ridden = (kilometres: number) => ({ status: '0', returnMileageNum: String(6200 + 600 + kilometres) })
  expect(tried(10, 'owner', ownerConsentReturnVehicle, ridden(10_000))).toBe(20)
  expect(tried(10, 'owner', ownerConsentReturnVehicle, ridden(1000))).toBe(16)
  expect(tried(10, 'owner', ownerConsentReturnVehicle, { ...ridden(1000), type: '1' })).toBe(22)
  expect(tried(20, 'owner', ownerConsentReturnVehicle, { status: '0' })).toBe(1478)
  expect(tried(21, 'owner', ownerConsentReturnVehicle, { status: '0' })).toBe(16)
  expect(tried(10, 'owner', ownerConsentReturnVehicle, { returnMileageNum: 'abc' })).toBe(500)
})

test('the owner waives what is still to be paid, not what the deposit covers', () => {
  const before = balance({ wallet: people.owner }, 'overuse')
  expect(take(orderIn(10), 'owner', ownerConsentReturnVehicle, { ...given, status: '0', returnMileageNum: '99999' }).lbStatus).toBe(20)
  expect(take(orderIn(10), 'owner', ownerConsentReturnVehicle, { status: '1' })).toMatchObject({ lbStatus: 16, lbDeposit: 0, lbIfOvertimeOutrangeMoney: 1500 })
  expect(balance({ wallet: people.owner }, 'overuse')).toBe(before + 1500)
})

test.each([
  ['is for rent only', 1, null, null], ['has no rebate', 2, null, 2], ['gives a part of the rent back', 2, 30, 3], ['gives all of it back', 2, 0, 3],
])('a returned motorcycle that %s: how its tenant can buy it', (_, lbIfRentableVendibility, lbDiscount, offer) => {
  db.update(orders).set({ lbIfRentableVendibility, lbDiscount }).where(eq(orders.id, orderIn(10))).run()
  expect(take(orderIn(10), 'owner', ownerConsentReturnVehicle, given).lbVehicleStatus).toBe(offer)
})

test('a violation deposit that was taken over goes back to its order, or to the tenant when nobody is there to refund it', () => {
  // The accepted order has that of 3054.
  const [order, earlier] = [orderIn(8), '3054']
  const end = () => [orderBy(order).lbTenantRefund, orderBy(earlier).lbStatus, balance({ wallet: people.rider, held: true }, 'violationDeposit')]
  const held = end()[2] as number
  expect(orderBy(order)).toMatchObject({ depositFrom: earlier, lbIllegalDepositIf: 1 })
  expect(orderBy(earlier)).toMatchObject({ lbStatus: 11, depositTo: order })
  undone(() => {
    take(order, 'tenant', rentVehicleCance)
    expect(end()).toEqual([orderBy(order).lbPracticalMoney, 16, held])
    expect(orderBy(earlier).depositTo).toBeNull()
  })
  undone(() => {
    db.update(users).set({ ifUserLogout: 2 }).where(eq(users.id, people.owner)).run()
    db.update(orders).set({ lbPayType: 3 }).where(eq(orders.id, earlier)).run()
    take(order, 'tenant', rentVehicleCance)
    const { lbPracticalMoney: paid } = orderBy(order)
    expect(end()).toEqual([paid + 1500, 11, held - 1500])
    const refunds = db.select().from(ledger).where(and(eq(ledger.recordId, order), isNotNull(ledger.channel), lt(ledger.amount, 0))).all()
    expect(refunds.map(({ channel, amount }) => [channel, -amount])).toEqual([['wxpay', 1500], ['alipay', paid]])
  })
})

test('who does not answer or pay loses the order in time, and nobody else does', () => {
  const statuses = () => all.map(status => orderBy(orderIn(status)).lbStatus)
  const before = statuses()
  undone(() => {
    doChores()
    expect(statuses()).toEqual(before)
    happenAt(new Date(Date.now() + 23 * 3_600_000), doChores)
    expect(statuses()).toEqual(before.map(status => status < 5 ? 13 : status))
    happenAt(new Date(Date.now() + 30 * 24 * 3_600_000), doChores)
    expect(statuses()).toEqual(before.map(status => status < 5 || status === 14 ? 13 : [8, 18, 24, 25].includes(status) ? 12 : status === 23 ? 25 : status))
    // Only what had been paid goes back.
    expect([1, 14].map(orderIn).map(orderBy)).toMatchObject([
      { lbDeposit: 0, lbIllegalDeposit: 0, lbIllegalDepositIf: null, lbTenantRefund: null },
      { lbDeposit: 1500, lbIllegalDeposit: 1500, lbTenantRefund: orderBy(orderIn(14)).lbPracticalMoney },
    ])
  })

  // One whose money has got lost keeps the others from nothing.
  const log = vi.spyOn(console, 'error').mockReturnValue()
  undone(() => {
    db.delete(ledger).where(eq(ledger.recordId, orderIn(18))).run()
    happenAt(new Date(Date.now() + 30 * 24 * 3_600_000), doChores)
    expect([14, 18, 23].map(status => orderBy(orderIn(status)).lbStatus)).toEqual([13, 18, 25])
  })
  expect(log).toHaveBeenCalledOnce()
  log.mockRestore()
})

test.each([
  [renterChangeTime, at.periodAsked, at.periodRefused], [tenantCancelOrderGiveCarOwne, at.cancellationAsked, at.cancelled],
])('a request after the pick-up time waits a day for the owner', (by, asked, end) => {
  const id = orderIn(at.accepted)
  const later = (hours: number) => new Date(newDate(orderBy(id).lbCollectionTime).getTime() + hours * 3_600_000)
  const standsAfter = (hours: number) => {
    happenAt(later(hours), doChores)
    return orderBy(id).lbStatus
  }
  happenAt(later(1), () => take(id, 'tenant', by, {}, 60))
  expect([1.1, 24.9, 25.1].map(standsAfter)).toEqual([asked, asked, end])
})

test('a rental that nobody picks up ends a day after its return time for the usual penalty, and the owner has the motorcycle back', async () => {
  const [id, owner] = [orderIn(at.accepted), await phone(people.owner)]
  const { lbVehicleId: vehicleId, lbReturnTime, lbPracticalMoney: paid, lbIfRidingInsuranceMoney, lbIfCarDamageInsuranceMoney } = orderBy(id)
  const choresAfter = (hours: number) => happenAt(new Date(newDate(lbReturnTime).getTime() + hours * 3_600_000), doChores)
  choresAfter(23.9)
  expect(await owner(delmycarelist, { vehicleId })).toMatchObject({ code: 500, message: '该车辆还有未完成的订单，暂不能删除' })
  choresAfter(24.1)
  // A day's rent is more than 30 % of two.
  const lbTenantRefund = paid - 128 - lbIfRidingInsuranceMoney - lbIfCarDamageInsuranceMoney
  expect(orderBy(id)).toMatchObject({ lbStatus: at.cancelled, lbVehicleRent: 128, earned: 128, lbTenantRefund })
  expect(await owner(delmycarelist, { vehicleId })).toMatchObject({ code: 200 })
})

test('an owner reminds only the tenant who has the motorcycle, and sells only what nobody waits for', async () => {
  const [owner, tenant] = [await phone(people.owner), await phone(people.rider)]
  const reminder = { from: people.owner, to: people.rider, title: '<b>', msg: '<img>', msgtype: 24, cmd: 'user' }
  expect(await owner(warnMessage, reminder)).toMatchObject({ code: 200 })
  expect(await owner(warnMessage, { ...reminder, to: people.nurse })).toMatchObject({ code: 500 })
  expect(await tenant(warnMessage, reminder)).toMatchObject({ code: 500 })
  const told = db.select().from(systemMessages).where(eq(systemMessages.lbMessageTit, '提醒还车')).all()
  expect(told.map(({ lbMessageMsg }) => lbMessageMsg)).toEqual(['亲，订单到时间啦，请尽快还车'])

  expect(await owner(sellCar, { orderId: orderIn(11) })).toMatchObject({ code: 500, message: '该车辆还有未完成的订单，暂不能出售' })
  db.update(orders).set({ lbStatus: 11 }).where(and(eq(orders.lbVehicleId, orderBy(orderIn(11)).lbVehicleId), inArray(orders.lbStatus, live))).run()
  const before = balance({ wallet: people.owner })
  expect(await owner(sellCar, { orderId: orderIn(11) })).toMatchObject({ code: 200 })
  expect(await owner(sellCar, { orderId: orderIn(11) })).toMatchObject({ code: 500 })
  // 336 yuan of rent, of which a tenth is still charged
  expect(before - balance({ wallet: people.owner })).toBeCloseTo(302.4, 5)
})
