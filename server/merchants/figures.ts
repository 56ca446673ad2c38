import { and, eq, inArray } from 'drizzle-orm'
import { db } from '../database'
import { scoresOf } from '../opinions/evaluations'
import { finished } from '../orders/statuses'
import { numberOf } from '../rows'
import { orders, vehicleEvaluations, vehicles } from '../tables'
import { shown } from '../vehicles/vehicleSearch'
import type { Store } from '.'
import { offeredServices } from './promotion'
import { inMerchant } from './vehicles'

/** What riders read of a merchant as a whole, whoever of its people has published a motorcycle. */
export const figuresOf = (store: Store) => ({
  vehicleNum: numberOf(vehicles, and(inMerchant(store), shown)),
  rentCount: numberOf(orders, and(eq(orders.earnerId, store.ownerId), inArray(orders.lbStatus, finished))),
  serviceNum: offeredServices(store.headId).length,
  ...db.select({ totalEvaluate: scoresOf(vehicleEvaluations).totalEvaluate }).from(vehicleEvaluations).innerJoin(vehicles, eq(vehicles.id, vehicleEvaluations.lbVehicleId))
    .where(inMerchant(store)).get()!,
})
