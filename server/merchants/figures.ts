import { and, eq, inArray, isNull, sum, type SQL } from 'drizzle-orm'
import { db } from '../database'
import { scoresOf } from '../opinions/evaluations'
import { finished } from '../orders/statuses'
import { numberOf } from '../rows'
import { merchantEmployees, merchants, orders, vehicleEvaluations, vehicles } from '../tables'
import { isShown } from '../vehicles/vehicleSearch'
import { isOf, type Store } from '.'
import { offeredServices } from './promotion'
import { inMerchant, inStore, isMerchants } from './vehicles'

/** How many motorcycles and people a merchant has, and in yuan what rentals have brought since its owner can have it. */

const isThere = isNull(vehicles.deletedTime)

const profitOf = (which: SQL | undefined) => db.select({ yuan: sum(orders.earned).mapWith(orders.earned) }).from(orders).where(which).get()?.yuan ?? 0

export const figuresOfStore = ({ storeId, ownerId }: Pick<Store, 'storeId' | 'ownerId'>) => ({
  employeeCount: numberOf(merchantEmployees, eq(merchantEmployees.merchantId, storeId)),
  carCount: numberOf(vehicles, and(isThere, inStore({ storeId, ownerId }))),
  profitCount: profitOf(eq(orders.storeId, storeId)),
})

/** Rentals of what somebody has published in any store of the merchant, earlier ones included. */
export const rentedOutBy = (userId: string, headId: string) => and(eq(orders.publisherId, userId), inArray(orders.storeId,
  db.select({ id: merchants.id }).from(merchants).where(isOf(headId))))!

export const figuresOfPerson = (userId: string, { headId, ownerId }: Store) => ({
  carCount: numberOf(vehicles, and(isThere, eq(vehicles.lbUploadingUserId, userId), isMerchants(ownerId))),
  profitCount: profitOf(rentedOutBy(userId, headId)),
})

/** What riders read of a merchant as a whole, whoever of its people has published a motorcycle. */
export const figuresOf = (store: Store) => ({
  vehicleNum: numberOf(vehicles, and(inMerchant(store), isShown)),
  rentCount: numberOf(orders, and(eq(orders.earnerId, store.ownerId), inArray(orders.lbStatus, finished))),
  serviceNum: offeredServices(store.headId).length,
  ...db.select({ totalEvaluate: scoresOf(vehicleEvaluations).totalEvaluate }).from(vehicleEvaluations).innerJoin(vehicles, eq(vehicles.id, vehicleEvaluations.lbVehicleId))
    .where(inMerchant(store)).get()!,
})
