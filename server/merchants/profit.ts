import { and, eq, inArray, sum, type SQL } from 'drizzle-orm'
import { db } from '../database'
import { merchants, orders } from '../tables'
import { isOf } from '.'

/** What rentals have brought a merchant since its owner can have it, in yuan. */

const profitOf = (which: SQL) => db.select({ yuan: sum(orders.earned).mapWith(orders.earned) }).from(orders).where(which).get()?.yuan ?? 0

export const storeProfit = (storeId: string) => profitOf(eq(orders.storeId, storeId))

/** Rentals of what somebody has published in any store of the merchant, earlier ones included. */
export const rentedOutBy = (userId: string, headId: string) => and(eq(orders.publisherId, userId), inArray(orders.storeId,
  db.select({ id: merchants.id }).from(merchants).where(isOf(headId))))!

export const personProfit = (userId: string, headId: string) => profitOf(rentedOutBy(userId, headId))
