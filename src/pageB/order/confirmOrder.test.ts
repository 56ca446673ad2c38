import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { bikes } from '../../../server/seed/vehicles'
import { generateOrder, selectAffirmOrder, type BookingData } from '../../api/order'
import { choose, toast } from '../../platform/dialogs'
import { openPage, pressBack } from '../../platform/pages'
import { pay } from '../../platform/payment'
import { pickDate } from '../../platform/datePicker'
import { choosePayment } from '../../shared/orders/payFor'

const openBooking = (vehicleId = bikes.full) => open('pageB/order/confirmOrder', { vehicleId }, { as: people.rider })
const shown = () => front().textContent.replace(/\s+/g, ' ')
const toPay = () => /实付:([\d.]+)元/.exec(shown())?.[1]
const period = () => [...front().querySelectorAll('.times b')].map(time => time.textContent)
const insurance = (label: string) => screen().getByRole('switch', { name: label })
const isBought = (label: string) => insurance(label).getAttribute('aria-checked') === 'true'

async function pick(which: '开始时间' | '结束时间', ...time: [number, number, number, number?, number?]) {
  pickDate.answers(new Date(...time))
  await tap(which)
}

const order = { orderId: '77', orderInfo: 'order text', prepayid: 'order text', timestamp: '1' }
const takesOrders = () => fails(generateOrder, { body: { code: 200, message: '', result: order } })

test('who can’t have the motorcycle learns it before filling the form', async () => {
  await openBooking(bikes.usedForSale)
  expect([shown(), screen().getByText('提交订单')]).toEqual([expect.stringContaining('该车辆仅供出售'), expect.objectContaining({ disabled: true })])
})

test('three days over New Year with gear and two insurances: what is shown is sent, paid and found in the order', async () => {
  await openBooking()
  await pick('开始时间', 2090, 11, 31, 23)
  await pick('结束时间', 2091, 0, 3, 23)
  expect(period()).toEqual(['12月31日 23:00', '01月03日 23:00'])
  await tap('去选择')
  for (const name of ['骑行手套', '全盔', '确定选择']) await tap(name)
  await tap(insurance('骑行意外险'))
  for (let i = 0; i < 2; i++) await tap(front().querySelector<HTMLElement>('.van-stepper__plus')!) // two copies are the most
  await tap(insurance('第三者险'))
  expect(shown()).toMatch(/共3天.*3天=984\.00元.*8000元.*1500元.*8元\/天24\.00元.*20元\/天60\.00元.*共80\.00元.*共48\.00元.*需要支付:10696\.00元.*可抵扣1500元.*实付:9196\.00元/)

  await tap('提交订单')
  await tap('同意合同')
  await tap('提交订单')
  expect([toast.asked, choosePayment.asked]).toEqual([[['请仔细阅读《摩托车租赁合同》并勾选']], [['剩余（9196.00元待支付）请选择']]])
  await tap('支付宝支付')
  expect(sentTo(generateOrder)).toEqual([{
    vehicleId: bikes.full, userId: people.rider, orderKey: expect.stringMatching(new RegExp(`^${people.rider}_\\d{13}$`)), type: '2',
    collectionTime: '2090-12-31 23:00:00', returnTime: '2091-01-03 23:00:00', practicalMoney: '9196.00',
    ifRidingInsurance: '2', ifRidingInsuranceNum: '2', ifCarDamageInsurance: '1', ifCarDamageInsuranceNum: '1',
    ifThreeInsurance: '2', ifThreeInsuranceNum: '1', ifDaoqiangInsurance: '1', ifDaoqiangInsuranceNum: '1',
    ifRidingEquipment: '2', ridingEquipmentids: '20012,20011',
    ifRidingInsurancePlatform: '2', ifCarDamageInsurancePlatform: '2', ifThreeInsurancePlatform: '2', ifDaoqiangInsurancePlatform: '2',
  }])
  expect(document.querySelector('.stand-in')!.textContent).toContain('¥9196.00')
  await tap('取消')
  expect(shownPage()).toBe('pageB/order/orderInfo')
  expect(shown()).toMatch(/待支付.*支付宝支付.*=984元.*8000元.*1500元.*的转入.*骑行手套24元.*全盔60元.*骑行意外险 80元.*第三者险 48元/)
})

test('the end follows a begin behind it, and never lies before it', async () => {
  await openBooking()
  await pick('开始时间', 2090, 11, 31, 10)
  expect(period()).toEqual(['12月31日 10:00', '01月01日 10:00'])
  await pick('结束时间', 2090, 11, 31, 9, 59)
  expect([toast.asked, period()[1]]).toEqual([[['结束时间应大于开始时间']], '01月01日 10:00'])
  await pick('结束时间', 2090, 11, 31, 10)
  expect(shown()).toContain('共1天')
  expect(pickDate.asked.at(-1)![0].value).toEqual(new Date(2091, 0, 1, 10)) // the end's own year
})

test('on the day of the begin no insurance is taken, two are dropped, and each can be given up', async () => {
  await openBooking()
  await tap(insurance('骑行意外险'))
  expect([toast.asked, isBought('骑行意外险')]).toEqual([[['当天起租，不允许选择任何保险']], false])
  await pick('开始时间', 2090, 5, 1)
  for (const label of ['骑行意外险', '摔车保障', '盗抢险']) await tap(insurance(label))
  expect(toast.asked.at(-1)![0]).toBe('摔车保障：赔偿额5000元，以车主保单赔付范围及条款约定为准 ')
  expect(shown()).toContain('及《摔车保障服务协议》')
  const now = new Date()
  await pick('开始时间', now.getFullYear(), now.getMonth(), now.getDate(), 23, 59)
  expect(['骑行意外险', '摔车保障', '盗抢险'].map(isBought)).toEqual([false, false, true])
  await tap(insurance('盗抢险'))
  expect(isBought('盗抢险')).toBe(false)
})

test('what the owner does not offer is not shown', async () => {
  const data = (await selectAffirmOrder({ id: bikes.full, userId: people.rider })).result
  const without: Partial<BookingData> = { equipmentState: 2, vehicleAccident: 0, vehicleInsurance: 0, userDeposit: 0 }
  fails(selectAffirmOrder, { body: { code: 200, message: '', result: { ...data, ...without } } })
  await openBooking()
  expect(shown()).not.toMatch(/骑行装备|骑行意外险|摔车保障|增值保障|长租折扣|检测违章押金/)
  expect(shown()).toMatch(/第三者险.*盗抢险/)
  await pick('结束时间', 2099, 0, 1)
  expect(shown()).toMatch(/长租折扣折扣7折/)
})

test('without the booking data there is nothing to order', async () => {
  fails(selectAffirmOrder, 'offline')
  await openBooking()
  expect(screen().queryByText('提交订单')).toBeNull()
  expect(shown()).toContain('加载失败')
})

test('one order however fast the taps; a refused one can be tried again after ten seconds under the same key', async () => {
  fails(generateOrder, refusal('金额已变化，请重新确认', 506))
  await openBooking()
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] })
  await tap('同意合同')
  const submit = screen().getByText('提交订单')
  submit.click()
  await tap(submit)
  const way = document.querySelector<HTMLElement>('.payment-ways button')!
  way.click()
  await tap(way)
  expect([choosePayment.asked.length, sentTo(generateOrder).length]).toEqual([1, 1])
  expect(toast.asked).toEqual([['金额已变化，请重新确认']])
  expect(sentTo(selectAffirmOrder)).toHaveLength(2)

  choosePayment.answers('wxpay')
  vi.advanceTimersByTime(9999)
  await tap(submit)
  expect(sentTo(generateOrder)).toHaveLength(1)
  vi.advanceTimersByTime(1)
  await calm()
  await tap(submit)
  const [first, second] = sentTo(generateOrder)
  expect([second!.orderKey, second!.type]).toEqual([first!.orderKey, '3'])
})

test.each([
  [1234, '起租天数', 'pageA/carDetail/carDetail'],
  [789, '不可租时间', 'pageE/bkzTime'],
])('code %i leads to what the rider must know', async (code, button, page) => {
  fails(generateOrder, refusal('', code))
  await open('pageA/carDetail/carDetail', { vehicleId: bikes.full }, { as: people.rider })
  void openPage('pageB/order/confirmOrder', { vehicleId: bikes.full })
  await calm()
  choosePayment.answers('alipay')
  await tap('同意合同')
  await tap('提交订单')
  expect([choose.asked.length, toast.asked.length]).toEqual([1, 0])
  await tap(button)
  expect(shownPage()).toBe(page)
})

test.each([
  ['paid', true], ['channelNotReady', false], ['failed', false],
] as const)('a payment that ends as "%s" leads to the order', async (outcome, isPraised) => {
  takesOrders()
  await openBooking()
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] })
  choosePayment.answers('wxpay')
  pay.answers(outcome)
  await tap('同意合同')
  await tap('提交订单')
  expect(toast.asked.some(([text]) => text === '支付成功')).toBe(isPraised)
  vi.advanceTimersByTime(isPraised ? 1499 : 0)
  expect(openPage.asked).toHaveLength(isPraised ? 0 : 1)
  vi.advanceTimersByTime(1)
  expect(openPage.asked).toEqual([['pageB/order/orderInfo', { orderId: '77', userType: '0' }]])
})

test('a phone that loads the app anew at the end of the payment shows the order, not the form once more', async () => {
  takesOrders()
  await openBooking()
  choosePayment.answers('wxpay')
  pay.answers('paid')
  await tap('同意合同')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('提交订单')
  vi.useRealTimers()
  await reload()
  expect([shownPage(), location.hash]).toEqual(['pageB/order/orderInfo', expect.stringContaining('orderId=77')])
})

test('"back" closes the payment ways and keeps the page', async () => {
  await openBooking()
  await tap('同意合同')
  await tap('提交订单')
  pressBack()
  await calm()
  expect([shownPage(), sentTo(generateOrder).length, toPay()]).toEqual(['pageB/order/confirmOrder', 0, '8328.00'])
})

test('whoever has left while the order was sent is not asked to pay', async () => {
  takesOrders()
  await open('pageA/sellDetail/sellDetail', { id: bikes.full }, { as: people.rider })
  void openPage('pageB/order/confirmOrder', { vehicleId: bikes.full })
  await calm()
  choosePayment.answers('alipay')
  await tap('同意合同')
  screen().getByText('提交订单').click()
  pressBack()
  await calm()
  expect([shownPage(), sentTo(generateOrder).length, pay.asked.length]).toEqual(['pageA/sellDetail/sellDetail', 1, 0])
})

test('a reply that lacks the order is told as a failure', async () => {
  fails(generateOrder, { body: { code: 200, message: '' } })
  await openBooking()
  choosePayment.answers('wxpay')
  await tap('同意合同')
  await tap('提交订单')
  expect([toast.asked, pay.asked.length, shownPage()]).toEqual([[['网络连接失败']], 0, 'pageB/order/confirmOrder'])
})
