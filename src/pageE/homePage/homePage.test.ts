import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { calm, front, open, screen, sentTo, tap, toEnd, type } from '../../../tests/support/app'
import { queryVendibilityCar } from '../../api/usedCar'
import { openPage } from '../../platform/pages'
import { useStore } from '../../store'

const place = { currentCity: '北京市', curremtProvince: '北京市', currentCounty: '朝阳区', lat: '39.93', lng: '116.42' }
const first = {
  lat: '39.93', lng: '116.42', page: '0', size: '12', lb_province: '', lb_city: '北京市', lb_county: '', lbVehicleType: '',
  lbVehiclePurchasePriceType: '0', lbDisplacementType: '0', carType: '0', carSource: '0', concentText: '',
}
const market = (query = {}) => open('pageE/homePage/homePage', query)
const rows = () => front().querySelectorAll('.vehicle-row').length

async function search(text: string) {
  await type('搜索您想要的车辆', text)
  fireEvent.keyDown(screen().getByPlaceholderText('搜索您想要的车辆'), { key: 'Enter' })
  await calm()
}

test.each<[string, string[], object]>([
  ['the price and the type, each from its panel', ['价格', '2-4w元', '确定', '车型', '踏板车', '确定'],
    { lbVehiclePurchasePriceType: '2', lbVehicleType: '6' }],
  ['the whole filter', ['筛选', '10w元以上', '650~1000cc', '仅售', '跑车', '个人车源', '确定'],
    { lbVehiclePurchasePriceType: '5', lbDisplacementType: '4', carType: '2', lbVehicleType: '2', carSource: '1' }],
  ['a price that its panel was left with', ['价格', '7-10w元', '城市', '确定'],
    { lbVehiclePurchasePriceType: '4', lb_province: '北京市', lb_county: '全部' }],
  ['no price that the filter has taken back', ['价格', '7-10w元', '确定', '筛选', '重置', '确定'], {}],
  ['no type after its reset', ['车型', '跑车', '确定', '车型', '重置', '确定'], {}],
  ['the opening city again after the reset', ['城市', '浙江省', '宁波市', '确定', '宁波市', '重置'], {}],
])('sends %s', async (_, taps, chosen) => {
  await market(place)
  expect(sentTo(queryVendibilityCar)).toEqual([first])
  for (const text of taps) await tap(text)
  expect(sentTo(queryVendibilityCar).at(-1)).toEqual({ ...first, ...chosen })
})

test('a search keeps what was chosen, closes the panel and may find nothing', async () => {
  await market(place)
  await tap('价格')
  await tap('2w元以下')
  await search('M300')
  expect(sentTo(queryVendibilityCar).at(-1)).toEqual({ ...first, lbVehiclePurchasePriceType: '1', concentText: 'M300' })
  expect([rows(), front().querySelector('.filter-panel')]).toEqual([1, null])
  await search('没有这样的车')
  expect(front().textContent).toContain('暂无车辆信息~')
  await type('搜索您想要的车辆', 'M300')
  await tap(front().querySelector<HTMLElement>('.search-field .app-icon')!)
  expect(rows()).toBe(1)
})

test('opened without a place it has motorcycles of all cities, page by page to the end', async () => {
  await market()
  expect(sentTo(queryVendibilityCar)[0]).toEqual({ ...first, lat: '', lng: '', lb_city: '' })
  for (let i = 0; i < 10; i++) await toEnd()
  const pages = sentTo(queryVendibilityCar).map(({ page }) => Number(page))
  expect(pages).toEqual(pages.map((_, i) => i))
  expect(rows()).toBeGreaterThan(12 * (pages.length - 1))
})

test('a motorcycle opens by its form, and every entry has its page', async () => {
  await market(place)
  openPage.answers(...Array<undefined>(6))
  await search('M300')
  expect(front().textContent).toContain('可租下试骑')
  for (const text of ['岚驰 M300 雪峰白', '岚驰 M300 岩石灰', '我要卖车', '我的发布', '我的收藏', '上传新车辆']) await tap(text)
  expect(openPage.asked).toEqual([
    ['pageA/carDetail/carDetail', { vehicleId: '2006' }], ['pageE/carDetail/carDetail', { vehicleId: '2027' }],
    ['pageE/uploadSellCar/uploadSellCar'], ['pageD/myGarage/myGarage'], ['pageD/collect/collect'], ['pageE/uploadSellCar/uploadSellCar'],
  ])
})

test('tells how many messages were unread when it opened', async () => {
  const badge = () => screen().getByText('消息').querySelector('b')?.textContent
  await market(place)
  expect(badge()).toBeUndefined()
  useStore().msgNoRead = 3
  void openPage('pageE/homePage/homePage')
  await calm()
  expect(badge()).toBe('3')
})
