import { and, count, desc, eq, inArray, isNull, sql, sum, type SQL } from 'drizzle-orm'
import { policies } from '../../src/shared/vehicles/policies'
import { db } from '../database'
import { earnedBy } from '../merchants'
import { garageAfter } from '../merchants/vehicles'
import { live } from '../orders/statuses'
import { nobody, peopleInRows, personInRow } from '../people/accounts'
import { reservationOf } from '../purchases'
import { wire, type paging } from '../rows'
import { allocationItems, orders, users, vehicles, vehicleTransfers, vehicleTypes, type Vehicle } from '../tables'
import { gearOf, policiesFor } from './terms'

/** What a garage lists: its motorcycles, with what each one lacks and earns. */

// Prepared, as `gearOf` and `policiesFor` are: each row asks them all.
const slot = sql.placeholder

const idsOf = (which: SQL | undefined) => db.select({ id: vehicles.id }).from(vehicles)
  .where(and(isNull(vehicles.deletedTime), which)).orderBy(desc(vehicles.createTime), desc(vehicles.id)).all().map(({ id }) => id)

/**
 * One page of a garage, the newest first; of hundreds only its rows are read. What is `offered` to the viewer stands above all:
 * it isn't there yet, and not counted.
 */
export function garagePage<Row>(own: SQL | undefined, offered: SQL | undefined, { limit, offset }: ReturnType<typeof paging>, rowOf: (id: string) => Row) {
  const there = idsOf(own)
  const ids = [...new Set([...offered ? idsOf(offered) : [], ...there])]
  return {
    vehicleCount: there.length,
    vehicleList: { total: ids.length, pages: Math.ceil(ids.length / limit), list: ids.slice(offset, offset + limit).map(rowOf) },
  }
}

/** What others offer somebody as a gift. */
export const isOfferedTo = (userId: string) =>
  inArray(vehicles.id, db.select({ id: vehicleTransfers.vehicleId }).from(vehicleTransfers).where(eq(vehicleTransfers.receiverId, userId)))

const rowOf = db.select({ vehicle: vehicles, person: personInRow, typeName: vehicleTypes.lbName, transfer: vehicleTransfers }).from(vehicles)
  .innerJoin(users, eq(users.id, vehicles.lbUploadingUserId)).leftJoin(vehicleTypes, eq(vehicleTypes.id, vehicles.lbVehicleType))
  .leftJoin(vehicleTransfers, eq(vehicleTransfers.vehicleId, vehicles.id))
  .where(eq(vehicles.id, slot('id'))).prepare()

/** A motorcycle as `viewerId` sees it in a garage. To whom it is offered, it is not yet there to be changed. */
export function garageRow(id: string, viewerId: string) {
  const { vehicle, person, typeName, transfer } = rowOf.get({ id })!
  const gift = transfer?.receiverId === viewerId ? transfer : undefined
  const giver = gift ? peopleInRows([gift.giverId])(gift.giverId) : nobody
  return {
    ...wire(vehicles, vehicle),
    ...person,
    ...lacks(vehicle),
    vehicle_type_name: typeName,
    lb_vehicle_driving_license: gift ? null : vehicle.lbVehicleDrivingLicense,
    status: gift ? `接收后进入“${garageAfter(viewerId, vehicle)}”` : standing(vehicle, transfer !== null),
    transferState: gift ? 1 : 0,
    transfer_id: gift?.id ?? null,
    transfer_wechat_name: giver.lb_wechat_nickname,
    transfer_alipay_name: giver.lb_alipay_nickname,
    transfer_name: giver.lb_nickname,
    lb_personal_car: gift || vehicle.lbUploadingUserId === viewerId ? 1 : 2,
  }
}

/** Of the first 1 means that it is set, of the others that it is not. */
function lacks({ id, lbVehicleConfiguration, lbIfVendibilityRentable }: Vehicle) {
  const items = () => db.select({ id: allocationItems.vehicleid }).from(allocationItems).where(eq(allocationItems.vehicleid, id)).get()
  const held = policiesFor(id)
  return {
    peizhi: lbIfVendibilityRentable === 2 ? items() ? 1 : 2 : lbVehicleConfiguration ? 1 : 2,
    baoxian: policies.some(({ flag }) => held?.[flag] === 2) ? 2 : 1,
    zhuangbei: gearOf(id).length ? 2 : 1,
  }
}

const openOrders = db.select({ count: count() }).from(orders).where(and(eq(orders.lbVehicleId, slot('id')), inArray(orders.lbStatus, live))).prepare()

/**
 * What a motorcycle has brought whoever has its money now. An earlier owner's is theirs. Without the "+" SQLite may look through
 * all that a merchant has earned.
 */
const earnings = db.select({ orders: count(orders.earnedTime), yuan: sum(orders.earned).mapWith(orders.earned) }).from(orders)
  .where(and(eq(orders.lbVehicleId, slot('id')), eq(sql`+${orders.earnerId}`, slot('earner')))).prepare()

function standing(vehicle: Vehicle, isGivenAway: boolean) {
  if (vehicle.lbIfReserve === 2) return '已售出'
  const { id } = vehicle
  const open = openOrders.get({ id })!.count + (reservationOf(id) ? 1 : 0)
  const earned = earnings.get({ id, earner: earnedBy(vehicle).earnerId })!
  const texts = [isGivenAway && '等待对方接收', open && `${open}单进行中`, earned.orders && `收入￥${earned.yuan}（${earned.orders}单）`]
  return texts.filter(Boolean).join(' · ') || (vehicle.lbIfRentableVendibility ? '暂无订单' : '')
}
