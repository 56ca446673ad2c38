import { eq } from 'drizzle-orm'
import { beforeAll, expect, test, vi } from 'vitest'
import { config } from '../../src/config'
import type { FeedVehicle } from '../../src/api/home'
import { app } from '../app'
import { db } from '../database'
import { seed } from '../seed'
import { bikes } from '../seed/vehicles'
import { vehicleBrowses, vehicles } from '../tables'

beforeAll(seed)

async function list(name: string, query: Record<string, string>) {
  const response = await app.request(`/${config.contextPath}/v2/vehicle/home/${name}-list?${new URLSearchParams(query)}`)
  const { result } = await response.json() as { result: { list: FeedVehicle[] } }
  return result.list
}

const beijing = { lb_city: '北京市', page: '1', size: '100' }

test.each(['hot', 'rent', 'sale'])('the %s list shows what can be had in the city, page by page', async name => {
  const all = await list(name, beijing)
  const pages = await Promise.all(['1', '2'].map(page => list(name, { ...beijing, page, size: '5' })))
  expect(pages.flat()).toEqual(all.slice(0, 10))

  const shown = all.map(({ id }) => db.select().from(vehicles).where(eq(vehicles.id, id)).get()!)
  const unwanted = shown.filter(({ lbCity, lbIsShelf, lbVehicleAudit, lbIfReserve, lbVehicleDailyRent, lbVehicleRollOutPrice }) =>
    lbCity !== '北京市' || lbIsShelf !== 1 || lbVehicleAudit !== 2 ||
    (name === 'sale' ? lbIfReserve !== 1 || !lbVehicleRollOutPrice : !lbVehicleDailyRent))
  expect(unwanted).toEqual([])
})

test('the rent list begins with the nearest', async () => {
  const { lng, lat } = db.select().from(vehicles).where(eq(vehicles.id, bikes.plain)).get()!
  const [nearest] = await list('rent', { ...beijing, lng: String(lng), lat: String(lat) })
  expect(nearest?.id).toBe(bikes.plain)
})

test('the hot list follows what people look at, also while it is asked for all the time', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const before = await list('hot', beijing)
  const { id } = before.at(-1)!
  db.insert(vehicleBrowses).values(Array.from({ length: 2000 }, () => ({ vehicleId: id }))).run()
  for (let i = 0; i < 3; i++) {
    vi.setSystemTime(Date.now() + 40_000)
    await list('hot', beijing)
    await new Promise(resolve => setImmediate(resolve))
  }
  expect((await list('hot', beijing))[0]?.id).toBe(id)
  vi.useRealTimers()
})
