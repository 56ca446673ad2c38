import { and, desc, eq, inArray, sql, type SQL } from 'drizzle-orm'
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

const overuse = (kind: number) => sql`iif(${orders.lbIfOvertimeOutrange} = ${kind}, ${orders.lbIfOvertimeOutrangeMoney}, 0)`.mapWith(ledger.amount)

const rows = (...those: (SQL | undefined)[]) => db.select({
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
  .innerJoin(vehicles, eq(vehicles.id, orders.lbVehicleId)).where(and(...those)).orderBy(desc(ledger.createTime), desc(ledger.id))

export const allEarnings = (partner: Partner) => rows(earnedBy(partner, ...allRates)).all()

/** Of one rate; the period is that of the day on which a rental begins, as the list shows it, and the city the motorcycle's. */
export const earningsAt = (rate: string | undefined, partner: Partner, { cityName, ...period }: Filter, number?: string, size?: string) => page(
  rows(earnedBy(partner, earningOf(rate)), inPeriod(orders.lbCollectionTime, period), cityName ? eq(vehicles.lbCity, cityName) : undefined), number, size, 1)
