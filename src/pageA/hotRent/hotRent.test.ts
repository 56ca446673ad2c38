import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd, type } from '../../../tests/support/app'
import { carList } from '../../api/vehicleList'
import { toast } from '../../platform/dialogs'
import { pressBack, topPage } from '../../platform/pages'

const place = { currentCity: '北京市', curremtProvince: '北京市', currentCounty: '全部', lat: '39.93', lng: '116.42', type: '1' }
const first = { lb_province: '', lb_city: '北京市', lb_county: '', lat: '39.93', lng: '116.42', page: '1', size: '6', type: '1' }
const anyOfFilter = { dailyRentType: '0', depositType: '0', displacementType: '0', lb_vehicle_type: '0' }

const rows = () => front().querySelectorAll('.vehicle-row').length

test.each([
  ['from the home tile', place, first],
  ['in another province', { ...place, curremtProvince: '上海市', currentCity: '上海市', currentCounty: '徐汇区' },
    { ...first, lb_province: '上海市', lb_city: '上海市', lb_county: '徐汇区' }],
  ['with a keyword', { ...place, concentText: 'R & B = 100%?' }, { ...first, concentText: 'R & B = 100%?' }],
])('opened %s it asks for that place', async (_, query, request) => {
  await open('pageA/hotRent/hotRent', query)
  expect(sentTo(carList)).toEqual([request])
})

test.each<[string, string[], object]>([
  ['a sort', ['排量', '由低到高', '确定'], { displaceMent: '2' }],
  ['only the last sort', ['租金', '确定', '押金', '确定'], { deposit: '1' }],
  ['a direction that was marked earlier', ['车价', '由低到高', '车价', '车价', '确定'], { purchaseMoney: '2' }],
  ['all of the filter once it is confirmed', ['筛选', '确定'], anyOfFilter],
  ['the filter with each later sort', ['筛选', '100~200/天', '3000~5000', '1000cc以上', 'ADV', '确定', '租金', '确定'],
    { dailyHdState: '1', dailyRentType: '2', depositType: '2', displacementType: '5', lb_vehicle_type: '3' }],
  ['nothing that was not confirmed', ['租金', '确定', '租金', '由低到高', '租金', '筛选', '跑车', '筛选', '押金', '由低到高', '筛选', '重置', '确定'],
    { dailyHdState: '1', ...anyOfFilter }],
  ['a reset filter', ['筛选', '跑车', '500/天以上', '确定', '筛选', '重置', '确定'], anyOfFilter],
])('sends %s', async (_, taps, chosen) => {
  await open('pageA/hotRent/hotRent', place)
  for (const text of taps) await tap(text)
  expect(sentTo(carList).at(-1)).toEqual({ ...first, ...chosen })
})

test('goes on page by page with the confirmed choices, and says where the list ends', async () => {
  await open('pageA/hotRent/hotRent', place)
  await tap('租金')
  await tap('确定')
  await tap('租金')
  await tap('由低到高')
  const total = Number(/为您找到(\d+)辆爱车/.exec(front().textContent)?.[1])
  expect(total).toBeGreaterThan(12)
  while (rows() < total) await toEnd()
  const asked = sentTo(carList).slice(1)
  expect(asked).toEqual(asked.map((_, i) => ({ ...first, dailyHdState: '1', page: String(i + 1) })))
  expect(asked).toHaveLength(Math.ceil(total / 6))

  expect(toast.asked).toEqual([])
  await toEnd()
  expect(toast.asked).toEqual([['没有更多了']])
  await tap('筛选')
  await toEnd()
  expect(toast.asked).toHaveLength(1)
  expect(sentTo(carList)).toHaveLength(asked.length + 1)
})

test('back closes an open panel before it leaves the list', async () => {
  await open('pageA/hotRent/hotRent', place)
  await tap('筛选')
  pressBack()
  await calm()
  expect([shownPage(), front().querySelector('.filter-panel'), sentTo(carList).length]).toEqual(['pageA/hotRent/hotRent', null, 1])
  pressBack()
  await calm()
  expect(shownPage()).not.toBe('pageA/hotRent/hotRent')
})

test('the older list searches by itself, from its first page', async () => {
  const { type: _, ...opened } = place
  await open('pageA/rentCar/rentCar', opened)
  await toEnd()
  await type('搜索您想要的车辆', 'S400')
  fireEvent.keyDown(screen().getByPlaceholderText('搜索您想要的车辆'), { key: 'Enter' })
  await calm()
  expect(sentTo(carList)).toEqual([first, { ...first, page: '2' }, { ...first, concentText: 'S400' }])
  expect(rows()).toBe(1)
})

test('a refusal is told and can be tried again', async () => {
  fails(carList, refusal('系统繁忙'))
  await open('pageA/hotRent/hotRent', place)
  expect(toast.asked).toEqual([['系统繁忙']])
  expect(front().textContent).toContain('为您找到0辆爱车')
  expect(front().textContent).toContain('点击重试')
})

test('hands its place on, and opens a motorcycle by the form that it was published with', async () => {
  await open('pageA/hotRent/hotRent', place)
  await tap('特惠租车')
  expect(shownPage()).toBe('pageA/SpecialCarRental/SpecialCarRental')
  const { type: _, ...handedOn } = place
  expect(JSON.parse(topPage.value!.query.obj!)).toEqual(handedOn)

  await open('pageA/hotRent/hotRent', place)
  await tap('猜你喜欢')
  expect(topPage.value!.query).toEqual({ lat: '39.93', lng: '116.42', currentCity: '北京市' })

  await open('pageA/hotRent/hotRent', { ...place, concentText: 'S150' })
  await tap('铁雀 S150 海湾蓝')
  expect([shownPage(), topPage.value!.query]).toEqual(['pageA/carDetail/carDetail', { vehicleId: '2002' }])
})
