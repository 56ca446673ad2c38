import { expect, test } from 'vitest'
import { people } from '../../server/seed'
import { bikes } from '../../server/seed/vehicles'
import { orderIn } from '../../server/seed/orders'
import { calm, fails, front, open, refusal, sentTo, tap } from '../../tests/support/app'
import { Publisherrevenue } from '../api/activity'
import type { Endpoint } from '../api/endpoint'
import { selectOneCarEvaluate } from '../api/evaluate'
import { getHotList } from '../api/home'
import { queryProductComments, queryProductDetails, queryProductRecommend, queryStairclassify } from '../api/mall'
import { applyForRelet, getOrderInfo, selectAffirmOrder } from '../api/order'
import { selectEarningsTypeList } from '../api/partner'
import { carRidingEquipment, queryDeposit, queryOneByVehicleId } from '../api/user'
import { merchantIntroduce, selectVehicleStory, vehicleDetails } from '../api/vehicle'
import { carList } from '../api/vehicleList'
import { openPage } from '../platform/pages'
import type { PagePath } from '../pageTable'

test.each<[PagePath, Pick<Endpoint<never, unknown>, 'path'>, unknown, string]>([
  ['pageB/hisHistory/hisHistory', selectVehicleStory, { vehicleStory: { storyid: '1' } }, '最美的它'],
  ['pageB/RidingEquipment/RidingEquipment', selectAffirmOrder, {}, '暂无数据~'],
  ['pageE/shopIntroduce/shopIntroduce', merchantIntroduce, {}, 'C级商家'],
  ['pageE/bkzTime', vehicleDetails, {}, '不可租时间'],
  ['pageA/carComment/index', selectOneCarEvaluate, {}, '暂无评价~'],
  ['pageA/cyclyEquipList/cyclyEquipList', carRidingEquipment, null, '暂无数据~'],
  ['pageA/useCarRules/useCarRules', queryOneByVehicleId, null, '保险保障'],
  ['pageB/hisHistory/hisHistory', selectVehicleStory, null, '还没有人为它撰写故事'],
  ['pageD/deposit/deposit', queryDeposit, null, '车辆押金：0(元)违章押金：0(元)'],
  ['pageE/activeTX', Publisherrevenue, null, '查看其它可提现金额0提现记录'],
  ['pageB/profit/profit', selectEarningsTypeList, null, '暂无数据~'],
  ['pageB/order/continue', applyForRelet, { endTime: '2030-01-01 09:00', lbVehicleRent: 90, day: 1, hour: 0, insurances: {} }, '90.00元'],
])('%s is drawn from a reply without lists, or without anything', async (path, endpoint, result, text) => {
  fails(endpoint, { body: { code: 200, message: '', result } })
  await open(path, { id: '1', vid: '1', carId: '1', vehicleId: '1' })
  expect(front().textContent).toContain(text)
  expect(front().textContent).not.toMatch(/null|undefined|NaN|加载/)
})

test.each<[PagePath, Pick<Endpoint<never, unknown>, 'path'>]>([
  ['pages/index/index', getHotList],
  ['pageA/hotRent/hotRent', carList],
  ['pageA/carDetail/carDetail', vehicleDetails],
  ['pageB/RidingEquipment/RidingEquipment', selectAffirmOrder],
])('%s offers another try when a reply brings nothing', async (path, endpoint) => {
  for (const body of [{ code: 200, message: '' }, { code: 200, message: '', result: null }]) {
    fails(endpoint, { body })
    await open(path, { id: '1', vehicleId: '1' }, { as: people.rider })
    expect(front().textContent).toContain('加载失败，点击重试')
  }
})

test('a reply that lacks what the page is drawn from has failed, too; the next one may be whole', async () => {
  const order = { lbStatus: 8 }
  fails(getOrderInfo, { body: { code: 200, message: '', result: { order } } })
  await open('pageB/order/orderInfo', { orderId: orderIn(8), userType: '1' }, { as: people.owner })
  expect(front().textContent).toContain('加载失败，点击重试')
  fails(getOrderInfo, undefined)
  await tap('加载失败，点击重试')
  expect(front().textContent).toContain('核实租户信息')
})

test.each<[PagePath, Pick<Endpoint<never, unknown>, 'path'>, string]>([
  ['pageB/order/confirmOrder', selectAffirmOrder, '提交订单'],
  ['pageB/hisHistory/hisHistory', selectVehicleStory, '最美的它'],
  ['pageB/RidingEquipment/RidingEquipment', selectAffirmOrder, '全盔'],
])('%s says why it was refused, and may be whole at the next try', async (path, endpoint, text) => {
  fails(endpoint, refusal('系统繁忙'))
  await open(path, { id: bikes.full, vehicleId: bikes.full, carId: bikes.full }, { as: people.rider })
  expect(front().textContent).toContain('系统繁忙重试')
  fails(endpoint, undefined)
  await tap('重试')
  expect(front().textContent).toContain(text)
  expect(front().textContent).not.toContain('系统繁忙')
})

test('one "重试" is for all that has failed on the page, shown or not, and for nothing below it', async () => {
  const failing = [queryProductDetails, queryProductComments, queryProductRecommend]
  for (const endpoint of [...failing, queryStairclassify]) fails(endpoint, 'offline')
  await open('pageF/home/home')
  void openPage('pageF/shopDetail/shopDetail', { id: '7015', twoId: '' })
  await calm()
  for (const endpoint of [...failing, queryStairclassify]) fails(endpoint)
  await tap('加载失败，点击重试')
  expect(front().textContent).toMatch(/用户评价\(13\)/)
  expect([...failing, queryStairclassify].map(endpoint => sentTo(endpoint).length)).toEqual([2, 2, 2, 1])
})
