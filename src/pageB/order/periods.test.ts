import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap } from '../../../tests/support/app'
import { orderIn } from '../../../server/seed/orders'
import { people } from '../../../server/seed/people'
import { applyForRelet, applyForReletMakeUpMoney, getOrderInfo, type OrderEntity, type PeriodTerms, type ReletTerms } from '../../api/order'
import { queryUpdateOrderTime, renterChangeTime } from '../../api/user'
import { choose, toast } from '../../platform/dialogs'
import { pickDate } from '../../platform/datePicker'
import { openPage, pressBack } from '../../platform/pages'
import { pay } from '../../platform/payment'

const shown = () => front().textContent.replace(/\s+/g, ' ')
const fees = () => [...front().querySelectorAll('.fee-row')].map(row => row.textContent.replace(/\s+/g, ''))

async function pick(which: '开始时间' | '结束时间', time: Date) {
  pickDate.answers(time)
  await tap(which)
}

const running = orderIn(9)
const accepted = orderIn(8)
const openRelet = (orderID = running) => open('pageB/order/continue', { orderID, people: '0', carid: '2003' }, { as: people.rider })
const openChange = (orderID = accepted) => open('pageB/order/editTime', { orderID, carid: '2027', owner: people.owner }, { as: people.rider })

const insured = {
  lb_if_riding_insurance: 2, lb_if_riding_insurance_num: 2, lb_if_riding_insurance_unit_price: 5,
  lb_if_three_insurance: 1, lb_if_three_insurance_num: 0, lb_if_three_unit_price: 8,
  lb_if_car_damage_insurance: 2, lb_if_car_damage_insurance_num: 1, lb_if_car_damage_unit_price: 15,
  lb_if_daoqiang_insurance: 1, lb_if_daoqiang_insurance_num: 0, lb_if_daoqiang_unit_price: 9,
}
const week: ReletTerms = {
  endTime: '2090-06-10 20:00', lbVehicleRent: 100, day: 6, hour: 0, vehicleProportions: [9, 8.5, 8, 7].map(lb_proportion => ({ lb_proportion })),
  lbRidingEquipment: [{ id: '1', lb_riding_equipment_name: '全盔', lb_riding_equipment_rent: 20, lb_equipment_money: 120 }],
  insurances: insured, payType: 2,
}
const answers = (result: unknown) => ({ body: { code: 200, message: '', result } })

test('a relet shows a day more, then what each end costs, and sends what it shows', async () => {
  fails(applyForRelet, answers(week))
  fails(applyForReletMakeUpMoney, refusal('金额已变更'))
  await openRelet()
  expect(shown()).toContain('共1天2090-06-10 20:00开始时间 2090-06-11 20:00结束时间')
  expect(fees()).toEqual(['车辆租金:90.00元', '骑行意外险:10.00元', '车损险:15.00元', '全盔20.00元', '长租折扣9折', '共计:135.00元'])

  await pick('结束时间', new Date(2090, 5, 10, 23))
  expect(fees()).toEqual(['车辆租金:50.00元', '全盔10.00元', '共计:60.00元'])
  await pick('结束时间', new Date(2090, 5, 10, 20))
  expect([toast.asked, fees().at(-1)]).toEqual([[['结束时间应大于开始时间']], '共计:60.00元'])

  await tap('确认申请')
  expect(sentTo(applyForReletMakeUpMoney)).toEqual([{ orderId: running, lbReturnTime: '2090-06-10 23:00:00', practicalMoney: '60.00', type: '2' }])
  // Refused: the terms are read again, and the choice stays.
  expect([toast.asked.at(-1), sentTo(applyForRelet).length, fees().at(-1)]).toEqual([['金额已变更'], 2, '共计:60.00元'])
})

test('who has no insurance can prolong a rental, too', async () => {
  fails(applyForRelet, answers({ ...week, insurances: null }))
  await openRelet()
  expect(fees()).toEqual(['车辆租金:90.00元', '全盔20.00元', '长租折扣9折', '共计:110.00元'])
})

test('a relet is paid by the way of the order, and nothing else is asked for meanwhile; then its owner agrees', async () => {
  await openRelet()
  const total = /[\d.]+/.exec(fees().at(-1)!)![0]
  const submit = screen().getByText('确认申请')
  submit.click()
  await tap(submit)
  await tap(screen().getByText('结束时间'))
  expect([sentTo(applyForReletMakeUpMoney).length, pickDate.asked.length, pay.asked[0]![0]]).toEqual([1, 0, 'wxpay'])
  expect(document.querySelector('.stand-in')!.textContent).toContain(`¥${total}`)
  await tap('支付失败')
  expect([shownPage(), toast.asked.at(-1)]).toEqual(['pageB/order/continue', ['支付失败']])

  await tap(submit)
  await tap('支付成功')
  await new Promise(resolve => setTimeout(resolve))
  await calm()
  expect([shownPage(), toast.asked.at(-1)]).toEqual(['pages/index/index', ['支付成功', { icon: 'success' }]])

  await open('pageB/order/continue', { orderID: running, people: '1' }, { as: people.owner })
  expect(fees().at(-1)).toBe(`共计:${total}元`)
  await tap('同意续租')
  expect((await getOrderInfo({ orderId: running })).result.order.lbStatus).toBe(6)
})

test.each([
  ['pageB/order/continue', '确认申请', applyForRelet],
  ['pageB/order/editTime', '确认更改', queryUpdateOrderTime],
] as const)('%s has nothing to send before its data are there', async (page, button, request) => {
  fails(request, 'offline')
  await open(page, { orderID: running }, { as: people.rider })
  expect(screen().queryByText(button)).toBeNull()
  expect(shown()).toContain('加载失败')
})

test('a period that is taken leads to when that is', async () => {
  fails(applyForReletMakeUpMoney, refusal('', 789))
  await openRelet()
  await tap('确认申请')
  expect([pay.asked, toast.asked]).toEqual([[], []])
  await tap('不可租时间')
  expect(openPage.asked).toEqual([['pageE/bkzTime', { vid: '2003' }]])
})

test('whoever has left does not pay', async () => {
  fails(applyForReletMakeUpMoney, answers({ prepayid: 'x' }))
  await openRelet()
  screen().getByText('确认申请').click()
  pressBack()
  await calm()
  expect([sentTo(applyForReletMakeUpMoney).length, pay.asked]).toEqual([1, []])
})

/** An order of 6 days from 2090-06-01 for which the owner had made a price of 500 instead of 600 yuan. */
async function openCheap(order: Partial<OrderEntity> = {}) {
  await openChange()
  const { result } = await queryUpdateOrderTime({ orderId: accepted })
  const lbOrder: OrderEntity = {
    ...result.lbOrder, lbCollectionTime: '2090-06-01 08:00', lbReturnTime: '2090-06-07 08:00', lbVehicleRent: 100, lbVehicleSumRent: 500,
    lbIfCarDamageInsurance: 2, lbIfCarDamageInsuranceNum: 2, lbIfCarDamageUnitPrice: 10, lbIfCarDamageInsuranceMoney: 140, lbIfRidingInsurance: 1, ...order,
  }
  const terms: PeriodTerms = { ...result, lbOrder, lbOrderRidingEquipments: week.lbRidingEquipment, lbIfDiscounts: 1 }
  fails(queryUpdateOrderTime, answers(terms))
  fails(renterChangeTime, answers({ orderInfo: 'order text' }))
  await openChange()
}

test('another period shows the difference to what was paid; an unchanged one costs nothing', async () => {
  await openCheap()
  expect(fees()).toEqual([])
  await pick('结束时间', new Date(2090, 5, 8, 8))
  expect([shown().includes('补费'), fees()]).toEqual([true, ['车辆租金:200.00元', '车损保障:20.00元', '全盔:20.00元', '共计:240.00元']])
  await pick('结束时间', new Date(2090, 5, 3, 8))
  expect([shown().includes('退款'), fees().at(-1)]).toEqual([true, '共计:-460.00元'])
  await pick('结束时间', new Date(2090, 5, 7, 8))
  expect([/补费|退款/.test(shown()), fees().at(-1)]).toEqual([false, '共计:0.00元'])
  await pick('开始时间', new Date(2090, 5, 7, 9))
  await pick('结束时间', new Date(2090, 5, 1, 7))
  expect(toast.asked).toEqual([['开始时间应小于结束时间'], ['结束时间应大于开始时间']])
})

test.each([
  [8, '240.00', 1, '支付成功', 0],
  [3, '-460.00', 0, '更改申请已提交', 500],
  [undefined, '0.00', 0, '更改申请已提交', 500],
])('an end on day %s sends %s, pays %i times and shows the order', async (day, payMoney, payments, text, wait) => {
  await openCheap()
  if (day) await pick('结束时间', new Date(2090, 5, day, 8))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  pay.answers('paid')
  await tap('确认更改')
  await tap('确认更改')
  const returnTime = `2090-06-0${day ?? 7} 08:00:00`
  expect(sentTo(renterChangeTime)).toEqual([{ orderId: accepted, collectionTime: '2090-06-01 08:00:00', returnTime, payMoney, type: '2' }])
  expect([pay.asked.length, toast.asked.at(-1)![0], shownPage()]).toEqual([payments, text, wait ? 'pageB/order/editTime' : 'pageB/order/orderInfo'])
  vi.advanceTimersByTime(wait)
  await calm()
  expect(shownPage()).toBe('pageB/order/orderInfo')
})

test('insurances need a day\'s notice, and the owner can be asked first', async () => {
  await openCheap()
  await pick('开始时间', new Date())
  choose.answers(true, false)
  await tap('确认更改')
  expect([toast.asked, sentTo(renterChangeTime)]).toEqual([[['当天起租，不允许选择任何保险']], []])
  await tap('确认更改')
  expect(shownPage()).toBe('pageA/talk/talk')
})
