import { beforeEach, expect, test } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap } from '../../../tests/support/app'
import { phone } from '../../../tests/support/phone'
import { orderIn } from '../../../server/seed/orders'
import { people } from '../../../server/seed/people'
import { consentOrder, getOrderInfo, sellCar, type OrderDetail, type OrderEntity } from '../../api/order'
import { confirm, toast } from '../../platform/dialogs'
import { goBack, openPage, pressBack } from '../../platform/pages'

/** Returned, with its violation deposit still held. */
const returned = orderIn(16)
const shown = () => front().textContent.replace(/\s+/g, ' ')
const openOrder = (userType: string, as: string, orderId = returned) => open('pageB/order/orderInfo', { orderId, userType }, { as })

let real: OrderDetail
beforeEach(async () => {
  await openOrder('0', people.rider)
  real = (await getOrderInfo({ orderId: returned })).result
})

/** The order as it would be with these values. */
async function openWith(order: Partial<OrderEntity>, userType = '0', more: Partial<OrderDetail> = {}) {
  fails(getOrderInfo, { body: { code: 200, message: '', result: { ...real, ...more, order: { ...real.order, ...order } } } })
  await openOrder(userType, people.rider)
}

test.each([
  [1, '0', '订单详情待支付订单已生成，请及时付款', '未支付'],
  [4, '1', '订单详情拒绝改价成功', '未支付'],
  [12, '0', '订单详情已取消订单取消了，从新下单吧', '共计退还：88.5元'],
  [14, '1', '交易成功待同意订单已经生成，是否同意', '未退还'],
  [23, '0', '交易成功更改时间如果商家拒绝更改', '订单状态:待同意更改时间'],
  [23, '1', '交易成功改时间申请', '订单状态:改时间申请'],
  [99, '0', '交易成功待开发待开发', '订单状态:待开发'],
])('status %i for %s reads "%s" and "%s"', async (lbStatus, userType, headline, more) => {
  await openWith({ lbStatus, lbTenantRefund: 88.5, lbIllegalDepositIf: 2, lbIllegalDepositType: 1 }, userType)
  expect(shown()).toContain(headline)
  expect(shown()).toContain(more)
})

test('an order that comes without its facts can be asked for again', async () => {
  fails(getOrderInfo, { body: { code: 200, message: '', result: {} } })
  await openOrder('0', people.rider)
  expect(shown()).toContain('加载失败，点击重试')
})

test('a refused order tells what comes back, whether it has a sum for that or not', async () => {
  const refused = { lbStatus: 15, lbDeposit: 3000, lbIllegalDeposit: 1500 }
  await openWith({ ...refused, lbTenantRefund: null })
  expect(shown()).toContain('共计退还：4500.00元')
  await openWith({ ...refused, lbTenantRefund: 4920 })
  expect(shown()).toContain('共计退还：4920元')
})

test('after the return the real time and its charge count', async () => {
  const times = { lbCollectionTime: '2026-12-31 23:00', lbReturnTime: '2027-01-02 23:00', lbOwnerRealityReturnTime: '2027-01-03 00:30' }
  const late = { lbVehicleSumRent: 200.1, lbIfOvertimeOutrange: 2, lbIfOvertimeOutrangeMoney: 0.2, lbIfOvertimeNum: '1小时', lbIfOvertimePrice: 0.2 }
  await openWith({ ...late, lbStatus: 11 }, '0', times)
  expect(shown()).toMatch(/共2天1小时30分钟共计：200\.3元.*2027-01-03 00:30:00实际还车时间.*超时费用0\.2元.*-0\.2元/)
  await openWith({ ...late, lbStatus: 10 }, '0', times)
  expect(shown()).toMatch(/共2天0小时0分钟共计：200\.1元.*2027-01-02 23:00:00结束时间/)
  await openWith({ ...late, lbStatus: 11 }, '0', { ...times, lbOwnerRealityReturnTime: '2026-12-30 08:00' })
  expect(shown(), 'returned before it was to begin').toContain('共0天0小时0分钟')
  await openWith({}, '0', { lbCollectionTime: undefined, lbOwnerRealityReturnTime: null })
  expect(shown()).toMatch(/共--共计：\d+元--开始时间/)
})

test('what the order has not is not shown; pictures open by their kind', async () => {
  const none = { lbRenterVehicleMileage: 0, lbOwnerVehicleMileage: null, lbIfRidingInsuranceMoney: 0, lbIllegalDepositIf: null }
  await openWith(none, '0', { equipments: [] })
  expect(shown()).not.toMatch(/骑行装备|骑行意外险|查看保障详情|超程超时|取车还车|车损照片|核实租户信息|的转入|未退还/)
  await openWith({ ...none, lbRenterVehicleMileage: 6200, lbOwnerEquipmentImg: 'a,b', lbIllegalDepositIf: 1 })
  expect(shown()).toMatch(/来自<摩托订单 >的转入.*取车里程6200公里/)
  for (const link of screen().getAllByText('查看')) {
    await tap(link)
    pressBack()
    await calm()
  }
  expect(openPage.asked).toEqual(['1', '6'].map(vid => ['pageE/photo', { orderId: returned, vid }]))
})

test('whoever comes back to an order reads what its owner has done meanwhile', async () => {
  const orderId = orderIn(14)
  await openOrder('0', people.rider, orderId)
  expect(shown()).toContain('待车主同意')
  void openPage('pageE/photo', { orderId, vid: '1' })
  await calm()
  await (await phone(people.owner))(consentOrder, { orderId })
  await goBack()
  await expect.poll(shown).toContain('待取车')
})

test('"back" leads to the orders of the same side, not to the page below', async () => {
  await open('pages/order/order', {}, { as: people.rider })
  await tap('出租')
  void openPage('pageA/sellDetail/sellDetail', { id: '2001' })
  await calm()
  void openPage('pageB/order/orderInfo', { orderId: returned, userType: '0' })
  await calm()
  pressBack()
  await calm()
  expect([shownPage(), screen().getByRole('tab', { name: '租车' }).getAttribute('aria-selected')]).toEqual(['pages/order/order', 'true'])
})

test('the owner sells the motorcycle to the tenant once', async () => {
  fails(sellCar, refusal('', 200))
  const sellable = { vehicle: { ...real.vehicle, lbIfRentableVendibility: 2, lbVehicleSale: 0 } }
  await openWith({}, '0', sellable)
  expect(screen().queryByText('把车卖给他')).toBeNull()
  await openWith({ lbStatus: 9 }, '1', sellable)
  expect(screen().queryByText('把车卖给他')).toBeNull()
  await openWith({}, '1', sellable)
  await tap('把车卖给他')
  await tap('我在想想')
  expect(sentTo(sellCar)).toEqual([])
  confirm.answers(true)
  fails(getOrderInfo, { body: { code: 200, message: '', result: { ...real, vehicle: { ...sellable.vehicle, lbVehicleSale: 1 } } } })
  await tap('把车卖给他')
  expect([sentTo(sellCar), toast.asked]).toEqual([[{ orderId: returned }], [['操作成功']]])
  expect(screen().queryByText('把车卖给他')).toBeNull()
})

test('a stranger sees nothing of it, and a failed load can be tried again', async () => {
  await openOrder('0', people.nurse)
  expect(shown()).not.toContain('车牌号码')
  fails(getOrderInfo, 'offline')
  await openOrder('0', people.rider)
  expect(shown()).toContain('加载失败，点击重试')
})
