import { eq, or, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { db } from '../database'
import { merchantEmployees, merchants, type Vehicle } from '../tables'

/** A merchant is a head store with its branches. Whoever works in one of them works for the owner of the head store. */

const head = alias(merchants, 'head')

const isHead = eq(head.id, sql`iif(${merchants.merchantId} = '0', ${merchants.id}, ${merchants.merchantId})`)
/** `principalId` runs the store: its principal, or the merchant's owner. */
const store = { storeId: merchants.id, principalId: merchants.userId, headId: head.id, ownerId: head.userId }

// Prepared: a garage asks for each of its rows whose it is.
const byStore = db.select(store).from(merchants).innerJoin(head, isHead).where(eq(merchants.id, sql.placeholder('id'))).prepare()
const byUser = db.select({ ...store, employeeType: merchantEmployees.employeeType })
  .from(merchantEmployees).innerJoin(merchants, eq(merchants.id, merchantEmployees.merchantId)).innerJoin(head, isHead)
  .where(eq(merchantEmployees.userId, sql.placeholder('userId'))).prepare()

/** Is a store the merchant's head store or one of its branches? */
export const isOf = (headId: string) => or(eq(merchants.id, headId), eq(merchants.merchantId, headId))

export const storeBy = (id = '') => byStore.get({ id })
export type Store = NonNullable<ReturnType<typeof storeBy>>

/** A store as lists and look-ups give it: without its number, which lets staff in, and its licence. */
export const storeRow = {
  id: merchants.id,
  merchant_name: merchants.merchantName,
  owner_name: sql<string>`ifnull(${merchants.ownerName}, '')`,
  user_id: merchants.userId,
  merchant_id: merchants.merchantId,
  merchant_type: merchants.merchantType,
  merchant_grade: sql<number>`ifnull(${merchants.merchantGrade}, 3)`,
  shop_photo: sql<string>`ifnull(${merchants.shopPhoto}, '')`,
}

/** Where somebody works, and for whom, or nothing. */
export const storeOf = (userId: string) => byUser.get({ userId })

/** The store that a motorcycle stands in, or nothing: all that the merchant's owner rents out, and what staff have published there. */
export function storeWith({ lbUploadingUserId, lbIfRentableVendibility, type2 }: Vehicle) {
  const place = lbIfRentableVendibility ? storeOf(lbUploadingUserId) : undefined
  return place && (type2 === '1' || place.ownerId === lbUploadingUserId) ? place : undefined
}

/** The merchant that riders find behind a motorcycle, also one that its owner only sells. */
export function merchantOf(vehicle: Vehicle) {
  const place = storeOf(vehicle.lbUploadingUserId)
  return place?.ownerId === vehicle.lbUploadingUserId ? place : storeWith(vehicle)
}

/** Who gets the owner's part of what a motorcycle brings from now on, and what an order remembers of the store. */
export function earnedBy(vehicle: Vehicle) {
  const place = storeWith(vehicle)
  return { earnerId: place?.ownerId ?? vehicle.lbUploadingUserId, storeId: place?.storeId ?? null, publisherId: vehicle.lbUploadingUserId }
}
