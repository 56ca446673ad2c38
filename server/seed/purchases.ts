/*
 * Seeds vehicle sales at different stages, each played at its own moment in the past. A purchase
 * is stored with its final status at once, and unless it is still unpaid, the settlement code is
 * then run for the payment and for that final status, in this order. Vehicles must exist
 * beforehand, and so must the completed rental behind any sale marked as rented.
 */
import { and, eq } from 'drizzle-orm'
import { orderStatus } from '../../src/shared/orders/orderStatus'
import { purchaseStatus as at } from '../../src/shared/orders/purchaseStatus'
import { db } from '../database'
import { earnedBy } from '../merchants'
import { creditOf, settlePurchase } from '../purchases'
import { orders, purchases } from '../tables'
import { happenAt } from '../time'
import { vehicleBy } from '../vehicles'
import { people, type Person } from './people'

/** The seeded purchase between rider and owner that stands there. */
export const purchaseIn = (status: number) => String(4000 + status)

interface Sale {
  id: string
  status: number
  vehicle: string
  buyer: Person
  daysAgo: number
  /** The buyer had rented it before. */
  rented?: true
}

/**
 * The rider's purchases take their ids from purchaseIn, so that they can be found by status.
 */
const sales: Sale[] = [
  { id: purchaseIn(at.unpaid), status: at.unpaid, vehicle: '2027', buyer: 'rider', daysAgo: 0.1 },
  { id: purchaseIn(at.paid), status: at.paid, vehicle: '2035', buyer: 'rider', daysAgo: 0.4 },
  { id: purchaseIn(at.agreed), status: at.agreed, vehicle: '2036', buyer: 'rider', daysAgo: 1 },
  { id: purchaseIn(at.completed), status: at.completed, vehicle: '2037', buyer: 'rider', daysAgo: 31 },
  { id: purchaseIn(at.refused), status: at.refused, vehicle: '2016', buyer: 'rider', daysAgo: 12 },
  { id: purchaseIn(at.cancelled), status: at.cancelled, vehicle: '2010', buyer: 'rider', daysAgo: 40, rented: true },

  { id: '4011', status: at.completed, vehicle: '2034', buyer: 'courier', daysAgo: 18 },
  { id: '4012', status: at.refused, vehicle: '2024', buyer: 'nurse', daysAgo: 5 },
]

/**
 * Looks up a completed rental of this vehicle by this buyer and turns it into the credit fields of
 * the purchase. Without such an order, reading rental.id throws.
 */
function creditFor(lbVehicleId: string, lbTenantId: string) {
  const isRental = and(eq(orders.lbVehicleId, lbVehicleId), eq(orders.lbTenantId, lbTenantId), eq(orders.lbStatus, orderStatus.completed))
  const rental = db.select().from(orders).where(isRental).get()!
  return { lbIfDirectBuy: 2, rentalId: rental.id, ...creditOf(rental, vehicleBy(lbVehicleId)) }
}

/**
 * The credit lowers what is paid, not the price: lbRollOutMoney stays whole and lbPayMoney is
 * reduced by lbRentMoney. Odd ids pay by type 3, even ones by type 2, so 4011 gets 3.
 */
function sell({ id, status, vehicle, buyer, rented }: Sale) {
  const { lbUploadingUserId, lbVehicleName, lbVehicleImg, lbVehiclePlate, lbVehicleRollOutPrice } = vehicleBy(vehicle)
  const credit = rented && creditFor(vehicle, people[buyer])
  const purchase = db.insert(purchases).values({
    id, lbStatus: status, lbRentId: people[buyer], lbUpdateId: lbUploadingUserId, earnerId: earnedBy(vehicleBy(vehicle)).earnerId,
    lbVehicleId: vehicle, lbVehicleName, lbVehicleImg: lbVehicleImg ?? '', lbVehiclePlate: lbVehiclePlate ?? '',
    lbPayType: Number(id) % 2 ? 3 : 2, lbRollOutMoney: lbVehicleRollOutPrice!, lbPayMoney: lbVehicleRollOutPrice! - (credit?.lbRentMoney ?? 0),
    ...credit,
  }).returning().get()
  // Nothing has been paid yet, so there is nothing to settle.
  if (status === at.unpaid) return
  // The payment is settled on a copy, so that purchase itself keeps its final status for the
  // second call. What that call leaves in earnedTime is then written back to the row.
  settlePurchase({ ...purchase, lbStatus: at.paid }, purchase.lbPayMoney)
  settlePurchase(purchase)
  db.update(purchases).set({ earnedTime: purchase.earnedTime }).where(eq(purchases.id, id)).run()
}

export function seedPurchases() {
  // Fractions of a day are allowed: 0.1 is 2.4 hours ago.
  for (const sale of sales) happenAt(new Date(Date.now() - sale.daysAgo * 24 * 3_600_000), () => sell(sale))
}
