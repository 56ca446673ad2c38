import { and, eq, inArray, or } from 'drizzle-orm'
import { db } from '../database'
import { isFirstLook } from '../looks'
import { mayChange, type Right } from '../merchants/vehicles'
import { live } from '../orders/statuses'
import { reservationOf } from '../purchases'
import { refuse } from '../refusal'
import { byId } from '../rows'
import type { Asker } from '../session'
import { orders, purchases, vehicleBrowses, vehicleCollects, vehicles } from '../tables'

export const vehicleBy = (id?: string) => byId(vehicles, id) ?? refuse('该车辆不存在')

/** Has the user rented, bought, rented out or sold it? The pages of those orders still ask for the vehicle. */
const hadPartIn = (userId: string, vehicleId: string) =>
  db.select({ id: orders.id }).from(orders)
    .where(and(eq(orders.lbVehicleId, vehicleId), or(eq(orders.lbTenantId, userId), eq(orders.lbOwnerId, userId)))).get()
  ?? db.select({ id: purchases.id }).from(purchases)
    .where(and(eq(purchases.lbVehicleId, vehicleId), or(eq(purchases.lbRentId, userId), eq(purchases.lbUpdateId, userId)))).get()

/** A vehicle that is under review or deleted is there for whoever may change it and for both sides of its orders. */
export function visibleVehicle(vehicleId: string | undefined, viewer: string | undefined) {
  const vehicle = vehicleBy(vehicleId)
  const isHidden = vehicle.lbVehicleAudit !== 2 || vehicle.deletedTime
  if (isHidden && !(viewer && (mayChange(viewer, vehicle) || hadPartIn(viewer, vehicle.id)))) refuse('该车辆不存在')
  return vehicle
}

/** The same for its page: the looks of others make it popular. */
export function lookAt(vehicleId: string | undefined, asker: Asker) {
  const userId = asker.user?.id
  const vehicle = visibleVehicle(vehicleId, userId)
  const isOwn = userId === vehicle.lbUploadingUserId
  if (!isOwn && isFirstLook('vehicle', vehicle.id, asker)) db.insert(vehicleBrowses).values({ vehicleId: vehicle.id, userId }).run()
  return vehicle
}

/** The entry of a vehicle among somebody's favourites. */
export const collectOf = (vehicleId: string, userId = '') => db.select().from(vehicleCollects)
  .where(and(eq(vehicleCollects.userId, userId), eq(vehicleCollects.vehicleId, vehicleId))).get()

/** For whoever has published it, and for those who answer for the store that it stands in; less `may` be for the merchant's owner alone. */
export function ownVehicle(id: string | undefined, asker: Asker, may: Right = mayChange) {
  const vehicle = vehicleBy(id)
  if (!may(asker.sender().id, vehicle)) refuse('无权查看或操作')
  return vehicle.deletedTime ? refuse('该车辆已删除') : vehicle
}

/** Refuses what would take a motorcycle from somebody who has paid for it. */
export function checkNotPromised(vehicleId: string, deed: '出售' | '删除' | '转移') {
  const order = db.select({ id: orders.id }).from(orders).where(and(eq(orders.lbVehicleId, vehicleId), inArray(orders.lbStatus, live))).get()
  if (order ?? reservationOf(vehicleId)) refuse(`该车辆还有未完成的订单，暂不能${deed}`)
}
