import { and, eq, inArray, max, ne } from 'drizzle-orm'
import { orderStatus } from '../../src/shared/orders/orderStatus'
import { providerOf } from '../../src/shared/orders/payType'
import { purchaseStatus as at } from '../../src/shared/orders/purchaseStatus'
import { db } from '../database'
import { settle, type Share } from '../ledger'
import { rebateOf } from '../orders/money'
import { live } from '../orders/statuses'
import { orders, purchases, vehicles, vehicleTransfers, type Order, type Purchase, type Vehicle } from '../tables'
import { stamp } from '../time'

/** Paid, and the buyer hasn't got the motorcycle yet: nobody else can have it. */
export const reserved: number[] = [at.paid, at.agreed]
/** Buyer and seller have to talk, and may call each other. */
export const paidFor = [...reserved, at.completed]

export const reservationOf = (vehicleId: string) => db.select({ lbRentId: purchases.lbRentId }).from(purchases)
  .where(and(eq(purchases.lbVehicleId, vehicleId), inArray(purchases.lbStatus, reserved))).get()

const promised = live.filter(status => status !== orderStatus.paid)

/** Whose rental the owner has accepted gets the motorcycle before its buyer does: when the last of them should bring it back. */
export const othersHaveItUntil = (vehicleId: string, buyerId = '') => db.select({ end: max(orders.lbReturnTime) }).from(orders)
  .where(and(eq(orders.lbVehicleId, vehicleId), inArray(orders.lbStatus, promised), ne(orders.lbTenantId, buyerId))).get()!.end

export const reservedVehicles = () => db.select({ id: purchases.lbVehicleId }).from(purchases).where(inArray(purchases.lbStatus, reserved))

/** What a tenant who buys has paid towards the price: the rent, without the part that is still charged. */
export function creditOf(rental: Order, { lbVehicleRollOutPrice: price }: Vehicle) {
  const { lbVehicleSumRent, lbDiscount } = rental
  return { lbVehicleSumRent, lbDiscount, lbRentMoney: Math.min(rebateOf(rental), price ?? 0) }
}

/** What was promised with the rental, as `lbDiscountsId` says it. */
export const rebateIdOf = ({ lbDiscount }: Order) => (lbDiscount ?? 100) / 10 + 1

/** Off the shelf for good, and no longer offered as a gift or by any of its orders. */
export function markSold(vehicleId: string) {
  db.delete(vehicleTransfers).where(eq(vehicleTransfers.vehicleId, vehicleId)).run()
  db.update(vehicles).set({ lbIfReserve: 2, lbIsShelf: 2 }).where(eq(vehicles.id, vehicleId)).run()
  db.update(orders).set({ lbVehicleStatus: null, lbIfRentableVendibility: 1 }).where(eq(orders.lbVehicleId, vehicleId)).run()
}

/** The price is held for the seller until the buyer has the motorcycle. What comes to nothing is paid back. */
export function settlePurchase(purchase: Purchase, paid = 0) {
  const { id, lbStatus, lbRentId, earnerId, lbPayMoney, lbPayType } = purchase
  if (lbStatus === at.completed) purchase.earnedTime ??= stamp()
  const isHeld = reserved.includes(lbStatus)
  const shares: Share[] = isHeld || lbStatus === at.completed ? [{ wallet: earnerId, earning: 'owner', held: isHeld, purpose: 'price', amount: lbPayMoney }] : []
  return settle({ kind: 'purchase', recordId: id, paidBy: providerOf(lbPayType) }, lbRentId, shares, paid)
}
