import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { people } from '../../../server/seed'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd, type } from '../../../tests/support/app'
import { deleteUserPretialHistory, insertUserPretialHistory, selectPreferentialCar } from '../../api/vehicle'
import { toast } from '../../platform/dialogs'
import { goBack, pressBack, topPage } from '../../platform/pages'

const opening = { currentCity: '北京市', curremtProvince: '北京市', currentCounty: '朝阳区', lat: '39.93', lng: '116.42' }
const obj = JSON.stringify(opening)
const wholeCity = { ...opening, currentCounty: '' }

const first = {
  page: '0', size: '6', lat: '39.93', lng: '116.42', lb_province: '北京市', lb_city: '北京市', lb_county: '朝阳区',
  type: '4', lb_vehicle_daily_rent_type: '4',
  lb_vehicle_daily_rent_status: '1', lb_vehicle_deposit_type: '1', lb_displacement_type: '1', lb_vehicle_roll_out_price_type: '1',
  lb_vehicle_type: '0', carSource: '0', carState: '',
}
const unsorted = { type: '', lb_vehicle_daily_rent_type: '' }

const list = 'pageA/SpecialCarRental/SpecialCarRental'
const results = 'pageA/searchSpecialCarRental/searchSpecialCarRental'
const last = () => sentTo(selectPreferentialCar).at(-1)
const rows = () => front().querySelectorAll('.vehicle-row').length

const cases: [string, string[], object][] = [
  ['the sort that opening its panel chose', ['状态', '确定'], { type: '1' }],
  ['the confirmed sort again', ['状态', '热门', '确定', '热门', '确定'], { type: '2' }],
  ['the order of the rents', ['价格', '租金由低到高', '确定'], { lb_vehicle_daily_rent_type: '2' }],
  ['every choice of the filter',
    ['筛选', '0~100/天', '10000以上', '200~400cc', '4-7w元', '仅限出租', '跑车', '商家车源', '确定'], {
      lb_vehicle_daily_rent_status: '2', lb_vehicle_deposit_type: '5', lb_displacement_type: '3', lb_vehicle_roll_out_price_type: '4',
      carState: '2', lb_vehicle_type: '2', carSource: '2',
    }],
  ['a reset filter', ['筛选', '仅限出租', '跑车', '重置', '确定'], {}],
  ['a region that was tapped and not confirmed, with the next reload', ['城市', '浙江省', '宁波市', '价格', '确定'],
    { lb_province: '浙江省', lb_city: '宁波市', lb_county: '全部', lb_vehicle_daily_rent_type: '1' }],
]

test.each(cases)('sends %s', async (_, taps, chosen) => {
  await open(list, { obj })
  expect(sentTo(selectPreferentialCar)).toEqual([first])
  for (const text of taps) await tap(text)
  expect(last()).toEqual({ ...first, ...chosen })
})

test.each(cases)('the results of a search send %s', async (_, taps, chosen) => {
  await open(results, { obj: JSON.stringify({ ...opening, contentText: '100% A&B=?' }) })
  expect(sentTo(selectPreferentialCar)).toEqual([{ ...first, ...unsorted, concentText: '100% A&B=?' }])
  for (const text of taps) await tap(text)
  expect(last()).toEqual({ ...first, ...unsorted, ...chosen, concentText: '100% A&B=?' })
})

test('the bar reads what was confirmed, not what was only tapped', async () => {
  await open(list, { obj })
  const bar = () => [...front().querySelectorAll('.filter-item span')].map(item => item.textContent)
  await tap('城市')
  await tap('上海市')
  await tap('城市')
  await tap('状态')
  await tap('距离最近')
  expect(bar()).toEqual(['状态', '城市', '价格', '筛选'])
  await tap('确定')
  await tap('价格')
  await tap('确定')
  await tap('城市')
  await tap('确定')
  expect(bar()).toEqual(['距离最近', '上海市', '租金由高到低', '筛选'])
})

test('the pages of a list keep to one region; whoever comes back sees it from its start', async () => {
  await open(list, { obj: JSON.stringify(wholeCity) })
  await tap('城市')
  await tap('上海市')
  await tap('城市')
  await toEnd()
  expect(last()).toMatchObject({ page: '1', lb_city: '北京市' })
  expect(rows()).toBe(9)
  await toEnd()
  expect(toast.asked).toEqual([['没有更多了']])

  await open(list, { obj: JSON.stringify(wholeCity) })
  await toEnd()
  await tap('铁雀 S150 海湾蓝')
  expect([shownPage(), topPage.value!.query]).toEqual(['pageA/carDetail/carDetail', { vehicleId: '2002' }])
  goBack()
  await calm()
  expect(last()).toMatchObject({ page: '0' })
  expect(rows()).toBe(6)
})

test('on the results the rents and the filter open with a tap and stay open with the next', async () => {
  await open(results, { obj })
  await tap('价格')
  await tap('价格')
  expect(screen().queryByText('租金由低到高')).not.toBeNull()
  await tap('状态')
  expect(screen().queryByText('租金由低到高')).toBeNull()
  await tap('状态')
  expect(screen().queryByText('最新')).toBeNull()
  await tap('筛选')
  await tap('筛选')
  await toEnd()
  expect(screen().queryByText('车辆来源')).not.toBeNull()
  expect(sentTo(selectPreferentialCar)).toHaveLength(1)
})

test('a search is kept, opens its results and is offered again', async () => {
  await open(list, { obj: JSON.stringify(wholeCity) }, { as: people.rider })
  await tap(screen().getByPlaceholderText('搜索您想要的车辆'))
  const field = () => screen().getByPlaceholderText('搜索您想要的车辆、城市')
  await tap('搜索')
  fireEvent.blur(field())
  expect(sentTo(insertUserPretialHistory)).toEqual([])

  await type('搜索您想要的车辆、城市', ' A&B=1%? ')
  const search = screen().getByText('搜索')
  fireEvent.blur(field())
  await tap(search)
  expect(sentTo(insertUserPretialHistory)).toEqual([{ userid: people.rider, content: ' A&B=1%? ' }])
  expect(shownPage()).toBe(results)
  expect(JSON.parse(topPage.value!.query.obj!)).toEqual({ ...wholeCity, contentText: ' A&B=1%? ' })

  await type('搜索您想要的车辆', '')
  fireEvent.blur(screen().getByPlaceholderText('搜索您想要的车辆'))
  await calm()
  expect(last()).toMatchObject({ page: '0', concentText: '' })

  goBack()
  await calm()
  await tap('踏板')
  expect(JSON.parse(topPage.value!.query.obj!)).toEqual({ ...wholeCity, contentText: '踏板' })
  expect(rows()).toBe(1) // in another district of the rider's city

  goBack()
  await calm()
  fails(deleteUserPretialHistory, refusal('系统繁忙'))
  await tap('清空历史记录')
  expect(toast.asked).toEqual([['系统繁忙']])
  expect(screen().queryByText('踏板')).not.toBeNull()
})

test('clearing the history empties it; a refused search opens nothing', async () => {
  await open('pageA/search/search', { obj }, { as: people.rider })
  screen().getByText('清空历史记录').click()
  await tap('清空历史记录')
  expect(toast.asked).toEqual([['删除成功']])
  expect(front().querySelectorAll('.chip')).toHaveLength(0)
  fails(insertUserPretialHistory, refusal('系统繁忙'))
  await type('搜索您想要的车辆、城市', '跑车')
  await tap('搜索')
  expect(shownPage()).toBe('pageA/search/search')
})

test('leaving the search page is no search', async () => {
  await open(list, { obj }, { as: people.rider })
  await tap(screen().getByPlaceholderText('搜索您想要的车辆'))
  await type('搜索您想要的车辆、城市', '跑车')
  const field = screen().getByPlaceholderText('搜索您想要的车辆、城市')
  pressBack()
  fireEvent.blur(field)
  await calm()
  expect(sentTo(insertUserPretialHistory)).toEqual([])
})
