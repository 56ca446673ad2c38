import { and, eq, gt, inArray, is, sql } from 'drizzle-orm'
import { SQLiteTable } from 'drizzle-orm/sqlite-core'
import { beforeAll, describe, expect, test } from 'vitest'
import { finished } from '../orders/statuses'
import { db } from '../database'
import { passwordMatches } from '../people/passwords'
import { drawing } from '../pictures'
import * as tables from '../tables'
import { orders, users, vehicleEvaluations, vehicles, type Vehicle } from '../tables'
import { bikes, password, people, seed } from './index'

beforeAll(seed)

const forRent = () => db.select().from(vehicles)
  .where(and(eq(vehicles.lbCity, '北京市'), eq(vehicles.lbIsShelf, 1), eq(vehicles.lbVehicleAudit, 2), gt(vehicles.lbIfRentableVendibility, 0))).all()

/** The steps of the filter panels; a band is open at its lower end. */
const steps: [string, (vehicle: Vehicle) => number | null, number[]][] = [
  ['rent', vehicle => vehicle.lbVehicleDailyRent, [0, 100, 200, 300, 500, Infinity]],
  ['deposit', vehicle => vehicle.lbDeposit, [0, 3000, 5000, 10000, Infinity]],
  ['displacement', vehicle => vehicle.lbDisplacement, [0, 200, 400, 650, 1000, Infinity]],
  ['sale price', vehicle => vehicle.lbVehicleRollOutPrice, [0, 20000, 40000, 70000, 100000, Infinity]],
  ['type', vehicle => Number(vehicle.lbVehicleType), [0, 1, 2, 3, 4, 5, 6, 7, 8, 9]],
  ['rent only, or sale too', vehicle => vehicle.lbIfRentableVendibility, [0, 1, 2]],
  ['private or merchant', vehicle => vehicle.type2 ? 2 : 1, [0, 1, 2]],
]

describe('every choice of a filter finds a motorcycle in 北京', () => {
  test.each(steps)('%s', (_, value, limits) => {
    const discounted = forRent().filter(vehicle => vehicle.lbOriginalPrice && vehicle.lbIfDiscounts === 2)
    const bandsFound = new Set(discounted.map(vehicle => limits.findIndex(limit => (value(vehicle) ?? -1) <= limit)))
    expect([...bandsFound].filter(band => band > 0)).toHaveLength(limits.length - 1)
  })

  test('and lists have a second page', () => {
    expect(forRent().length).toBeGreaterThan(20)
  })
})

test('the rider and the owner can sign in and lack nothing that an order asks for', async () => {
  for (const [id, phone] of [[people.rider, '13800000001'], [people.owner, '13800000002']] as const) {
    const user = db.select().from(users).where(eq(users.id, id)).get()!
    expect(user).toMatchObject({ lbMobile: phone, lbAuthStatus: 2 })
    expect(await passwordMatches(password, user.passwordHash)).toBe(true)
    expect(await passwordMatches('motuo12', user.passwordHash)).toBe(false)
    expect([user.lbIdCardUrl, user.lbDrivingLicenceImg, user.lbSignaTure].every(Boolean)).toBe(true)
  }
})

test('orders stand in every status, and no vehicle is rented twice at a time', () => {
  const all = db.select().from(orders).all()
  expect(new Set(all.map(order => order.lbStatus)).size).toBe(25)
  for (const party of ['lbTenantId', 'lbOwnerId'] as const) {
    expect(all.filter(order => order[party] === (party === 'lbTenantId' ? people.rider : people.owner)).length).toBeGreaterThan(5)
  }
  const live = all.filter(order => ![12, 13, 15].includes(order.lbStatus))
  const clashes = live.filter(one => live.some(other => other.id > one.id && other.lbVehicleId === one.lbVehicleId
    && other.lbCollectionTime < one.lbReturnTime && one.lbCollectionTime < other.lbReturnTime))
  expect(clashes).toEqual([])
})

test('one vehicle has more good evaluations than its page shows', () => {
  const good = db.select({ count: sql<number>`count(*)` }).from(vehicleEvaluations)
    .where(and(eq(vehicleEvaluations.lbVehicleId, bikes.full), eq(vehicleEvaluations.type, 1))).get()
  expect(good?.count).toBeGreaterThan(10)
})

test('whoever evaluates a vehicle has rented it', () => {
  const rented = new Map(db.select().from(orders).where(inArray(orders.lbStatus, finished)).all().map(order => [order.id, order]))
  for (const { orderId, lbVehicleId, lbUserId } of db.select().from(vehicleEvaluations).all()) {
    expect(rented.get(orderId!)).toMatchObject({ lbVehicleId, lbTenantId: lbUserId })
  }
})

test('everything it shows has been drawn', () => {
  const records = Object.values(tables).filter(table => is(table, SQLiteTable)).map(table => db.select().from(table).all())
  const shown = new Set(JSON.stringify(records).match(/(?<=\/pictures\/)[^.]+/g))
  expect(shown.size).toBeGreaterThan(100)
  expect([...shown].filter(name => !drawing(name))).toEqual([])
})

test('in every chat room time runs forwards', () => {
  const { chatMessages } = tables
  const said = db.select().from(chatMessages).orderBy(chatMessages.chatRoomId, chatMessages.chatRoomMessageSingId).all()
    .map(({ chatRoomId, chatRoomMessageSingTime }) => `${chatRoomId} ${chatRoomMessageSingTime}`)
  expect(said).toEqual([...said].sort())
})
