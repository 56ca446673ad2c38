import { setImmediate } from 'node:timers/promises'
import { and, count, desc, eq, gte, inArray, isNotNull, lt, sql, sum, type SQL } from 'drizzle-orm'
import { unionAll } from 'drizzle-orm/sqlite-core'
import type { OwnerEarning } from '../../src/api/earnings'
import type { StoreEarning } from '../../src/api/merchant'
import { db } from '../database'
import { isOneOf, page, paging } from '../rows'
import { orders, purchases, users, type Order, type Purchase } from '../tables'
import { earningOf } from './money'

/** What rentals and sales have brought, a row for each: the same for their owner, and for a store and those who work there. */

const nothing = {
  rentgold: 0, cyclequip: 0, appreciation: 0, discount: 0, timeoutgold: 0, superprocess: 0, lb_refund_money: 0, servicefee: 0, cargold: 0, totalgold: 0,
  lbCollectionTime: null, lbReturnTime: null,
}

function rowsOf(records: (Order | Purchase)[]): OwnerEarning[] {
  const sides = (record: Order | Purchase) =>
    'lbTenantId' in record ? { seller: record.publisherId, client: record.lbTenantId } : { seller: record.lbUpdateId, client: record.lbRentId }
  const ids = records.flatMap(record => Object.values(sides(record)))
  const people = new Map(db.select().from(users).where(isOneOf(users.id, [...new Set(ids)])).all().map(user => [user.id, user]))
  const nameOf = (id: string) => people.get(id)?.lbName ?? people.get(id)?.lbNickname ?? ''
  return records.map(record => {
    const { seller, client } = sides(record)
    return {
      ...nothing,
      ...'lbTenantId' in record ? {
        cartype: 1,
        ordernum: record.lbOrderNo,
        discount: record.longRent,
        lbCollectionTime: record.lbCollectionTime,
        lbReturnTime: record.lbReturnTime,
        ...earningOf(record),
      } : { cartype: 2, ordernum: record.id, cargold: record.lbPayMoney, totalgold: record.lbPayMoney },
      createTime: record.earnedTime!,
      vehiclename: record.lbVehicleName,
      lbVehiclePlate: record.lbVehiclePlate,
      uploadPeopleName: nameOf(seller),
      lbName: nameOf(client),
      lbIdCard: people.get(client)?.lbIdCard ?? '',
    }
  })
}

/** All that somebody has earned as an owner, the latest first. */
export function ownerEarnings(userId: string, pageNum?: string, pageSize?: string) {
  const earned = (table: typeof orders | typeof purchases) => db.select({ id: table.id, time: table.earnedTime }).from(table)
    .where(and(eq(table.earnerId, userId), isNotNull(table.earnedTime)))
  const { list, ...counts } = page(unionAll(earned(orders), earned(purchases)).orderBy(sql`2 DESC, 1 DESC`), pageNum, pageSize)
  const ids = list.map(({ id }) => id)
  const records = new Map([
    ...db.select().from(orders).where(inArray(orders.id, ids)).all(), ...db.select().from(purchases).where(inArray(purchases.id, ids)).all(),
  ].map(record => [record.id, record]))
  return { ...counts, list: rowsOf(ids.map(id => records.get(id)!)) }
}

/** So many of thousands are read at a time. Then it is others' turn. */
const part = 200

/**
 * What the rentals of a store (`eq(orders.storeId, …)`) or of somebody there (`eq(orders.publisherId, …)`) have brought, the
 * latest first: within a period, whose `end` no longer belongs to it; all at once without a `pageSize`. The sum is that of all pages.
 */
export async function rentalEarnings(which: SQL, { begin, end, pageNo, pageSize }: { begin?: string; end?: string; pageNo?: string; pageSize?: string } = {}) {
  const isEarned = and(which, isNotNull(orders.earnedTime), begin ? gte(orders.earnedTime, begin) : undefined, end ? lt(orders.earnedTime, end) : undefined)
  const { revenue, number } = db.select({ revenue: sum(orders.earned).mapWith(orders.earned), number: count() }).from(orders).where(isEarned).get()!
  const latestFirst = [desc(orders.earnedTime), desc(orders.id)]
  const query = db.select({ id: orders.id }).from(orders).where(isEarned).orderBy(...latestFirst)
  const { limit, offset } = paging(pageNo, pageSize)
  const ids = (pageSize === undefined ? query.all() : query.limit(limit).offset(offset).all()).map(({ id }) => id)
  const profitList: StoreEarning[] = []
  for (let from = 0; from < ids.length; from += part) {
    if (from) await setImmediate()
    const rows = rowsOf(db.select().from(orders).where(isOneOf(orders.id, ids.slice(from, from + part))).orderBy(...latestFirst).all())
    profitList.push(...rows.map(({ createTime, ...row }) => ({ ...row, create_time: createTime })))
  }
  return { profitRevenue: revenue ?? 0, profitCount: number, profitList }
}
