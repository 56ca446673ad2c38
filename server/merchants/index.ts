import { eq, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { db } from '../database'
import { merchantEmployees, merchants, type Vehicle } from '../tables'

/** A merchant is a head store with its branches. Whoever works in one of them works for the owner of the head store. */

const head = alias(merchants, 'head')

const store = db.select({
  storeId: merchants.id, headId: head.id, ownerId: head.userId, employeeId: merchantEmployees.id, employeeType: merchantEmployees.employeeType,
}).from(merchantEmployees)
  .innerJoin(merchants, eq(merchants.id, merchantEmployees.merchantId))
  .innerJoin(head, eq(head.id, sql`iif(${merchants.merchantId} = '0', ${merchants.id}, ${merchants.merchantId})`))
  .where(eq(merchantEmployees.userId, sql.placeholder('userId'))).prepare()

/** Where somebody works, and for whom, or nothing. */
export const storeOf = (userId: string) => store.get({ userId })

/** The store that a motorcycle stands in, or nothing: all that the merchant's owner rents out, and what staff have published there. */
export function storeWith({ lbUploadingUserId, lbIfRentableVendibility, type2 }: Vehicle) {
  const place = lbIfRentableVendibility ? storeOf(lbUploadingUserId) : undefined
  return place && (type2 === '1' || place.ownerId === lbUploadingUserId) ? place : undefined
}

/** Who gets the owner's part of what a motorcycle brings from now on, and what an order remembers of the store. */
export function earnedBy(vehicle: Vehicle) {
  const place = storeWith(vehicle)
  return { earnerId: place?.ownerId ?? vehicle.lbUploadingUserId, storeId: place?.storeId ?? null, publisherId: vehicle.lbUploadingUserId }
}
