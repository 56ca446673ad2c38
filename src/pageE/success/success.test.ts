import { eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed/people'
import { orderIn } from '../../../server/seed/orders'
import { purchaseIn } from '../../../server/seed/purchases'
import { purchases } from '../../../server/tables'
import { createChatRoom } from '../../api/chat'
import {
  buyUsedCar, immediatelyBuyCar, ownerAgreeGetCar, rentCancelOrder, selectOrderDetails, selectSecondVehicle,
} from '../../api/usedCar'
import { confirm, toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { pay } from '../../platform/payment'
import { purchaseStatus as at } from '../../shared/orders/purchaseStatus'
import { useStore } from '../../store'

const shown = () => front().textContent.replace(/\s+/g, ' ')

test('a motorcycle is bought with the rent of an earlier rental, until the payment succeeds', async () => {
  const orderId = orderIn(11)
  await open('pageE/confirmOrder/confirmOrder', { buy: '1', vehicleid: '2010', orderId }, { as: people.rider })
  expect(sentTo(selectSecondVehicle)).toEqual([{ vehicleid: '2010', userid: people.rider, orderId }])
  expect(shown()).toMatch(/车辆价格23800元.*租金总额336元.*购车享租金1折.*-302\.4元.*需付:23497\.60元/)

  await tap('提交订单')
  expect(toast.asked).toEqual([['请先同意租赁合约']])
  await tap('同意合同')
  pay.answers('failed', 'channelNotReady')
  await tap('提交订单')
  await tap('支付宝支付')
  // Perhaps somebody else was faster.
  expect([toast.asked.at(-1), sentTo(selectSecondVehicle).length, shownPage()]).toEqual([['支付失败'], 2, 'pageE/confirmOrder/confirmOrder'])
  await tap('提交订单')
  await tap('微信支付')
  expect(sentTo(buyUsedCar)).toEqual(['2', '3'].map(type => ({ orderId, surplusMoney: '23497.60', type })))
  expect([toast.asked.length, shownPage()]).toEqual([2, 'pageE/success/success'])
  expect(db.select().from(purchases).where(eq(purchases.lbVehicleId, '2010')).all().filter(({ lbStatus }) => lbStatus === at.unpaid)).toHaveLength(1)
})

test('without a rental only the price counts; a new one is seen before it is paid', async () => {
  await open('pageE/confirmOrder/confirmOrder', { buy: '0', vehicleid: '2109' }, { as: people.rider })
  expect(shown()).not.toContain('租金总额')
  await tap('同意合同')
  fails(immediatelyBuyCar, refusal('车辆价格已变更，请重新确认'))
  await tap('提交订单')
  await tap('支付宝支付')
  expect([toast.asked, sentTo(selectSecondVehicle).length, shownPage()]).toEqual([[['车辆价格已变更，请重新确认']], 2, 'pageE/confirmOrder/confirmOrder'])

  fails(immediatelyBuyCar)
  await tap('提交订单')
  await tap('支付宝支付')
  expect(sentTo(immediatelyBuyCar).at(-1)).toEqual({ vehicleId: '2109', type: '2', money: '19600', userId: people.rider })
  await tap('支付成功')
  expect(toast.asked.at(-1)).toEqual(['支付成功', { icon: 'success' }])
  expect([shownPage(), shown()]).toEqual(['pageE/success/success', expect.stringMatching(/购买成功请您联系车主.*支付宝.*待车主同意取车.*19600元.*购车款由平台保管/)])
})

test('who can’t have the motorcycle learns it before paying', async () => {
  await open('pageE/confirmOrder/confirmOrder', { buy: '0', vehicleid: '2010' }, { as: people.owner })
  expect(shown()).toContain('不能购买自己的车辆')
  expect(screen().getByText('提交订单')).toHaveProperty('disabled', true)
})

const openPurchase = (status: number, as: string) =>
  open('pageE/success/success', { orderId: purchaseIn(status), ifCarOwner: as === people.owner ? '1' : '0' }, { as })

test.each([
  [at.unpaid, ['删除订单', '立即支付'], []],
  [at.paid, ['取消订单', '联系车主'], ['退掉此单', '同意取车']],
  [at.agreed, ['取消订单', '确认取车'], ['联系顾客']],
  [at.completed, ['删除订单', '联系车主'], ['删除订单', '联系顾客']],
  [at.refused, ['删除订单', '联系车主'], ['删除订单', '联系顾客']],
  [at.cancelled, ['删除订单', '联系车主'], ['删除订单', '联系顾客']],
])('at %i each side has its buttons', async (status, ofBuyer, ofSeller) => {
  for (const [as, buttons] of [[people.rider, ofBuyer], [people.owner, ofSeller]] as const) {
    await openPurchase(status, as)
    expect([...front().querySelectorAll('.bottom-bar button')].map(button => button.textContent.trim())).toEqual(buttons)
  }
})

test('a step leaves the page; one that comes too late shows how the purchase stands', async () => {
  await openPurchase(at.paid, people.owner)
  fails(ownerAgreeGetCar, refusal('订单状态已变更，请查看最新状态', 506))
  await tap('同意取车')
  expect([toast.asked, sentTo(selectOrderDetails).length]).toEqual([[['订单状态已变更，请查看最新状态']], 2])
  fails(ownerAgreeGetCar)

  await open('pages/order/order', {}, { as: people.rider })
  void openPage('pageE/success/success', { orderId: purchaseIn(at.agreed), ifCarOwner: '0' })
  await calm()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  confirm.answers(true)
  for (const _ of ['double', 'tap']) screen().getByText('取消订单').click()
  await calm()
  expect([sentTo(rentCancelOrder), toast.asked.at(-1)]).toEqual([[{ orderId: purchaseIn(at.agreed) }], ['取消成功']])
  vi.advanceTimersByTime(500)
  await calm()
  expect(shownPage()).toBe('pages/order/order')
})

test('buyer and seller talk under the other one’s name, whosever the order bears', async () => {
  await openPurchase(at.completed, people.rider)
  const { result } = await selectOrderDetails({ orderId: purchaseIn(at.completed) })
  fails(selectOrderDetails, { body: { code: 200, message: '', result: { ...result, lb_wechat_nickname: '远方有风' } } })
  await openPurchase(at.completed, people.rider)
  expect(shown()).toContain('车主：老陈的车库')
  useStore().userTalkId = 'mt1001'
  await tap('联系车主')
  expect(sentTo(createChatRoom)).toEqual([{ UUID: 'mt1001', memberuuid: `mt${people.owner}` }])
  expect(openPage.asked.at(-1)).toEqual(['pageA/talk/talk', expect.objectContaining({ title: '老陈的车库' })])
})
