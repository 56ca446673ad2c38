import { and, eq, ne, sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import {
  againPay, consentChangePrice, consentOrder, ownerConsentReturnVehicle, ownerConsentUpdateTime, rentVehicleCance, sellCar,
} from '../../src/api/order'
import { renterChangeTime } from '../../src/api/user'
import { wholeFen } from '../../src/shared/money'
import { db } from '../database'
import { balance, earningsOf } from '../ledger'
import { people, seed } from '../seed'
import { orderIn, place, take } from '../seed/orders'
import { orders, users } from '../tables'
import { ownerEarnings, rentalEarnings } from './earnings'
import { costOf } from './money'
import { tiersFor } from './periods'
import { orderBy } from './step'

beforeAll(seed)

test('the rows of an owner add up to what has become free in the wallet, page by page', () => {
  for (const wallet of [people.owner, people.merchantA]) {
    const { total, list } = ownerEarnings(wallet, '0', '1000')
    const [left, withdrawn] = [balance({ wallet, earning: 'owner' }), balance({ wallet, earning: 'owner' }, 'withdrawal')]
    expect([list.length, list.reduce((sum, row) => sum + row.totalgold, 0).toFixed(2)]).toEqual([total, (left - withdrawn).toFixed(2)])
    expect([0, 1, 2].flatMap(number => ownerEarnings(wallet, String(number), '4').list)).toEqual(list.slice(0, 12))
  }
})

test('what rentals have brought is listed by who rented them out, and when', async () => {
  const isOwners = eq(orders.publisherId, people.owner)
  const all = await rentalEarnings(isOwners)
  expect(all.profitList.map(row => row.ordernum)).toEqual(ownerEarnings(people.owner, '0', '1000').list.filter(row => row.cartype === 1).map(row => row.ordernum))
  const [last, ...earlier] = all.profitList
  const period = { end: last!.create_time, pageNo: '0', pageSize: '2' }
  expect(await rentalEarnings(isOwners, period)).toEqual({
    profitRevenue: all.profitRevenue - last!.totalgold, profitCount: earlier.length, profitList: earlier.slice(0, 2),
  })
  expect((await rentalEarnings(isOwners, { begin: last!.create_time })).profitList).toEqual([last])
})

const returned = { by: ownerConsentReturnVehicle, returnMileageNum: '6500', lbOwnerMileageImg: '/pictures/scene-4.webp', status: '0' }
const cancelled = { by: rentVehicleCance, type: '1' }
const sold = { by: sellCar }

/** Of the first rental the rent is 136 yuan, of the third 336. The partner has invited the owner and the tenants. */
test.each([
  ['through the free port', 10, returned, { lbUploadingEntrance: 0 }, { rentgold: 136, cyclequip: 40, totalgold: 176 }, [0, 0, 0]],
  ['at 8.8 %', 10, returned, { lbUploadingEntrance: 1 }, { servicefee: 11.97, totalgold: 164.03 }, [6.8, 0, 4.78]],
  ['at 18.8 %', 10, returned, { lbUploadingEntrance: 2 }, { servicefee: 25.57, totalgold: 150.43 }, [0, 13.6, 10.22]],
  ['three hours late', 10, returned, { lbOwnerRealityReturnTime: sql`datetime(lb_return_time, '+3 hours')` }, { timeoutgold: 34, superprocess: 0, totalgold: 210 }, [0, 0, 0]],
  ['100 km too far', 10, returned, { lbDailyLimitDistance: 100 }, { timeoutgold: 0, superprocess: 68, totalgold: 244 }, [0, 0, 0]],
  ['cancelled too late', 18, cancelled, { lbUploadingEntrance: 2 }, { rentgold: 0, lb_refund_money: 68, servicefee: 0, totalgold: 68 }, [0, 0, 0]],
  ['whose tenant has bought the motorcycle', 11, sold, { lbUploadingEntrance: 1 }, { rentgold: 33.6, servicefee: 29.57, totalgold: 4.03 }, [0, 0, 0]],
] as const)('what a rental brings its owner and area partners: %s', (_, status, { by, ...given }, changes, card, shares) => {
  const id = orderIn(status)
  const { lbOrderNo, lbVehicleId } = orderBy(id)
  db.update(users).set({ lbSuperiorId: people.partner }).run()
  db.update(orders).set({ lbStatus: 11 }).where(and(eq(orders.lbVehicleId, lbVehicleId), ne(orders.id, id))).run()
  db.update(orders).set(changes).where(eq(orders.id, id)).run()
  const partners = () => (['partner5', 'partner10', 'partner40'] as const).map(earning => earningsOf(people.partner, earning))
  const before = partners()
  take(id, 'owner', by, given)
  expect(ownerEarnings(people.owner, '0', '100').list.find(row => row.ordernum === lbOrderNo)).toMatchObject(card)
  expect(partners().map((sum, n) => wholeFen(sum - before[n]!))).toEqual(shares)
  const order = orderBy(id)
  expect(costOf({ ...order, tenantPartnerId: order.lbTenantId }), 'a tenant who is a partner pays the same').toBe(costOf(order))
})

test('an order keeps the long-rent discount that it was made with, until its period or price is another', () => {
  const begin = '2092-01-01 09:00:00'
  const { id } = place('long', 900, { who: 'nurse', vehicle: '2003', begin, end: '2092-01-09 09:00:00' })
  const discount = () => orderBy(id).longRent
  const tiers = tiersFor('2003')
  expect([discount(), tiers.length]).toEqual([tiers[0], 4])
  take(id, 'tenant', againPay)
  take(id, 'owner', consentOrder)
  take(id, 'tenant', renterChangeTime, {}, 7 * 24 * 60)
  take(id, 'owner', ownerConsentUpdateTime)
  expect(discount()).toBe(tiers[1])
  db.update(orders).set({ lbStatus: 2 }).where(eq(orders.id, id)).run()
  take(id, 'owner', consentChangePrice, { rentMoney: '900' })
  expect(discount()).toBe(0)
})
