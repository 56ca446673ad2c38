import { expect, test } from 'vitest'
import { fails, front, open, sentTo, tap } from '../../../tests/support/app'
import { queryTenantableVendibilityCar } from '../../api/usedCar'
import { openPage } from '../../platform/pages'

const first = {
  lat: '39.93', lng: '116.42', page: '0', size: '12', type: '4',
  lb_vehicle_daily_rent_status: '1', lb_vehicle_deposit_type: '1', lb_displacement_type: '1', lb_vehicle_roll_out_price_type: '1',
  lb_vehicle_daily_rent_type: '4', lb_vehicle_type: '0', carSource: '0', lb_province: '', lb_county: '', lb_city: '北京市',
}

test.each<[string, string[], object, string]>([
  ['no sort that nobody has tapped, though the bar names the usual one', ['状态', '确定'], {}, '最新城市价格筛选'],
  ['sort, order and filter', ['状态', '距离最近', '确定', '价格', '租金由低到高', '确定', '筛选', '100~200/天', '商家车源', '确定'],
    { type: '3', lb_vehicle_daily_rent_type: '2', lb_vehicle_daily_rent_status: '3', carSource: '2' }, '距离最近城市价格筛选'],
  ['the order that was opened over the filter, which closes it', ['筛选', '价格', '确定'], {}, '状态城市价格筛选'],
])('sends %s', async (_, taps, chosen, bar) => {
  await open('pageE/rentAndSell/rentAndSell', { lat: '39.93', lng: '116.42', currentCity: '北京市' })
  expect(sentTo(queryTenantableVendibilityCar)).toEqual([first])
  for (const text of taps) await tap(text)
  expect(sentTo(queryTenantableVendibilityCar).at(-1)).toEqual({ ...first, ...chosen })
  expect(front().querySelector('.filter-bar')!.textContent.replace(/\s/g, '')).toBe(bar)
})

test('has what both forms have published', async () => {
  await open('pageE/rentAndSell/rentAndSell', { currentCity: '北京市' })
  openPage.answers(undefined, undefined)
  for (const name of ['苍隼 R600 赤焰红', '岚驰 M300 岩石灰']) await tap(name)
  expect(openPage.asked).toEqual([['pageA/carDetail/carDetail', { vehicleId: '2001' }], ['pageE/carDetail/carDetail', { vehicleId: '2027' }]])
})

test('a motorcycle opens by the form that published it, however the row spells that', async () => {
  const list = [{ id: '7', lb_vehicle_name: '出租的', lbIfVendibilityRentable: 1 }, { id: '8', lb_vehicle_name: '出售的', lbIfVendibilityRentable: 2 }]
  fails(queryTenantableVendibilityCar, { body: { code: 200, result: { list, total: 2 } } })
  await open('pageE/rentAndSell/rentAndSell', { currentCity: '北京市' })
  openPage.answers(undefined, undefined)
  for (const { lb_vehicle_name } of list) await tap(lb_vehicle_name)
  expect(openPage.asked).toEqual([['pageA/carDetail/carDetail', { vehicleId: '7' }], ['pageE/carDetail/carDetail', { vehicleId: '8' }]])
})
