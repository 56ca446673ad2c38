import { and, eq, inArray, or, sql, sum } from 'drizzle-orm'
import { db } from '../database'
import { merchants, orders } from '../tables'

/** What rentals have brought a merchant since its owner can have it, in yuan. */

const slot = sql.placeholder
const profit = { yuan: sum(orders.earned).mapWith(orders.earned) }

const ofStore = db.select(profit).from(orders).where(eq(orders.storeId, slot('storeId'))).prepare()
export const storeProfit = (storeId: string) => ofStore.get({ storeId })?.yuan ?? 0

const stores = db.select({ id: merchants.id }).from(merchants).where(or(eq(merchants.id, slot('headId')), eq(merchants.merchantId, slot('headId'))))
const ofPerson = db.select(profit).from(orders).where(and(inArray(orders.storeId, stores), eq(orders.publisherId, slot('userId')))).prepare()
/** Of one person in all stores of the merchant, earlier ones included. */
export const personProfit = (userId: string, headId: string) => ofPerson.get({ userId, headId })?.yuan ?? 0
