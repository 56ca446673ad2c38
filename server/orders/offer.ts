import { and, eq, inArray } from 'drizzle-orm'
import type { BookingData } from '../../src/api/order'
import { db } from '../database'
import { earnedBy } from '../merchants'
import { reservationOf } from '../purchases'
import { refuse } from '../refusal'
import { wire } from '../rows'
import { orders, ridingEquipment, type Vehicle } from '../tables'
import { vehicleBy } from '../vehicles'
import { gearOf, policiesFor, tiersOf } from '../vehicles/terms'
import { holdsViolationDeposit } from './statuses'

/** What a motorcycle is rented for. */

/** What the policies cover: accidents in units of 10,000 yuan, the rest in yuan and fractions of the damage. */
export const cover = {
  lbRidingAccidentCoverage: 22,
  lbRidingAccidentProportion: 100,
  lbCarDamageInsuranceCover: 5000, // the agreement allows no more
  lbCarDamageInsurancePropor: 0.8,
  lbCarDamageInsuranceDeduc: 500,
  lbTertiumQuidCoverage: 500000,
  lbTertiumQuidRatio: 0.8,
  lbDaoQiangCoverage: 20000,
  lbDaoQiangProportion: 0.8,
}

/** The platform insures accident and damage where the owner doesn't, in yuan per copy and day. */
export const platform = { accident: 10, damage: 15 }

/** The same for every motorcycle, as the contract and several pages say. */
const violationDeposit = 1500

/** The returned order whose violation deposit is still held: the next order takes it over. */
export const depositToTakeOver = (userId: string) => db.select({ id: orders.id }).from(orders)
  .where(and(eq(orders.lbTenantId, userId), inArray(orders.lbStatus, holdsViolationDeposit))).orderBy(orders.createTime).get()?.id

/** What a rider must know to book a vehicle, and what an order is computed from. */
export function bookingData(vehicle: Vehicle, userId: string | undefined): BookingData {
  const policies = policiesFor(vehicle.id)
  const gear = gearOf(vehicle.id)
  const premium = (flag: number | undefined, own: number | null | undefined, otherwise = 0) => flag === 2 ? own ?? 0 : otherwise
  return {
    refusal: refusedTenant(userId, vehicle) ?? null,
    vehicleImg: vehicle.lbVehicleImg ?? '',
    vehicleName: vehicle.lbVehicleName,
    vehiclePlate: vehicle.lbVehiclePlate ?? '',
    vehicleDailyRent: vehicle.lbVehicleDailyRent ?? 0,
    vehicleDeposit: vehicle.lbDeposit ?? 0,
    vehicleIllegalDeposit: violationDeposit,
    vehicleServiceCharge: vehicle.lbVehicleServiceCharge ?? 0,
    lbIfDiscounts: vehicle.lbIfDiscounts,
    lbVehicleProportions: tiersOf(vehicle.id).map(({ lbProportion }) => ({ lbProportion })),
    userDeposit: userId && depositToTakeOver(userId) ? violationDeposit : 0,
    equipmentState: gear.length ? 1 : 2,
    equipmentList: gear.map(item => ({
      ...wire(ridingEquipment, item),
      lb_riding_equipment_img: item.lbRidingEquipmentImg ?? '',
      lb_riding_equipment_brand: item.lbRidingEquipmentBrand ?? '',
      lb_riding_equipment_size: item.lbRidingEquipmentSize ?? '',
    })),
    vehicleAccident: premium(policies?.lbIfRidingAccident, policies?.lbRidingAccident, platform.accident),
    vehicleInsurance: premium(policies?.lbIfCarDamageInsurance, policies?.lbCarDamageInsurance, platform.damage),
    vehicleQuid: premium(policies?.lbIfTertiumQuid, policies?.lbTertiumQuid),
    vehicleQiang: premium(policies?.lbIfDaoQiang, policies?.lbDaoQiang),
    ifRidingAccident: policies?.lbIfRidingAccident ?? 1,
    ifCarDamageInsurance: policies?.lbIfCarDamageInsurance ?? 1,
    ifTertiumQuid: policies?.lbIfTertiumQuid ?? 1,
    ifDaoQiang: policies?.lbIfDaoQiang ?? 1,
    ...cover,
  }
}

/** Why this user can't rent the vehicle at all, or nothing. Period and price are another matter. */
function refusedTenant(userId: string | undefined, vehicle: Vehicle) {
  // What staff publish is their merchant's.
  if (userId && [vehicle.lbUploadingUserId, earnedBy(vehicle).earnerId].includes(userId)) return '不能租赁自己的车辆'
  if (vehicle.lbIfReserve === 2) return '该车辆已售出'
  if (vehicle.lbIsShelf !== 1 || vehicle.lbVehicleAudit !== 2) return '该车辆已下架'
  if (vehicle.lbIfRentableVendibility === 0) return '该车辆仅供出售'
  return reservationOf(vehicle.id) && '该车辆已被预订购买，暂不能租赁'
}

/** The vehicle, when this user can rent it. */
export function rentableBy(userId: string, vehicleId: string | undefined) {
  const vehicle = vehicleBy(vehicleId)
  const refused = refusedTenant(userId, vehicle)
  return refused ? refuse(refused) : vehicle
}
