import { and, eq, inArray } from 'drizzle-orm'
import { db } from '../database'
import { finished } from '../orders/statuses'
import { merchants, orders, vehicleEvaluations, vehicles } from '../tables'
import { scores } from '../vehicles/scores'
import { shown } from '../vehicles/vehicleSearch'
import type { Store } from '.'
import { offeredCount } from './promotion'
import { inMerchant } from './vehicles'

/** What riders read of a merchant as a whole, whoever of its people has published a motorcycle. */
export const figuresOf = (store: Store) => ({
  ...db.select({
    vehicleNum: db.$count(vehicles, and(inMerchant(store), shown)),
    rentCount: db.$count(orders, and(eq(orders.earnerId, store.ownerId), inArray(orders.lbStatus, finished))),
    serviceNum: offeredCount(merchants.id),
  }).from(merchants).where(eq(merchants.id, store.headId)).get()!,
  ...db.select({ totalEvaluate: scores.totalEvaluate }).from(vehicleEvaluations).innerJoin(vehicles, eq(vehicles.id, vehicleEvaluations.lbVehicleId))
    .where(inMerchant(store)).get()!,
})
