import { and, eq, inArray, or, sql, type SQL } from 'drizzle-orm'
import { db } from '../database'
import { merchantEmployees, merchants, vehicles, type Vehicle } from '../tables'
import { isOf, storeOf, storeWith, type Store } from '.'
import { answersFor } from './rights'

/** Which motorcycles are a merchant's, and who may do what with them. */

export const isForRent = inArray(vehicles.lbIfRentableVendibility, [1, 2])

/** Of what its people have uploaded: all that the owner rents out, and what staff have published for the merchant. */
export const isMerchants = (ownerId: string) => and(isForRent, or(eq(vehicles.type2, '1'), eq(vehicles.lbUploadingUserId, ownerId)))

const uploadedIn = (stores: SQL | undefined) => inArray(vehicles.lbUploadingUserId, db.select({ id: merchantEmployees.userId })
  .from(merchantEmployees).innerJoin(merchants, eq(merchants.id, merchantEmployees.merchantId)).where(stores))

export const inStore = ({ storeId, ownerId }: Pick<Store, 'storeId' | 'ownerId'>) => and(isMerchants(ownerId), uploadedIn(eq(merchants.id, storeId)))
export const inMerchant = ({ headId, ownerId }: Store) => and(isMerchants(ownerId), uploadedIn(isOf(headId)))

const uploadedBy = (userId: string) => eq(vehicles.lbUploadingUserId, userId)

/** The merchant's owner finds all of its motorcycles in the own garage, staff only what is private. */
export function inOwnGarage(userId: string) {
  const place = storeOf(userId)
  if (place?.ownerId === userId) return or(uploadedBy(userId), inMerchant(place))
  return and(uploadedBy(userId), place && sql`${isMerchants(place.ownerId)} IS NOT TRUE`)
}

/** All that somebody may change. */
export function changeableBy(userId: string) {
  const place = storeOf(userId)
  const others = place && (place.ownerId === userId ? inMerchant(place) : place.principalId === userId ? inStore(place) : undefined)
  return or(uploadedBy(userId), others)
}

/** Given away among the people of a merchant, a motorcycle stays there. */
export function staysWith(receiverId: string, vehicle: Vehicle) {
  const place = storeWith(vehicle)
  return place !== undefined && place.headId === storeOf(receiverId)?.headId
}

/** Where the receiver will find it, by the name that the app gives that page. */
export const garageAfter = (receiverId: string, vehicle: Vehicle) =>
  storeWith({ ...vehicle, lbUploadingUserId: receiverId, type2: staysWith(receiverId, vehicle) ? '1' : '' }) ? '商家车库' : '我的车库'

// --- the same for one motorcycle -----------------------------------------------------------------

export type Right = (userId: string, vehicle: Vehicle) => boolean

export const mayChange: Right = (userId, vehicle) => {
  if (userId === vehicle.lbUploadingUserId) return true
  const place = storeWith(vehicle)
  return place !== undefined && answersFor(userId, place)
}

export const mayDelete: Right = (userId, vehicle) => userId === (storeWith(vehicle)?.ownerId ?? vehicle.lbUploadingUserId)

export const mayGiveAway: Right = (userId, vehicle) => userId === vehicle.lbUploadingUserId || mayDelete(userId, vehicle)
