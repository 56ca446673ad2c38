import { and, eq, inArray } from 'drizzle-orm'
import { purchaseStatus as at } from '../src/shared/purchaseStatus'
import { db } from './database'
import { settle, type Share } from './ledger'
import { toFen } from './orders/money'
import { channelOf } from './provider'
import { purchases, type Order, type Purchase } from './tables'

/** Paid, and the buyer hasn't got the motorcycle yet: nobody else can have it. */
const reserved: number[] = [at.paid, at.agreed]

export const reservationOf = (vehicleId: string) =>
  db.select().from(purchases).where(and(eq(purchases.lbVehicleId, vehicleId), inArray(purchases.lbStatus, reserved))).get()

export const reservedVehicles = () => db.select({ id: purchases.lbVehicleId }).from(purchases).where(inArray(purchases.lbStatus, reserved))

/** What a tenant who buys has paid towards the price: the rent, without the part that is still charged. */
export function creditOf({ lbVehicleSumRent, lbDiscount }: Order) {
  return { lbVehicleSumRent, lbDiscount, lbRentMoney: toFen(lbVehicleSumRent * (1 - (lbDiscount ?? 0) / 100)) }
}

/** The price is held for the seller until the buyer has the motorcycle. What comes to nothing is paid back. */
export function settlePurchase({ id, lbStatus, lbRentId, lbUpdateId, lbPayMoney, lbPayType }: Purchase, paid = 0) {
  const isHeld = reserved.includes(lbStatus)
  const shares: Share[] = isHeld || lbStatus === at.completed ? [{ wallet: lbUpdateId, held: isHeld, purpose: 'price', amount: lbPayMoney }] : []
  return settle({ kind: 'purchase', recordId: id }, { wallet: lbRentId, channel: channelOf(lbPayType) }, shares, paid)
}
