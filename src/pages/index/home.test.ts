import { expect, test } from 'vitest'
import { people } from '../../../server/seed'
import { bikes } from '../../../server/seed/vehicles'
import { calm, fails, front, open, reload, screen, sentTo, shownPage, tap, toEnd } from '../../../tests/support/app'
import { getAdList, getHotList, getRentList, getSaleList } from '../../api/home'
import { nominator } from '../../api/usedCar'
import { ifUserLogout } from '../../api/user'
import { confirm } from '../../platform/dialogs'
import { locate } from '../../platform/location'
import { openPage, switchTab, topPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { useStore } from '../../store'

const home = () => open('pages/index/index', {}, { as: people.rider })
const cards = () => front().querySelectorAll('.feed-card:not(.empty)')

const vehicle = (id: number, more = {}) => ({
  id: String(id), lb_vehicle_img: '/a.webp', lb_vehicle_name: `车${id}`, lb_vehicle_daily_rent: '180.50',
  lb_vehicle_roll_out_price: '880.00', lb_if_vendibility_rentable: 1, ...more,
})
const page = (count: number, more = {}) =>
  ({ body: { code: 200, message: '', result: { list: Array.from({ length: count }, (_, i) => vehicle(i, more)) } } })
const ads = (entries: Record<string, number>) => ({ body: { code: 200, message: '', result: Object.fromEntries(
  Object.entries(entries).map(([key, count]) => [key, Array.from({ length: count }, () => ({ ad_img_url: '/ad.webp', ad_open_url: '' }))])) } })

test.each([
  ['refused', undefined, '北京市', '北京市', '', {}],
  ['in a municipality', { longitude: 121.47, latitude: 31.23 }, '上海市', '上海市', '', { count: '黄浦区', jD: 121.47, wD: 31.23 }],
  ['elsewhere', { longitude: 120.13, latitude: 30.26 }, '浙江省', '杭州市', '西湖区', { jD: 120.13, wD: 30.26 }],
])('the position %s decides the place of feed and tiles', async (_, position, lb_province, lb_city, currentCounty, kept) => {
  locate.answers(position)
  await home()
  const { longitude, latitude } = position ?? { longitude: 116.46104, latitude: 39.00407 }
  expect(sentTo(getHotList)).toEqual([{ lb_province, lb_city, lng: String(longitude), lat: String(latitude), page: '1', size: '20' }])
  expect(useStore().region).toEqual(position ? { provinceL: lb_province, cityL: lb_city, ...kept } : {})
  expect(screen().getByText(lb_city)).toBeTruthy()
  await tap('租车')
  expect(cards().length).toBeGreaterThan(3)
  await tap(front().querySelector<HTMLElement>('.nav-box button')!)
  expect(topPage.value?.query).toEqual({
    currentCity: lb_city, curremtProvince: lb_province, currentCounty, lng: String(longitude), lat: String(latitude), type: '1',
  })
})

test('without an address the feed waits for a choice, and the chosen city loads it', async () => {
  locate.answers({ longitude: 0, latitude: 0 })
  await home()
  expect(sentTo(getHotList)).toEqual([])
  pickColumns.answers([0, 0, 1])
  await tap('选择城市')
  expect(sentTo(getHotList)).toMatchObject([{ lb_city: '北京市', lng: '0' }])
  expect(useStore().region).toMatchObject({ cityL: '北京市', provinceL: '北京市' })
  pickColumns.answers([0, 0, 2])
  await tap('北京市')
  expect(sentTo(getHotList)).toHaveLength(1) // another district of the same city
})

test('a visit begins where the last one was; another city takes its place when no finger is on the screen', async () => {
  const [hangzhou, shanghai] = [{ longitude: 120.13, latitude: 30.26 }, { longitude: 121.47, latitude: 31.23 }]
  const cities = () => sentTo(getHotList).map(({ lb_city }) => lb_city)
  const touch = (type: string, ...touches: number[]) => document.dispatchEvent(Object.assign(new Event(type), { touches }))
  locate.answers(hangzhou, hangzhou, undefined, shanghai)
  await home()
  await reload()
  await reload() // refused
  expect(cities()).toEqual(['杭州市', '杭州市', '杭州市'])

  touch('touchstart', 1)
  await reload()
  await new Promise(resolve => setTimeout(resolve, 700))
  expect([cities().length, cards().length > 0, screen().queryByText('上海市')]).toEqual([4, true, null])
  touch('touchend')
  await expect.poll(() => cities().slice(3)).toEqual(['杭州市', '上海市'])
})

test('a city that was picked stays when the phone is found after all', async () => {
  let found: (position: { longitude: number; latitude: number }) => void
  locate.answers({ longitude: 120.13, latitude: 30.26 }, new Promise(resolve => { found = resolve }) as never)
  await home()
  await reload()
  pickColumns.answers([0, 0, 1])
  await tap('杭州市')
  found!({ longitude: 121.47, latitude: 31.23 })
  await new Promise(resolve => setTimeout(resolve, 700))
  await calm()
  expect([screen().queryByText('上海市'), useStore().region.cityL]).toEqual([null, '北京市'])
})

test('other pages keep the picked city over a reload; a run that begins on the home tab looks for the phone first', async () => {
  const hangzhou = { longitude: 120.13, latitude: 30.26 }
  let found: (position?: typeof hangzhou) => void
  const shared = () => [useStore().region, useStore().timeCity]
  locate.answers(hangzhou, new Promise(resolve => { found = resolve }) as never)
  await home()
  pickColumns.answers([0, 0, 1])
  await tap('杭州市')
  useStore().SET_TIMECITY({ cityName: '杭州市' })
  const before = shared()
  expect(before).toMatchObject([{ cityL: '北京市' }, { cityName: '杭州市' }])
  void openPage('pages/index/search')
  await calm()
  await reload()
  expect(shared()).toEqual(before)

  await switchTab('pages/index/index')
  await calm()
  expect(shared()).toEqual([{}, {}])
  found!()
  await calm()
  expect(screen().getByText('杭州市')).toBeTruthy()
  expect(shared()).toEqual([{ provinceL: '浙江省', cityL: '杭州市', count: '' }, {}])
})

test.each([
  ['a first page without vehicles has no advertisements', 0, 2, 0, '暂无数据'],
  ['advertisements count towards the end of the list', 17, 2, 19, '没有更多了'],
  ['a page full with its advertisements may have a next', 18, 2, 20, ''],
])('%s', async (_, vehicles, advertisements, shown, end) => {
  fails(getHotList, page(vehicles))
  fails(getAdList, ads({ home_hot_list: advertisements }))
  await home()
  expect(cards()).toHaveLength(shown)
  expect(front().querySelector('.list-end')?.textContent).toBe(end)
})

test('a motorcycle that new ones have pushed on to the next page is shown once', async () => {
  fails(getAdList, ads({}))
  fails(getHotList, page(20))
  await home()
  fails(getHotList, page(21))
  await toEnd()
  expect(cards()).toHaveLength(21)
})

test('a late answer of a tab that was left shows no card', async () => {
  fails(getRentList, page(1, { lb_vehicle_name: '租车的车' }))
  fails(getSaleList, page(1, { lb_vehicle_name: '二手的车', lb_if_vendibility_rentable: 2 }))
  await home()
  const [, rent, sale] = front().querySelectorAll<HTMLElement>('[role=tab]')
  rent!.click()
  sale!.click()
  await calm()
  expect(front().textContent).toContain('二手的车880元')
  expect(front().textContent).not.toContain('租车的车')
  await tap(rent!)
  expect(front().textContent).toContain('租车的车180.5元/天')
})

test('a failed page says so and is asked for again, and then the cities can be chosen, too', async () => {
  const tree = { path: '/regions.json' }
  fails(getHotList, 'offline')
  fails(tree, 'offline')
  await home()
  fails(getHotList, page(3))
  fails(tree, { body: [{ name: '北京市', code: 11 }] })
  await tap('加载失败，点击重试')
  expect(sentTo(getHotList).map(({ page }) => page)).toEqual(['1', '1'])
  expect(cards().length).toBeGreaterThanOrEqual(3)
  expect(screen().getByText('北京市')).toBeTruthy()
})

test('whose name is not verified is asked for it once, not at each show of the tab', async () => {
  fails(nominator, { body: { code: 200, message: '', result: null } })
  confirm.answers(false)
  await home()
  await expect.poll(() => confirm.asked).toHaveLength(1)
  await switchTab('pages/mine/mine')
  await switchTab('pages/index/index')
  expect([sentTo(nominator).length, confirm.asked.map(([{ title }]) => title)]).toEqual([1, ['实名认证']])
})

test('without a user, or with a deleted one, there is only the sign-in page', async () => {
  fails(ifUserLogout, { body: { code: 200, message: '', result: { ifUserLogout: 2 } } })
  await home()
  expect(shownPage()).toBe('pages/login/APPlogin')
  await open('pages/index/index')
  await expect.poll(shownPage).toBe('pages/login/APPlogin')
})

test('a card opens the page of its form', async () => {
  await home()
  await tap('苍隼 R600 赤焰红')
  expect(topPage.value).toMatchObject({ path: 'pageA/carDetail/carDetail', query: { vehicleId: bikes.full } })
})
