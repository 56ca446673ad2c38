import { expect, test } from 'vitest'
import { fails, front, open, tap, toEnd } from '../../../tests/support/app'
import { people } from '../../../server/seed'
import { ownerEarningsList, selectOwnerEarnings, type OwnerEarning } from '../../api/earnings'
import { earningLines } from './earningLines'

const rental: OwnerEarning = {
  cartype: 1, createTime: '2021-03-06 11:20:00', ordernum: '1', vehiclename: '铁雀', lbVehiclePlate: '京B·1', uploadPeopleName: '陈家树', lbName: '林远',
  lbIdCard: '110101197601010001', totalgold: 90, servicefee: 8.8, lbCollectionTime: '2021-03-05 10:00:00', lbReturnTime: '2021-03-06 10:00:00',
  rentgold: 100, cyclequip: 0, appreciation: 0, discount: 0, timeoutgold: 0, superprocess: 0, lb_refund_money: null, cargold: 0,
}
const always = '车牌号：京B·1 订单编号：1'

test.each([
  ['a rental', {}, `${always} 所租车辆：铁雀 所属人员：陈家树 租客信息：林远 1101011976****0001 订单时间：2021-03-05 10:00至2021-03-06 10:00 `
    + '车辆租金：100元 骑行装备：0元 增值保障：0元 超时费用：0元 超里程费用：0元 退款收益：0元 平台服务费：8.8元 最终收益：90元'],
  ['a sale', { cartype: 2, cargold: 90, lbIdCard: '' },
    `${always} 所售车辆：铁雀 售出时间：2021-03-06 11:20:00 所属人员：陈家树 买家信息：林远  成交金额：90元 最终收益：90元`],
  ['something else', { cartype: 3 }, `${always} 所属人员：陈家树 最终收益：90元`],
])('the card of %s', (_, changes, text) => {
  expect(earningLines({ ...rental, ...changes }).map(line => line.join('')).join(' ')).toBe(text)
})

test('a long rent’s discount shows in tenths', () => {
  expect([8, 9.5].map(discount => earningLines({ ...rental, discount }).find(([caption]) => caption === '长租折扣：')?.[1])).toEqual(['8.0折', '9.5折'])
})

test('an owner reads how much there is and where it comes from, page by page', async () => {
  await open('pageD/ownerEarnings/ownerEarnings', {}, { as: people.owner })
  const { result } = await selectOwnerEarnings({ userId: people.owner })
  expect(front().textContent).toContain(`${result.earningsAchieve}(元)可提现金额：全部收益：${result.earningsAll}(元)当前冻结：${result.earningsMarch}(元)`)
  await toEnd()
  const { total } = (await ownerEarningsList({ userId: people.owner, pageNum: 0, pageSize: 10 })).result
  expect(front().querySelectorAll('.earning-card')).toHaveLength(total)
  expect(front().textContent).toMatch(/已经没有更多了$/)

  // What an order brings later is an earning of its own.
  fails(ownerEarningsList, { body: { code: 200, result: { total: 2, list: [rental, { ...rental, createTime: '2021-03-07 09:00:00', totalgold: 57 }] } } })
  await open('pageD/ownerEarnings/ownerEarnings', {}, { as: people.owner })
  expect(front().textContent).toMatch(/最终收益：90元.*最终收益：57元/)
  fails(ownerEarningsList)

  await open('pageD/ownerEarnings/ownerEarnings', {}, { as: people.student })
  expect(front().textContent).toContain('0(元)可提现金额：全部收益：0(元)当前冻结：0(元)暂无数据~')
  fails(selectOwnerEarnings, { body: { code: 200, result: { earningsAll: 5, earningsMarch: null } } })
  await open('pageD/ownerEarnings/ownerEarnings', {}, { as: people.student })
  expect(front().textContent).toContain('0(元)可提现金额：全部收益：5(元)当前冻结：0(元)')
  fails(ownerEarningsList, 'offline')
  await open('pageD/ownerEarnings/ownerEarnings', {}, { as: people.owner })
  fails(ownerEarningsList)
  await tap('加载失败，点击重试')
  expect(front().querySelectorAll('.earning-card').length).toBeGreaterThan(5)
})
