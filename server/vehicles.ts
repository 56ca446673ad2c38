import { and, eq, inArray, sql } from 'drizzle-orm'
import { db } from './database'
import { live } from './orders/statuses'
import { reservationOf } from './purchases'
import { refuse } from './refusal'
import type { Asker } from './session'
import { orders, vehicles } from './tables'

const byId = db.select().from(vehicles).where(eq(vehicles.id, sql.placeholder('id'))).prepare()

export const vehicleBy = (id = '') => byId.get({ id }) ?? refuse('该车辆不存在')

/** For what nobody but its owner may change. */
export function ownVehicle(id: string | undefined, asker: Asker) {
  const vehicle = vehicleBy(id)
  asker.party(vehicle.lbUploadingUserId)
  return vehicle.deletedTime ? refuse('该车辆已删除') : vehicle
}

/** Refuses what would take a motorcycle from somebody who has paid for it. */
export function checkNotPromised(vehicleId: string, deed: '出售' | '删除' | '转移') {
  const order = db.select({ id: orders.id }).from(orders).where(and(eq(orders.lbVehicleId, vehicleId), inArray(orders.lbStatus, live))).get()
  if (order ?? reservationOf(vehicleId)) refuse(`该车辆还有未完成的订单，暂不能${deed}`)
}
