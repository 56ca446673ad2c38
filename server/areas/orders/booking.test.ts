import { beforeAll, expect, test } from 'vitest'
import { payNow, phone } from '../../../tests/support/phone'
import { againPay, consentOrder, generateOrder, getOrderInfo, rentVehicleCance, selectAffirmOrder } from '../../../src/api/order'
import { renterChangeTime, updateInsurance } from '../../../src/api/user'
import { newDate } from '../../../src/shared/newDate'
import { bookingBill, type Booking } from '../../../src/shared/orders/rentalPrice'
import { people, seed } from '../../seed'
import { day } from '../../seed/tools'
import { bikes } from '../../seed/vehicles'

beforeAll(seed)

type Ordered = Parameters<typeof generateOrder>[0]

/** Sends what the confirmation page sends for three days from `from`, with its own amount unless `changes` has one. */
async function order(userId: string, from: number, changes: Partial<Ordered> = {}) {
  const ask = await phone(userId)
  const vehicleId = changes.vehicleId ?? bikes.full
  const [collectionTime, returnTime] = [changes.collectionTime ?? day(from), changes.returnTime ?? day(from + 3)]
  const { result: offer } = await ask(selectAffirmOrder, { id: vehicleId, userId })
  const booking: Booking = { begin: newDate(collectionTime), end: newDate(returnTime), gear: [], copies: changes.ifRidingInsurance ? { ifRidingInsurance: 2 } : {} }
  return ask(generateOrder, {
    vehicleId, userId, type: 2, collectionTime, returnTime, practicalMoney: offer && bookingBill(offer, booking).toPay.toFixed(2), ...changes,
  })
}

test.each<[string, string, Partial<Ordered>, code?: number, who?: string]>([
  ['nobody rents their own', '不能租赁自己的车辆', {}, 500, people.merchantA],
  ['nobody rents what is off the shelf', '该车辆已下架', { vehicleId: bikes.offTheShelf }],
  ['nobody rents what is not approved', '该车辆已下架', { vehicleId: bikes.underReview }],
  ['nobody rents what is for sale only', '该车辆仅供出售', { vehicleId: bikes.usedForSale }],
  ['a name that nobody has verified', '请先完成实名认证', {}, 500, people.unverified],
  ['no phone number', '请先绑定手机号', {}, 500, people.phoneless],
  ['no papers', '请先上传身份证和驾驶证', {}, 500, people.paperless],
  ['no signature', '请先完成电子签名', {}, 500, people.unsigned],
  ['a begin in the past', '取车时间不能早于当前时间', { collectionTime: day(-1) }],
  ['an end before the begin', '结束时间应大于开始时间', { returnTime: day(69) }],
  ['a time that is none', '请选择正确的时间', { collectionTime: '2099-02-30 10:00:00' }],
  ['three copies', '每种保险只能购买1份或2份', { ifRidingInsurance: 2, ifRidingInsuranceNum: 3 }],
  ['gear of another motorcycle', '所选骑行装备不属于该车辆', { ridingEquipmentids: ['20021'] }],
  ['another amount', '订单金额已变更，请返回重新确认', { practicalMoney: '1.00' }],
  ['no amount', '订单金额已变更，请返回重新确认', { practicalMoney: '' }],
  ['too few days', '您选择的租期低于车主设置的起租天数', { vehicleId: '2002', returnTime: day(71) }, 1234],
  ['days that the owner has blocked', '该时间段车辆不可租，请重新选择', { collectionTime: day(19), returnTime: day(21) }, 789],
  ['days that somebody has paid for', '该时间段车辆不可租，请重新选择', { vehicleId: '2011', collectionTime: day(2), returnTime: day(5) }, 789],
])('refused: %s', async (_, message, changes, code = 500, who = people.rider) => {
  expect(await order(who, 70, changes)).toMatchObject({ code, message })
})

test('an owner’s policy that ends before the return is refused by its name; its last day may be that of the return', async () => {
  const owner = await phone(people.merchantA)
  const policy = '/pictures/paper-policy.webp'
  await owner(updateInsurance, {
    id: bikes.full, lbRidingAccident: '10', lbRidingAccidentImg: policy, lbRidingAccidentExpireDate: day(133).slice(0, 10),
    lbTertiumQuid: '12', lbTertiumQuidImg: policy, lbTertiumQuidExpireDate: day(132).slice(0, 10),
  })
  const insured = { ifRidingInsurance: 2, ifRidingInsuranceNum: 2 }
  expect(await order(people.student, 130, { ...insured, ifThreeInsurance: 2, ifThreeInsuranceNum: 1 }))
    .toMatchObject({ code: 500, message: '第三者险在还车前到期，请取消选择或更改租期' })
  expect(await order(people.student, 130, insured)).toMatchObject({ code: 200 })
})

test.each([
  ['the owner’s', day(153), { message: '骑行意外险在还车前到期，请取消选择或更改租期' }], ['the platform’s', undefined, { code: 200 }],
])('a longer period that is insured by %s policy', async (_, expires, answered) => {
  const [owner, rider] = [await phone(people.merchantA), await phone(people.student)]
  const policy = (until?: string) => owner(updateInsurance, {
    id: bikes.full, ...until && { lbRidingAccident: '10', lbRidingAccidentImg: '/pictures/paper-policy.webp', lbRidingAccidentExpireDate: until.slice(0, 10) },
  })
  await policy(expires)
  const { result } = await order(people.student, 150, { ifRidingInsurance: 2, ifRidingInsuranceNum: 2 })
  await payNow(result)
  await owner(consentOrder, { orderId: result.orderId })
  await policy(day(153))
  const longer = { orderId: result.orderId, collectionTime: day(150), returnTime: day(154) }
  expect(await rider(renterChangeTime, { ...longer, payMoney: '348.00' })).toMatchObject(answered)
  await rider(rentVehicleCance, { orderId: result.orderId })
})

test('the same page orders once: until it is paid, its last request counts, and its payment only', async () => {
  const [rider, userId] = [await phone(people.student), people.student]
  const first = await order(userId, 80, { orderKey: 'k' })
  const second = await order(userId, 80, { orderKey: 'k', returnTime: day(84), type: 3 })
  const { orderId } = first.result
  expect(second.result.orderId).toBe(orderId)
  expect(await payNow(first.result)).toBe('订单金额已变更，请重新支付')
  expect(await payNow(second.result)).toBe('支付成功')
  expect(await payNow(second.result)).toBe('该订单已支付')
  expect((await rider(getOrderInfo, { orderId })).result.order)
    .toMatchObject({ lbStatus: 14, lbReturnTime: day(84).slice(0, 16), lbPayType: 3, lbPracticalMoney: 8000 + 1500 + 4 * 328 })
  expect(await order(userId, 80, { orderKey: 'k' })).toMatchObject({ code: 500, message: '订单已提交，请在订单中查看' })
  expect((await (await phone(people.nurse))(getOrderInfo, { orderId })).message).toBe('无权查看或操作')
})

test('who pays later finds the days taken and pays nothing', async () => {
  const [early, late] = [await order(people.student, 90), await order(people.nurse, 91)]
  expect(await payNow(late.result)).toBe('支付成功')
  expect(await payNow(early.result)).toBe('该时间段车辆不可租，请重新选择')
  const ask = await phone(people.student)
  expect(await ask(againPay, { orderId: early.result.orderId, type: 2 })).toMatchObject({ code: 789 })
})

test('a violation deposit that is still held serves for one later order', async () => {
  const placed = [await order(people.rider, 100), await order(people.rider, 110), await order(people.rider, 120)]
  const ask = await phone(people.rider)
  expect((await ask(getOrderInfo, placed[0]!.result)).result.order).toMatchObject({ lbIllegalDepositIf: 1, lbPracticalMoney: 8000 + 3 * 328 })
  // Two returned orders of the seed hold one each.
  for (const [n, message] of ['支付成功', '支付成功', '原违章押金已退还或已抵扣，请重新下单'].entries()) {
    expect(await payNow(placed[n]!.result)).toBe(message)
  }
  expect((await ask(selectAffirmOrder, { id: bikes.full, userId: people.rider })).result.userDeposit).toBe(0)
})
