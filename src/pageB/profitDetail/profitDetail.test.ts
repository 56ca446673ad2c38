/*
 * Gives an area partner's earnings page prepared replies and reads the cards it draws, then
 * follows the list of a single rate to the filter page and back. The cards all stem from one row,
 * varied only in its type, so lines() can build the expected text from the rate alone.
 */
import { expect, test } from 'vitest'
import { calm, fails, front, open, sentTo, shownPage, tap, toEnd } from '../../../tests/support/app'
import { partnerId, people } from '../../../server/seed'
import { selectEarningsById, selectEarningsTypeList, type PartnerEarning } from '../../api/partner'
import { goBack } from '../../platform/pages'
import { useStore } from '../../store'

const partner = { as: people.partner, partnerId }
const row: PartnerEarning = {
  earningstype: 2, createTime: '2021-11-05 09:00:00', ordernumber: 'A1', carname: '铁雀', carusername: '方明', renttime: '2021-10-28 10:00至2021-11-04 10:00',
  rentmoney: 336, supermileage: 0, overfee: 68, totalearnings: 33.6,
}
const cards = () => [...front().querySelectorAll('.earning-card')].map(card => card.textContent)
const lines = (rate: string) => `订单编号：A1所租车辆：铁雀所属车主：方明租用时间：${row.renttime}车辆租金：336收益比例：${rate}超里程费：0超时费用：68最终收益：33.6`

test('a partner reads what each rate has brought, and each rental: of thousands no more than are looked at', async () => {
  // Type 4 has no rate and must still get a card. With 2003 rows in one reply, the page draws 10
  // and adds 10 when its end is reached.
  const sourceList = [row, { ...row, earningstype: 3 }, { ...row, earningstype: 4 }, ...Array<PartnerEarning>(2000).fill(row)]
  // One sum is null and the one for 40% is absent; both have to read as 0元.
  fails(selectEarningsById, { body: { code: 200, result: { totalEarnings: 33.6, fiveEarnings: null, tenEarnings: 33.6, sourceList } } })
  await open('pageB/profitDetail/profitDetail', {}, partner)
  expect(front().textContent).toMatch(/33\.6（元）当前收益：5%收益：0元查看10%收益：33\.6元查看40%收益：0元查看/)
  // 0511月 is day 05 and month 11, taken from createTime.
  expect(cards().slice(0, 3)).toEqual([`车辆收益0511月${lines('10%')}`, `租客收益0511月${lines('40%')}`, `车辆收益0511月${lines('')}`])
  expect(cards()).toHaveLength(10)
  await toEnd()
  expect(cards()).toHaveLength(20)

  fails(selectEarningsById, { body: { code: 200, result: { totalEarnings: null } } })
  await open('pageB/profitDetail/profitDetail', {}, partner)
  expect(front().textContent).toMatch(/数据：提现>（元）.*暂无数据~ $/)
})

test('the list of a rate has the day of the rental, and what the partner’s lists are narrowed to', async () => {
  fails(selectEarningsTypeList, { body: { code: 200, result: { list: [row] } } })
  await open('pageB/profitDetail/profitDetail', {}, partner)
  await tap(front().querySelectorAll<HTMLElement>('li button')[1]!)
  expect(document.body.textContent).toContain('10%收益时间不限')
  // Here the day is that of the rental's start, 28 October, not the 5 November of createTime.
  expect(cards()).toEqual([`车辆收益2810月${lines('10%')}`])

  await tap('搜索')
  expect(shownPage()).toBe('pageD/select/select')
  // Stands in for a choice made on the filter page. Going back makes the list ask again from page
  // 1, with startTime sent as stateTime.
  useStore().SET_TIMECITY({ startTime: '2021-10-01', endTime: '2021-10-31', cityName: '' })
  goBack()
  await calm()
  const sent = { id: partnerId, page: '1', size: '10', earningstype: '2' }
  expect(sentTo(selectEarningsTypeList)).toEqual([
    { ...sent, stateTime: '', endTime: '', cityName: '' }, { ...sent, stateTime: '2021-10-01', endTime: '2021-10-31', cityName: '' },
  ])
})
