import { eq } from 'drizzle-orm'
import { beforeAll, describe, expect, test, vi } from 'vitest'
import type { Endpoint, Page, Reply } from '../../../src/api/endpoint'
import { guessYouLikeCar, queryTenantableVendibilityCar, queryVendibilityCar } from '../../../src/api/usedCar'
import { addVehicleBrowse, insertUserPretialHistory, selectPreferentialCar, selectUserPretialHistory } from '../../../src/api/vehicle'
import { carList } from '../../../src/api/vehicleList'
import { phone } from '../../../tests/support/phone'
import { app } from '../../app'
import { db } from '../../database'
import { people, seed } from '../../seed'
import { searchHistories, users, vehicleBrowses, vehicles, type Vehicle } from '../../tables'
import { hour, stamp } from '../../time'
import { updated } from '../../vehicles/vehicleSearch'

type List = Endpoint<never, Reply<Page<{ id: string }>>>

let all: Vehicle[]
let merchants: string[]

beforeAll(() => {
  seed()
  all = db.select().from(vehicles).all()
  merchants = db.select().from(users).all().filter(user => user.lbIfMerchant !== 1).map(user => user.id)
})

async function ask<Result>({ path }: Endpoint<never, Reply<Result>>, params: object) {
  const body = new URLSearchParams(params as Record<string, string>)
  return await (await app.request(`/jeecg-boots/App${path}`, { method: 'POST', body })).json() as Reply<Result>
}

/** The vehicles that a list finds, in its order. */
async function found(list: List, params: object) {
  const { result } = await ask(list, { size: 100, ...params })
  return result.list.map(row => all.find(vehicle => vehicle.id === row.id)!)
}

const isForRent = (vehicle: Vehicle) => vehicle.lbIsShelf === 1 && vehicle.lbVehicleAudit === 2 && (vehicle.lbVehicleDailyRent ?? 0) > 0
/** Two have been paid for. */
const isForSale = (vehicle: Vehicle) => vehicle.lbIsShelf === 1 && vehicle.lbVehicleAudit === 2 && vehicle.lbIfRentableVendibility !== 1
  && !['2035', '2036'].includes(vehicle.id)
const isForBoth = (vehicle: Vehicle) => isForSale(vehicle) && isForRent(vehicle)
const isDiscounted = (vehicle: Vehicle) => isForRent(vehicle) && (vehicle.lbOriginalPrice ?? 0) > vehicle.lbVehicleDailyRent!

type Fits = (vehicle: Vehicle) => boolean
/** Their own, and what their staff have published for them. */
const isMerchants: Fits = ({ lbUploadingUserId, type2 }) => merchants.includes(lbUploadingUserId) || type2 === '1'
const between = (field: 'lbVehicleDailyRent' | 'lbDeposit' | 'lbVehicleRollOutPrice', from: number, to = Infinity): Fits => vehicle => {
  const value = field === 'lbDeposit' ? vehicle[field] ?? 0 : vehicle[field] ?? -1
  return value >= from && value < to
}
const upTo = (cc: number, above = 0): Fits => vehicle => vehicle.lbDisplacement! > above && vehicle.lbDisplacement! <= cc

/** The code from 0, and what it promises. */
const bands: Record<string, Fits[]> = {
  rent: [() => true, ...[[0, 100], [100, 200], [200, 300], [300, 500], [500]].map(([from, to]) => between('lbVehicleDailyRent', from!, to))],
  deposit: [() => true, ...[[0, 3000], [3000, 5000], [5000, 10000], [10000]].map(([from, to]) => between('lbDeposit', from!, to))],
  displacement: [() => true, upTo(200), upTo(400, 200), upTo(650, 400), upTo(1000, 650), upTo(Infinity, 1000)],
  price: [() => true, ...[[0, 2e4], [2e4, 4e4], [4e4, 7e4], [7e4, 1e5], [1e5]].map(([from, to]) => between('lbVehicleRollOutPrice', from!, to))],
  type: [() => true, ...Array.from({ length: 9 }, (_, i): Fits => vehicle => vehicle.lbVehicleType === String(i + 1))],
  source: [() => true, vehicle => !isMerchants(vehicle), isMerchants],
  sale: [() => true, vehicle => vehicle.lbIfRentableVendibility === 2, vehicle => vehicle.lbIfRentableVendibility === 0],
  state: [() => true, vehicle => vehicle.lbIfRentableVendibility === 2, vehicle => vehicle.lbIfRentableVendibility === 1],
}

describe('every choice finds all that it promises and nothing else', () => {
  test.each<[string, List, number, Fits, string, number]>([
    ['rent', carList, 1, isForRent, 'dailyRentType', 0],
    ['deposit', carList, 1, isForRent, 'depositType', 0],
    ['displacement', carList, 1, isForRent, 'displacementType', 0],
    ['type', carList, 1, isForRent, 'lb_vehicle_type', 0],
    ['rent', selectPreferentialCar, 0, isDiscounted, 'lb_vehicle_daily_rent_status', 1],
    ['deposit', selectPreferentialCar, 0, isDiscounted, 'lb_vehicle_deposit_type', 1],
    ['displacement', selectPreferentialCar, 0, isDiscounted, 'lb_displacement_type', 1],
    ['price', selectPreferentialCar, 0, isDiscounted, 'lb_vehicle_roll_out_price_type', 1],
    ['type', selectPreferentialCar, 0, isDiscounted, 'lb_vehicle_type', 0],
    ['source', selectPreferentialCar, 0, isDiscounted, 'carSource', 0],
    ['state', selectPreferentialCar, 0, isDiscounted, 'carState', 0],
    ['price', queryVendibilityCar, 0, isForSale, 'lbVehiclePurchasePriceType', 0],
    ['displacement', queryVendibilityCar, 0, isForSale, 'lbDisplacementType', 0],
    ['type', queryVendibilityCar, 0, isForSale, 'lbVehicleType', 0],
    ['source', queryVendibilityCar, 0, isForSale, 'carSource', 0],
    ['sale', queryVendibilityCar, 0, isForSale, 'carType', 0],
    ['rent', queryTenantableVendibilityCar, 0, isForBoth, 'lb_vehicle_daily_rent_status', 1],
  ])('%s in %o', async (kind, list, page, isListed, key, firstCode) => {
    for (const [i, fits] of bands[kind]!.entries()) {
      const vehicles = await found(list, { page, [key]: i + firstCode })
      expect(vehicles.length, `code ${i + firstCode}`).toBeGreaterThan(0)
      expect(new Set(vehicles)).toEqual(new Set(all.filter(vehicle => isListed(vehicle) && fits(vehicle))))
    }
  })
})

test('a region narrows, empty names and "全部" do not; a search may name another city', async () => {
  const ids = async (params: object) => (await found(selectPreferentialCar, { page: 0, ...params })).map(vehicle => vehicle.id).sort()
  const inBeijing = await ids({ lb_province: '北京市', lb_city: '北京市', lb_county: '全部' })
  expect(inBeijing).toEqual(all.filter(vehicle => isDiscounted(vehicle) && vehicle.lbCity === '北京市').map(vehicle => vehicle.id).sort())
  expect(await ids({ lb_province: '', lb_city: '北京市', lb_county: '' })).toEqual(inBeijing)
  expect(await ids({ lb_city: '北京市', lb_county: '朝阳区' })).toEqual(['2001', '2004'])
  expect(await ids({ lb_city: '北京市', concentText: '鹿野 x500' })).toEqual(['2003'])
  expect(await ids({ lb_city: '北京市', concentText: '踏板' })).toEqual(['2006'])
  expect(await ids({ lb_city: '北京市', concentText: '杭州 越野车' })).toEqual(['2205'])
  expect(await ids({ lb_city: '北京市', concentText: '100%_\'"' })).toEqual([])
  expect(await ids({ lb_city: '北京市', concentText: `鹿野${' x5'.repeat(5000)} nowhere` }), 'of an endless search the start counts').toEqual(['2003'])
  expect(await ids({ lb_city: '北京市', type: 'constructor' })).toEqual(inBeijing)
})

test('lists are sorted as asked, and otherwise by distance', async () => {
  const at = { lb_city: '北京市', lat: 39.93, lng: 116.42 } // 东城区
  const rents = async (list: List, params: object) =>
    (await found(list, { ...at, ...params })).map(vehicle => vehicle.lbVehicleDailyRent!)
  const up = (numbers: number[]) => [...numbers].sort((a, b) => a - b)
  for (const low of [await rents(carList, { dailyHdState: 2 }), await rents(selectPreferentialCar, { type: 1, lb_vehicle_daily_rent_type: 2 })]) {
    expect(low).toEqual(up(low))
  }
  const high = await rents(carList, { dailyHdState: 1 })
  expect(high).toEqual(up(high).reverse())

  const newest = (await found(selectPreferentialCar, { ...at, type: 1 })).map(vehicle => vehicle.shelfTime)
  expect(newest).toEqual([...newest].sort().reverse())

  const away = ({ lat, lng }: Vehicle) => Math.hypot(lat! - at.lat, (lng! - at.lng) * Math.cos(at.lat * Math.PI / 180))
  for (const near of [await found(carList, at), await found(selectPreferentialCar, { ...at, type: 3 }), await found(guessYouLikeCar, { ...at, type: 3 })]) {
    expect(near.map(away)).toEqual(up(near.map(away)))
  }
})

test('the rental list has the whole city, with the rider’s district on top until a sort is chosen', async () => {
  const here = { lb_city: '上海市', lb_county: '徐汇区', lat: 31.23, lng: 121.47 } // 黄浦区
  const counties = async (params: object) => (await found(carList, { ...here, ...params })).map(vehicle => vehicle.lbCounty)
  expect(await counties({ concentText: '屿风' })).toEqual(['闵行区'])
  const near = await counties({})
  expect([near.length, near.slice(0, 3)]).toEqual([8, ['徐汇区', '徐汇区', '黄浦区']])
  expect((await counties({ purchaseMoney: 1 }))[0]).toBe('闵行区')
})

test('pages follow each other without a gap, from where each list starts to count', async () => {
  for (const [list, first] of [[carList, 1], [guessYouLikeCar, 0]] as [List, number][]) {
    const { result: { total, pages } } = await ask(list, { page: first, size: 6 })
    const rows = await Promise.all(Array.from({ length: pages + 1 }, (_, i) => found(list, { page: first + i, size: 6 })))
    expect(rows.at(-1)).toEqual([])
    expect(new Set(rows.flat()).size).toBe(total)
  }
})

test('nobody reads or writes the searches of somebody else', async () => {
  expect(await ask(insertUserPretialHistory, { userid: people.owner, content: 'X500' })).toMatchObject({ code: 500, message: '该用户不存在' })
  expect(await ask(selectUserPretialHistory, { userid: people.owner })).toMatchObject({ code: 500 })
  expect(await ask(insertUserPretialHistory, { content: 'X500' })).toMatchObject({ code: 200 })
})

test('of somebody’s searches the latest twenty stay, and others keep theirs', async () => {
  const [owner, rider] = [await phone(people.owner), await phone(people.rider)]
  const { result: others } = await rider(selectUserPretialHistory)
  for (let n = 1; n <= 22; n++) await owner(insertUserPretialHistory, { content: `X${n}` })
  await owner(insertUserPretialHistory, { content: 'X3' })
  const latest = ['X3', ...Array.from({ length: 19 }, (_, n) => `X${22 - n}`)]
  expect((await owner(selectUserPretialHistory)).result.map(({ content }) => content)).toEqual(latest)
  expect(db.select().from(searchHistories).where(eq(searchHistories.userid, people.owner)).all()).toHaveLength(20)
  expect((await rider(selectUserPretialHistory)).result).toEqual(others)
})

test('what somebody likes are the types looked at on most days', async () => {
  const [often, once] = ['4', '2']
  const rider = await phone(people.nurse)
  const own = eq(vehicleBrowses.userId, people.nurse)
  db.delete(vehicleBrowses).where(own).run()
  const look = (vehicleTypeId: string) => rider(addVehicleBrowse, { vehicleTypeId })
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 24 * hour })
  await look(often)
  vi.useRealTimers()
  for (const type of [once, once, once, often, 'x'.repeat(1000), '']) await look(type)
  expect(db.select().from(vehicleBrowses).where(own).all()).toHaveLength(3)
  const types = (await rider(guessYouLikeCar, { page: 0, size: 100 })).result.list.map(({ id }) => all.find(vehicle => vehicle.id === id)!.lbVehicleType!)
  expect([...new Set(types)].slice(0, 2)).toEqual([often, once])
})

test.each([[0.2, '刚刚更新'], [59, '59分钟前更新'], [185, '3小时前更新'], [60 * 24 * 29, '29天前更新'], [60 * 24 * 70, '2个月前更新']])(
  'on the shelf for %d minutes: %s', (minutes, text) => {
    const now = Date.now()
    expect(updated(stamp(new Date(now - minutes * 60_000)), now)).toBe(text)
  })
