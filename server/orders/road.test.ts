import { and, eq } from 'drizzle-orm'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { payNow, phone } from '../../tests/support/phone'
import { orderEvaluate } from '../../src/api/activity'
import {
  applyForRelet, applyForReletMakeUpMoney, carOwnerConsentRelet, consentChangePrice, consentOrder, generateOrder, getOrderInfo, makeUpMoney,
  overtimeAndOutrange, ownerConsentReturnVehicle, ownerConsentUpdateTime, proposerChangePrice, proposerIllegalDeposit, againPay,
  retreatIllegalDeposit, selectAffirmOrder, selectPeopleOrderInfo, selectTenantOrderInfo, takeVehicleConfirmorderId, tenantReturnVehicle,
} from '../../src/api/order'
import { invoiceOrderList } from '../../src/api/invoice'
import { insertUserInvoice, queryUpdateOrderTime, renterChangeTime } from '../../src/api/user'
import { newDate } from '../../src/shared/newDate'
import { bookingBill, changeBill, reletBill } from '../../src/shared/orders/rentalPrice'
import { db } from '../database'
import { balance } from '../ledger'
import { people, seed } from '../seed'
import { ledger, systemMessages } from '../tables'

beforeAll(seed)
afterEach(() => void vi.useRealTimers())

const owner = people.owner
const tenant = people.student
const photo = '/pictures/scene-4.webp'

/** 298 yuan a day through the port of 18.8 %, without a deposit: whatever is charged at the return must be paid. */
const bike = '2022'

const at = (time: string) => vi.useFakeTimers({ toFake: ['Date'], now: newDate(`2090-05-${time}`) })

test('the whole road on two phones, to the last fen', async () => {
  at('01 12:00')
  const [rider, host] = [await phone(tenant), await phone(owner)]
  const before = balance({ wallet: owner })
  const { result: offer } = await rider(selectAffirmOrder, { id: bike, userId: tenant })
  const [collectionTime, returnTime] = ['2090-05-04 10:00:00', '2090-05-07 10:00:00']
  const period = { begin: newDate(collectionTime), end: newDate(returnTime) }

  // Three days and an accident insurance for four dates
  const { toPay } = bookingBill(offer, { ...period, gear: [], copies: { ifRidingInsurance: 1 } })
  expect(toPay).toBe(3 * 298 + 1500 + 40)
  const { result: { orderId } } = await rider(generateOrder, {
    vehicleId: bike, userId: tenant, type: 2, collectionTime, returnTime, ifRidingInsurance: 2, ifRidingInsuranceNum: 1, practicalMoney: String(toPay),
  })
  const standing = async () => {
    const [mine, theirs] = [await rider(selectTenantOrderInfo, { lb_tenant_id: tenant }), await host(selectPeopleOrderInfo, { lb_upload_people_id: owner })]
    const [one, other] = [mine, theirs].map(({ result }) => result.list.find(({ id }) => id === orderId)!)
    expect(one!.lb_status).toBe(other!.lb_status)
    return one!
  }

  expect(await rider(proposerChangePrice, { orderId })).toMatchObject({ code: 200 })
  expect(await host(consentChangePrice, { orderId, rentMoney: '0' })).toMatchObject({ code: 500, message: '请输入正确的金额' })
  expect(await host(consentChangePrice, { orderId, rentMoney: '800' })).toMatchObject({ code: 200 })
  expect(await standing()).toMatchObject({ lb_status: 3, lb_practical_money: 2340, lb_change_price_before: 2434 })
  expect(await payNow((await rider(againPay, { orderId, type: 2 })).result)).toBe('支付成功')
  expect(await host(consentOrder, { orderId })).toMatchObject({ code: 200 })
  expect(await host(consentOrder, { orderId })).toMatchObject({ code: 506 })

  // A day longer: 298 for it, 94 that the lower price had saved, and another date of the insurance
  const { result: terms } = await rider(queryUpdateOrderTime, { orderId })
  const longer = changeBill(
    { rent: terms.lbOrder.lbVehicleRent, gear: [], insurances: [terms.lbOrder.lbIfRidingInsuranceUnitPrice] },
    { begin: period.begin, end: newDate('2090-05-08 10:00') }, [],
    { ...period, rent: terms.lbOrder.lbVehicleSumRent, gear: [], insurances: [terms.lbOrder.lbIfRidingInsuranceMoney] })
  expect(longer.total).toBe(298 + 94 + 10)
  const change = { orderId, collectionTime, returnTime: '2090-05-08 10:00:00' }
  expect(await rider(renterChangeTime, { ...change, payMoney: '-1.00' })).toMatchObject({ code: 500 })
  const asked = await rider(renterChangeTime, { ...change, payMoney: longer.total.toFixed(2) })
  expect((await standing()).lb_status).toBe(8)
  expect(await payNow(asked.result)).toBe('支付成功')
  expect(await standing()).toMatchObject({ lb_status: 23, updateTimeOrder: { lbEndTime: '2090-05-08 10:00', lbUpdateTime: '4天', lbType: 2, lbMoney: 402 } })
  expect(await host(ownerConsentUpdateTime, { orderId })).toMatchObject({ code: 200 })
  expect(await standing()).toMatchObject({ lb_status: 24, lb_return_time: '2090-05-08 10:00', lb_practical_money: 2742, lb_vehicle_sum_rent: 1192 })

  at('04 10:00')
  const pickUp = { orderId, oldMileageNumImg: photo }
  expect(await rider(takeVehicleConfirmorderId, pickUp)).toMatchObject({ code: 500, message: '请输入里程数' })
  expect(await rider(takeVehicleConfirmorderId, { ...pickUp, oldMileageNum: 1000 })).toMatchObject({ code: 200 })

  // Three hours more on the same date: half a day's rent
  const { result: more } = await rider(applyForRelet, { orderId })
  const end = '2090-05-08 13:00:00'
  const relet = reletBill({ rent: more.lbVehicleRent, gear: [], insurances: [10] }, { begin: newDate(more.endTime), end: newDate(end) }, [], more)
  expect(relet.total).toBe(149)
  expect(await payNow((await rider(applyForReletMakeUpMoney, { orderId, lbReturnTime: end, practicalMoney: '149.00' })).result)).toBe('支付成功')
  expect(await standing()).toMatchObject({ lb_status: 5, lb_relet_time: '2090-05-08 10:00 - 2090-05-08 13:00', lb_sum_money: 149 })
  expect(await host(carOwnerConsentRelet, { orderId })).toMatchObject({ code: 200 })

  // Two hours late
  at('08 15:10')
  expect(await rider(tenantReturnVehicle, { orderId, userId: tenant })).toMatchObject({ code: 200 })
  at('08 20:00')
  const seen = { orderId, userId: owner, returnMileageNum: '1200', lbOwnerMileageImg: photo }
  expect((await host(overtimeAndOutrange, seen)).result).toEqual({ type: 1, liyou: '2小时', money: 99.33 })
  expect(await host(ownerConsentReturnVehicle, { ...seen, status: 0 })).toMatchObject({ code: 1478 })
  expect(await host(overtimeAndOutrange, seen)).toMatchObject({ code: 506 })
  const due = await standing()
  expect(due).toMatchObject({ lb_status: 20, lb_repair_type: 1, lb_if_overtime_outrange_money: 99.33, lb_repair_pay_money: 99.33 })
  const makeUp = await rider(makeUpMoney, { userId: tenant, type: 2, repairOrderNo: due.lb_repair_order_no! })
  expect(typeof makeUp.result).toBe('string')
  expect(await payNow(makeUp.result)).toBe('支付成功')
  expect(await host(ownerConsentReturnVehicle, { orderId, userId: owner, status: 0 })).toMatchObject({ code: 200 })
  expect((await standing()).lb_status).toBe(16)

  expect(await rider(proposerIllegalDeposit, { orderId, userId: tenant })).toMatchObject({ code: 200 })
  expect(await host(retreatIllegalDeposit, { orderId, userId: owner })).toMatchObject({ code: 200 })
  expect(await rider(orderEvaluate, { orderId, lbCount: '好骑', lbBasicsCarCondition: 5, lbDriveExperience: '', lbOwnerAttitude: 4 })).toMatchObject({ code: 200 })
  expect(await rider(orderEvaluate, { orderId, lbCount: '好骑' })).toMatchObject({ code: 500, message: '您已评价过该订单' })
  expect(await standing()).toMatchObject({ lb_status: 11, lb_if_comment: 2 })

  const { result: { order } } = await rider(getOrderInfo, { orderId })
  expect(order).toMatchObject({ lbRenterVehicleMileage: 1000, lbOwnerVehicleMileage: 1200, lbIfOvertimeOutrange: 2, lbIfOvertimeNum: '2小时', lbIfRidingInsuranceMoney: 50 })
  // Rent 1192 + 149 less 18.8 %, and all of the extra charge
  expect(balance({ wallet: owner }) - before).toBeCloseTo(1341 - 252.11 + 99.33, 5)
  const moved = db.select().from(ledger).where(and(eq(ledger.recordId, orderId), eq(ledger.wallet, tenant))).orderBy(ledger.id).all()
  expect(moved.filter(({ channel }) => channel).map(({ amount }) => amount)).toEqual([2340, 402, 149, 99.33, -1500])

  // What was paid but the deposit
  const cost = 2340 + 402 + 149 + 99.33 - 1500
  const { result: { list } } = await rider(invoiceOrderList, { userId: tenant, pageNum: 0, pageSize: 50 })
  expect(list.find(({ id }) => id === orderId)).toMatchObject({ lb_practical_money: cost, renttime: '2090-05-04 10:00 至 2090-05-08 13:00' })
  const invoice = {
    userid: tenant, orderid: orderId, invoicetype: 1, unitname: '何嘉豪', creditcode: '1', ticketphone: '13800000013', ticketemail: 'a@b.c', payway: 1,
  }
  expect(await rider(insertUserInvoice, { ...invoice, payamount: '0.01' })).toMatchObject({ code: 500 })
  const fees = [await rider(insertUserInvoice, { ...invoice, payamount: '89.42' }), await rider(insertUserInvoice, { ...invoice, payamount: '89.42' })]
  expect([await payNow(fees[0]!.result), await payNow(fees[1]!.result)]).toEqual(['支付成功', '该订单已开具发票'])
  expect((await rider(invoiceOrderList, { userId: tenant })).result.total).toBe(list.length - 1)

  const told = (userId: string) => db.select().from(systemMessages)
    .where(and(eq(systemMessages.recordId, orderId), eq(systemMessages.userId, userId))).all().map(({ lbMessageTit }) => lbMessageTit)
  expect(told(tenant)).toEqual(expect.arrayContaining(['订单改价', '续租规则']))
  expect(told(owner)).toEqual(expect.arrayContaining(['改价申请', '还车提醒']))
})
