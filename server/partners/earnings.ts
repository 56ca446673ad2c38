import { and, desc, eq, exists, inArray, sql, type SQL } from 'drizzle-orm'
import type { PartnerEarning } from '../../src/api/partner'
import { db } from '../database'
import type { Earning } from '../ledger'
import { refuse } from '../refusal'
import { page } from '../rows'
import { ledger, orders, users, vehicles, type Partner } from '../tables'
import { inPeriod, type Filter } from './filter'

/** What rentals have brought an area partner, a row for each order and rate, the latest first. */

/** By the app's codes of the rates */
const earnings = new Map<string, Earning>([['1', 'partner5'], ['2', 'partner10'], ['3', 'partner40']])
export const earningOf = (rate = '') => earnings.get(rate) ?? refuse('请选择收益类型')
export const allRates = [...earnings.values()]

const earnedBy = ({ lbUserId }: Partner, ...rates: Earning[]) =>
  and(eq(ledger.wallet, lbUserId), eq(ledger.held, false), eq(ledger.purpose, 'fee'), inArray(ledger.earning, rates))

const latestFirst = [desc(ledger.createTime), desc(ledger.id)]

const overuse = (kind: number) => sql`iif(${orders.lbIfOvertimeOutrange} = ${kind}, ${orders.lbIfOvertimeOutrangeMoney}, 0)`.mapWith(ledger.amount)

const rows = (those: SQL | undefined): PartnerEarning[] => db.select({
  earningstype: sql<number>`CASE ${ledger.earning} WHEN 'partner5' THEN 1 WHEN 'partner10' THEN 2 ELSE 3 END`,
  createTime: ledger.createTime,
  ordernumber: orders.lbOrderNo,
  carname: orders.lbVehicleName,
  carusername: sql<string>`coalesce(${users.lbName}, ${users.lbNickname}, '')`,
  renttime: sql<string>`substr(${orders.lbCollectionTime}, 1, 16) || '至' || substr(${orders.lbReturnTime}, 1, 16)`,
  rentmoney: orders.lbVehicleSumRent,
  supermileage: overuse(3),
  overfee: overuse(2),
  totalearnings: ledger.amount,
}).from(ledger).innerJoin(orders, eq(orders.id, ledger.recordId)).innerJoin(users, eq(users.id, orders.publisherId))
  .where(those).orderBy(...latestFirst).all()

export const allEarnings = (partner: Partner) => rows(earnedBy(partner, ...allRates))

/** Of one rate; the period is that of the day on which a rental begins, as the list shows it, and the city the motorcycle's. */
export function earningsAt(rate: string | undefined, partner: Partner, { cityName, ...period }: Filter, number?: string, size?: string) {
  const fits = and(inPeriod(orders.lbCollectionTime, period), cityName ? eq(vehicles.lbCity, cityName) : undefined)
  const those = and(earnedBy(partner, earningOf(rate)), fits && exists(db.select({ id: orders.id }).from(orders)
    .innerJoin(vehicles, eq(vehicles.id, orders.lbVehicleId)).where(and(eq(orders.id, ledger.recordId), fits))))
  const { list, ...counts } = page(db.select({ id: ledger.id }).from(ledger).where(those).orderBy(...latestFirst), number, size)
  return { ...counts, list: rows(inArray(ledger.id, list.map(({ id }) => id))) }
}
