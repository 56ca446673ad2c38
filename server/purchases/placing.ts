import { and, eq } from 'drizzle-orm'
import { rentPaymentOrder } from '../../src/api/usedCar'
import { wholeFen } from '../../src/shared/money'
import { purchaseStatus as at } from '../../src/shared/orders/purchaseStatus'
import { db } from '../database'
import { earnedBy } from '../merchants'
import { countOrder } from '../orders/placing'
import { orderBy } from '../orders/step'
import { paymentFor } from '../provider'
import { refuse } from '../refusal'
import { purchases, type Purchase, type Vehicle } from '../tables'
import { vehicleBy } from '../vehicles'
import { creditOf, reservationOf } from '.'

/** What somebody buys, for how much, and the payment that this takes. */

/** Why this user can't buy the vehicle, or nothing. */
export function refusedBuyer(userId: string | undefined, vehicle: Vehicle) {
  if (userId && [vehicle.lbUploadingUserId, earnedBy(vehicle).earnerId].includes(userId)) return '不能购买自己的车辆'
  const reservation = reservationOf(vehicle.id)
  if (reservation) return reservation.lbRentId === userId ? '您已下单，请在订单中查看' : '该车已被预订'
  if (vehicle.lbIfReserve === 2) return '该车辆已售出'
  if (vehicle.lbIsShelf !== 1 || vehicle.lbVehicleAudit !== 2) return '该车辆已下架'
  return vehicle.lbIfRentableVendibility === 1 || !vehicle.lbVehicleRollOutPrice ? '该车辆仅供租赁' : undefined
}

/** The vehicle, when this user can buy it. */
export function buyableBy(userId: string, vehicleId: string | undefined) {
  const vehicle = vehicleBy(vehicleId)
  const refused = refusedBuyer(userId, vehicle)
  if (refused) refuse(refused)
  return { ...vehicle, price: vehicle.lbVehicleRollOutPrice! }
}

/** What a purchase is made of today. After the rental `rentalId` part of its rent counts. */
export function contentsOf(buyerId: string, vehicleId: string | undefined, rentalId: string | null = null) {
  const vehicle = buyableBy(buyerId, vehicleId)
  const rental = rentalId ? orderBy(rentalId) : undefined
  // The owner of then offered it, with a motorcycle that was for sale, too.
  const isOffered = rental?.lbVehicleStatus && rental.lbVehicleId === vehicle.id && rental.lbOwnerId === vehicle.lbUploadingUserId
  if (rental && !isOffered) refuse('该订单的租金不能抵扣购车款')
  const credit = rental ? creditOf(rental, vehicle) : { lbVehicleSumRent: null, lbDiscount: null, lbRentMoney: null }
  return {
    lbRentId: buyerId,
    lbUpdateId: vehicle.lbUploadingUserId,
    earnerId: earnedBy(vehicle).earnerId,
    lbVehicleId: vehicle.id,
    lbVehicleName: vehicle.lbVehicleName,
    lbVehicleImg: vehicle.lbVehicleImg ?? '',
    lbVehiclePlate: vehicle.lbVehiclePlate ?? '',
    lbRollOutMoney: vehicle.price,
    lbPayMoney: wholeFen(vehicle.price - (credit.lbRentMoney ?? 0)),
    lbIfDirectBuy: rental ? 2 : 1,
    rentalId,
    ...credit,
  }
}

type Contents = ReturnType<typeof contentsOf>

/** Somebody has one unpaid purchase of a motorcycle: asking again brings it up to date. */
export function placePurchase(contents: Contents, lbPayType: number) {
  const isTheSame = and(
    eq(purchases.lbRentId, contents.lbRentId), eq(purchases.lbVehicleId, contents.lbVehicleId),
    eq(purchases.lbStatus, at.unpaid), eq(purchases.buyerDeleted, false))
  const values = { ...contents, lbPayType }
  const same = db.update(purchases).set(values).where(isTheSame).returning().get()
  if (same) return same
  countOrder(contents.lbRentId)
  return db.insert(purchases).values(values).returning().get()
}

export const paymentOf = ({ id, lbPayType, lbPayMoney, lbVehicleName }: Purchase) =>
  paymentFor(lbPayType, { kind: rentPaymentOrder.path, orderNo: id, amount: lbPayMoney, subject: `购车 ${lbVehicleName}` })
