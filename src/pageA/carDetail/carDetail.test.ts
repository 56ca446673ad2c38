import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { bikes } from '../../../server/seed/vehicles'
import { addVehicleCollect, deleteByCollectId } from '../../api/comment'
import { selectOneCarEvaluate } from '../../api/evaluate'
import { userInfo } from '../../api/user'
import { vehicleDetails, type RentalVehicle } from '../../api/vehicle'
import { recommendVehicles } from '../../api/vehicleList'
import { confirm, toast } from '../../platform/dialogs'
import { locate, openLocation } from '../../platform/location'
import { goBack, openPage } from '../../platform/pages'
import { share } from '../../platform/share'

/** The page alone: what it opens is only written down. */
async function openVehicle(vehicleId: string, as?: string, more = {}) {
  await open('pageA/carDetail/carDetail', { vehicleId, ...more }, { as })
  openPage.answers(...Array<undefined>(20))
}
const shown = (element = front()) => element.textContent.replace(/\s+/g, '')
/** What has been opened since the last look. */
const opened = () => openPage.asked.splice(0)

/** The page of a record with these values. */
async function openWith(changes: Partial<RentalVehicle>, as = people.rider) {
  const { result } = await vehicleDetails({ vehicleId: bikes.plain })
  fails(vehicleDetails, { body: { code: 200, message: '', result: { ...result, ...changes } } })
  await openVehicle(bikes.plain, as)
}

test('shows the price in each of its forms', async () => {
  const price = async (changes: Partial<RentalVehicle>) => {
    await openWith({ lb_vehicle_daily_rent: 90, lb_original_price: null, lb_if_rentable_vendibility: 1, ...changes })
    return shown(front().querySelector<HTMLElement>('.price-bar')!)
  }
  expect(await price({})).toBe('租金:￥90/天砍价')
  expect(await price({ lb_original_price: 99 })).toBe('租金:￥90/天原价：￥99/天￥90/天砍价')
  expect(await price({ lb_if_rentable_vendibility: 2 })).toBe('￥90/天租金收取3折砍价')
  expect(await price({ lb_if_rentable_vendibility: 2, lb_original_price: 99 })).toBe('原价：￥99/天￥90/天租金收取3折砍价')
})

test('a record full of gaps shows none of them as "null" or "NaN"', async () => {
  const { result } = await vehicleDetails({ vehicleId: bikes.full })
  const gaps = Object.fromEntries(Object.keys(result).map(key => [key, null])) as unknown as RentalVehicle
  fails(selectOneCarEvaluate, { body: { code: 200, message: '', result: { totalNum: 1, totalEvaluate: null, pageInfo: { list: [] } } } })
  await openWith({
    ...gaps, id: bikes.plain, lb_uploading_user_id: people.courier, lb_if_rentable_vendibility: 2,
    lb_if_discounts: 2, longRentDiscounts: [{ lb_proportion: null }],
  })
  expect(shown()).toContain('售价：--元')
  expect(shown()).not.toMatch(/null|undefined|NaN|Infinity/)
})

test('every row leads to its page', async () => {
  await openVehicle(bikes.full, people.rider)
  const { result: vehicle } = await vehicleDetails({ vehicleId: bikes.full })
  const id = bikes.full
  const ways: [row: string, path: string, query: Record<string, unknown>][] = [
    ['查看售车信息', 'pageA/sellDetail/sellDetail', { id }],
    ['优惠：租赁一周,享受9折每天；租赁两周,享受85折；租赁三周,享受8折', 'pageA/longRent/longRent', { id, watch: '1' }],
    ['北川机车', 'pageE/shopIntroduce/shopIntroduce', { id: vehicle.merchantId }],
    ['服务：', 'pageE/introduce/introduce', { list: JSON.stringify(vehicle.vehicleServeList) }],
    ['它的故事', 'pageB/hisHistory/hisHistory', { carId: id }],
    ['车辆配置', 'pageB/carConfig/carConfig', { carSet: vehicle.lb_vehicle_configuration, otherSet: vehicle.lb_vehicle_other_configuration }],
    ['车辆规则', 'pageA/useCarRules/useCarRules', { km: '200', money: '328', vehicleId: id, rentDay: '1' }],
    ['骑行装备', 'pageA/cyclyEquipList/cyclyEquipList', { id, role: 'false' }],
    ['不可租时间', 'pageE/bkzTime', { vid: id }],
    ['用户评价(18)', 'pageA/carComment/index', { carId: id }],
    ['苍隼 R250 旷野黄', 'pageA/carDetail/carDetail', { vehicleId: '2012' }],
  ]
  for (const [row] of ways) await tap(screen().getByText(row, { exact: false }))
  expect(opened()).toEqual(ways.map(([, path, query]) => [path, query]))

  // Nothing set, nobody's merchant, no story
  await openVehicle(bikes.plain)
  for (const row of ['车辆配置', '东哥跑单中', '为他撰写故事', '骑行装备', '不可租时间']) await tap(row)
  expect(opened()).toEqual([
    ['pageB/carConfig/carConfig', { carSet: 'null', otherSet: 'null' }],
    ['pageE/shopIntroduce/shopIntroduce', {}],
    ['pageA/writeStory/writeStory', { status: '0', carId: bikes.plain }],
  ])
})

test('a test ride before buying shows what the motorcycle has, four items at first', async () => {
  await openVehicle(bikes.full, people.rider, { ifBuy: '0' })
  const items = () => shown().match(/(ABS系统|手机支架|护杠|防摔胶\/棒|射灯|水杯支架|备用钥匙)：/g)?.length
  expect([items(), shown().includes('油型')]).toEqual([4, false])
  await tap('展开更多')
  expect(items()).toBe(7)
  await tap('收起')
  expect(items()).toBe(4)
})

test.each([
  [people.rider, 'pageB/order/confirmOrder', { vehicleId: bikes.full }],
  [people.phoneless, 'pages/login/APPregister', { id: people.phoneless }],
  [people.paperless, 'pageB/order/uploadIdCard'],
  [people.unsigned, 'pageB/signature/signature'],
])('"立即租赁" leads user %s to %s, and once more where that page did not open', async (user, ...page) => {
  await openVehicle(bikes.full, user)
  await tap('立即租赁')
  await tap('立即租赁')
  expect(opened()).toEqual([page, page])
})

test('"立即租赁" asks an unverified user for the real name', async () => {
  await openVehicle(bikes.full, people.unverified)
  await tap('立即租赁')
  await tap('立即认证')
  expect(opened()).toEqual([['pageA/map/attestationId']])
})

test('a favourite is added once, and taken away under the id that adding it gave', async () => {
  await openVehicle(bikes.plain, people.nurse)
  const star = screen().getByText('收藏')
  star.click()
  await tap(star)
  expect(star.getAttribute('aria-pressed')).toBe('true')
  await tap(star)
  expect(star.getAttribute('aria-pressed')).toBe('false')
  expect(sentTo(addVehicleCollect)).toEqual([{ userId: people.nurse, vehicleId: bikes.plain }])
  expect(sentTo(deleteByCollectId)).toEqual([{ id: expect.stringMatching(/^\d+$/) as string }])
  expect((await vehicleDetails({ vehicleId: bikes.plain })).result.ifCollect).toBe(0)
})

test('contact and bargain open the room with the owner, each in its way', async () => {
  await openVehicle(bikes.full, people.rider)
  await tap('联系车主')
  const room = { homeNum: expect.stringMatching(/^\d+$/) as string, title: '北川机车', memberuuid: 'mt1003', noReadOnlyCount: '0', ifCarMaster: '1' }
  expect(opened()).toEqual([['pageA/talk/talk', { ...room, showLink: '0', carId: bikes.full }]])

  await openVehicle(bikes.full, people.rider)
  confirm.answers(false, true)
  await tap('申请砍价')
  expect(opened()).toEqual([])
  await tap('砍价')
  expect(opened()).toEqual([['pageA/talk/talk', { ...room, kan: '1' }]])
})

test('where the owner did not come, a tap asks again; the favourite does without', async () => {
  await open('pageA/carDetail/carDetail', { vehicleId: bikes.plain }, { as: people.rider })
  const owner = await userInfo({ userId: people.merchantA })
  fails(userInfo, 'offline')
  void openPage('pageA/carDetail/carDetail', { vehicleId: bikes.full })
  await calm()
  openPage.answers(undefined)
  await tap('收藏')
  expect(sentTo(deleteByCollectId)).toHaveLength(1)
  toast.asked.length = opened().length = 0
  await tap('联系车主')
  expect([toast.asked, opened()]).toEqual([[['网络连接失败']], []])
  fails(userInfo, { body: owner })
  await tap('联系车主')
  expect(opened()).toMatchObject([['pageA/talk/talk', { title: '北川机车' }]])
})

test('a share that fails is sent once more with the fixed picture', async () => {
  await openVehicle(bikes.full)
  share.answers('failed', 'failed')
  await tap('分享')
  const pictures = share.asked.map(([card]) => card.imageUrl)
  expect(pictures).toEqual([expect.stringContaining('moto-sport-red-1'), expect.stringContaining('banner')])
  expect(share.asked[0]![0]).toMatchObject({ title: '苍隼 R600 赤焰红', path: `pageA/carDetail/carDetail?vehicleId=${bikes.full}` })
})

test('the map opens once for two quick taps, and only where the position is known', async () => {
  await openVehicle(bikes.full)
  locate.answers({ longitude: 116.4, latitude: 39.9 })
  openLocation.answers(undefined)
  const look = screen().getAllByText('查看')[0]!
  await tap(look)
  await tap(look)
  expect([locate.asked.length, openLocation.asked]).toEqual([1, [[{ longitude: 116.494, latitude: 39.94, name: '北京市朝阳区体育公园停车场', address: '' }]]])
})

test('recommendations go on page by page to the last', async () => {
  await openVehicle(bikes.full)
  for (let reach = 0; reach < 4; reach++) await toEnd()
  expect(sentTo(recommendVehicles).map(({ pageNum }) => pageNum)).toEqual(['0', '1', '2'])
  const names = screen().getAllByRole('link').map(row => row.textContent)
  expect(new Set(names).size).toBe(names.length)
})

test('a refused motorcycle says why and closes; without a network the rider can try again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await openVehicle('0', people.rider)
  expect(toast.asked).toEqual([['该车辆不存在']])
  vi.advanceTimersByTime(1500)
  vi.useRealTimers()
  await calm()
  expect(shownPage()).toBe('pages/index/index')

  const { result } = await vehicleDetails({ vehicleId: bikes.full })
  fails(vehicleDetails, 'offline')
  await openVehicle(bikes.full)
  fails(vehicleDetails, { body: { code: 200, message: '', result } })
  await tap('加载失败，点击重试')
  expect(shown()).toContain('苍隼R600赤焰红')
})

test('what was seen a moment ago is drawn until the answer comes; nobody acts on it, and it goes with the motorcycle', async () => {
  const name = '苍隼 R600 赤焰红'
  await open('pages/index/index', {}, { as: people.rider })
  const look = async () => {
    await tap(name)
    const seen = [shown().includes('1/4'), shown().includes('￥328/天')]
    await goBack()
    await calm()
    return seen
  }
  expect(await look()).toEqual([true, true])
  expect(sentTo(vehicleDetails)).toHaveLength(1) // sent at the tap, and fetched by the page

  const { result } = await vehicleDetails({ vehicleId: bikes.full })
  fails(vehicleDetails, 'offline')
  expect(await look()).toEqual([true, true])
  await tap(name)
  await tap('收藏')
  expect(sentTo(deleteByCollectId)).toEqual([])
  await goBack()
  fails(vehicleDetails, { body: { code: 200, message: '', result: { ...result, lb_vehicle_daily_rent: 400 } } })
  expect(await look()).toEqual([true, false])

  fails(vehicleDetails, refusal('该车辆不存在'))
  expect((await look())[0]).toBe(false)
  fails(vehicleDetails, 'offline')
  expect((await look())[0]).toBe(false)
})

test('only its owner sees a motorcycle under review; nobody gets papers or phone numbers with one', async () => {
  await openVehicle(bikes.underReview, people.owner)
  expect([shown().includes('鹿野E250'), toast.asked]).toEqual([true, []])
  await openVehicle(bikes.underReview, people.rider)
  expect(toast.asked).toEqual([['该车辆不存在']])
  expect(JSON.stringify(await vehicleDetails({ vehicleId: bikes.full }))).not.toMatch(/paper-|"138/)
})
