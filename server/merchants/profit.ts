import { and, eq, inArray, sql, sum, type SQLWrapper } from 'drizzle-orm'
import { db } from '../database'
import { merchants, orders } from '../tables'
import { isOf } from '.'

/** What rentals have brought a merchant since its owner can have it, in yuan. */

const slot = sql.placeholder
const profit = { yuan: sum(orders.earned).mapWith(orders.earned) }

const ofStore = db.select(profit).from(orders).where(eq(orders.storeId, slot('storeId'))).prepare()
export const storeProfit = (storeId: string) => ofStore.get({ storeId })?.yuan ?? 0

/** Rentals of what somebody has published in any store of the merchant, earlier ones included. */
export const rentedOutBy = (userId: string | SQLWrapper, headId: string | SQLWrapper) => and(eq(orders.publisherId, userId), inArray(orders.storeId,
  db.select({ id: merchants.id }).from(merchants).where(isOf(headId))))!

const ofPerson = db.select(profit).from(orders).where(rentedOutBy(slot('userId'), slot('headId'))).prepare()
export const personProfit = (userId: string, headId: string) => ofPerson.get({ userId, headId })?.yuan ?? 0
