import { expect, test } from 'vitest'
import { people } from '../../../server/seed'
import { fails, front, open, sentTo, tap, toEnd } from '../../../tests/support/app'
import { guessYouLikeCar } from '../../api/usedCar'
import { selectVehicleSeries } from '../../api/vehicleList'
import { typeName } from '../../shared/vehicles/vehicleFilter'

const first = {
  userId: people.rider, lat: '39.93', lng: '116.42', page: '0', size: '12', type: '4',
  lb_vehicle_daily_rent_status: '1', lb_vehicle_deposit_type: '1', lb_displacement_type: '1', lb_vehicle_roll_out_price_type: '1',
  lb_vehicle_daily_rent_type: '4', lb_vehicle_type: '0', carSource: '0', lb_province: '', lb_county: '', lb_city: '北京市',
}

const start = () => open('pageE/like/like', { lat: '39.93', lng: '116.42', currentCity: '北京市' }, { as: people.rider })
const bar = () => [...front().querySelectorAll('.filter-item span')].map(item => item.textContent)

test.each<[string, string[], object, string[]]>([
  ['no sort that nobody tapped', ['状态', '确定'], {}, ['状态', '城市', '价格', '筛选']],
  ['sort and order of the rents', ['状态', '热门', '确定', '价格', '租金由低到高', '确定'], { type: '2', lb_vehicle_daily_rent_type: '2' },
    ['热门', '城市', '价格', '筛选']],
  ['the first region when it is confirmed as it stands', ['城市', '确定'], { lb_province: '北京市', lb_county: '全部' },
    ['状态', '北京市', '价格', '筛选']],
  ['no region that was only tapped', ['城市', '浙江省', '城市', '状态', '确定'], {}, ['状态', '城市', '价格', '筛选']],
  ['the opening city again after the reset', ['城市', '浙江省', '宁波市', '确定', '宁波市', '重置'], {}, ['状态', '城市', '价格', '筛选']],
  ['the filter that lies open beneath the rents', ['筛选', '个人车源', '越野车', '价格', '租金由高到低', '确定'],
    { carSource: '1', lb_vehicle_type: '8', lb_vehicle_daily_rent_type: '1' }, ['状态', '城市', '价格', '筛选']],
])('sends %s', async (_, taps, chosen, captions) => {
  await start()
  expect(sentTo(guessYouLikeCar)).toEqual([first])
  for (const text of taps) await tap(text)
  expect(sentTo(guessYouLikeCar).at(-1)).toEqual({ ...first, ...chosen })
  expect(bar()).toEqual(captions)
  expect(front().querySelector('.filter-panel')).toBeNull()
})

test('ends silently after its last page', async () => {
  await start()
  for (let i = 0; i < 5; i++) await toEnd()
  const pages = sentTo(guessYouLikeCar).map(({ page }) => page)
  expect(pages).toEqual(['0', '1', '2'])
  expect(front().querySelectorAll('.vehicle-row').length).toBeGreaterThan(12)
})

test('the filter asks again for the vehicle types that did not arrive', async () => {
  fails(selectVehicleSeries, 'offline')
  await start()
  await tap('筛选')
  expect(sentTo(selectVehicleSeries)).toHaveLength(2)
})

test('a type without a name is another one', () => {
  expect([1, '9', 0, 10, ''].map(typeName)).toEqual(['街车', '复古车', '其他车型', '其他车型', '其他车型'])
})
