import { eq } from 'drizzle-orm'
import type { Endpoint, Reply } from '../../src/api/endpoint'
import {
  ownerAgreeGetCar, ownerRefuseGetCar, rentCancelOrder, rentDeleteOrder, rentPaymentOrder, tenantAgreeCollectionCar,
} from '../../src/api/usedCar'
import { purchaseStatus as at } from '../../src/shared/orders/purchaseStatus'
import { db, together } from '../database'
import { tell } from '../events'
import { moveFor, type Move } from '../moves'
import { onPaid } from '../provider'
import { refuse } from '../refusal'
import { purchases, type Purchase } from '../tables'
import { markSold, othersHaveItUntil, settlePurchase } from '.'
import { contentsOf } from './placing'

const nothing = { amount: 0, payType: 0 }

interface PurchaseMove extends Move {
  who: 'buyer' | 'seller'
  by: Endpoint<never, Reply<unknown>>
  /** None = the purchase stays where it is. */
  to?: number
  /** What else happens: changes the record, refuses what is wrong. */
  also?: (purchase: Purchase, paid: typeof nothing) => Partial<Purchase> | void
  /** What the other party reads. */
  news?: string
}

const over = [at.completed, at.refused, at.cancelled]

/**
 * All that moves a purchase. The price follows it: held for the seller once it is paid, the seller's own when the buyer has
 * the motorcycle, and back with the buyer when it comes to nothing.
 */
export const purchaseMoves: PurchaseMove[] = [
  { from: [at.unpaid], who: 'buyer', by: rentPaymentOrder, to: at.paid,
    also: stillForSale, news: '买家已支付购车款，请确认是否同意取车' },
  { from: [at.paid], who: 'seller', by: ownerAgreeGetCar, to: at.agreed,
    also: checkNobodyWaits, news: '车主已同意取车，请当面验车，确认无误后再点击“确认取车”' },
  { from: [at.paid], who: 'seller', by: ownerRefuseGetCar, to: at.refused,
    news: '车主拒绝了您的购车订单，款项将原路退回' },
  { from: [at.paid, at.agreed], who: 'buyer', by: rentCancelOrder, to: at.cancelled,
    news: '买家已取消购车订单，车辆可重新出售' },
  { from: [at.agreed], who: 'buyer', by: tenantAgreeCollectionCar, to: at.completed,
    also: ({ lbVehicleId }) => markSold(lbVehicleId), news: '买家已确认取车，购车款已转入您的收益' },

  // The seller never had anything to do with one that wasn't paid.
  { from: [at.unpaid], who: 'buyer', by: rentDeleteOrder, also: () => ({ buyerDeleted: true, sellerDeleted: true }) },
  { from: over, who: 'buyer', by: rentDeleteOrder, also: () => ({ buyerDeleted: true }) },
  { from: over, who: 'seller', by: rentDeleteOrder, also: () => ({ sellerDeleted: true }) },
]

/** Until it is paid nothing is reserved, so all is asked again: whoever pays second is refused, and has paid nothing. */
function stillForSale({ lbRentId, lbVehicleId, rentalId }: Purchase, { amount, payType }: typeof nothing) {
  const contents = contentsOf(lbRentId, lbVehicleId, rentalId)
  if (amount !== contents.lbPayMoney) refuse('车辆价格已变更，请重新支付')
  return { ...contents, lbPayType: payType }
}

function checkNobodyWaits({ lbVehicleId, lbRentId }: Purchase) {
  if (othersHaveItUntil(lbVehicleId, lbRentId)) refuse('该车辆还有其他租客的未完成订单，完成后才能同意取车')
}

export const purchaseBy = (id = '') => db.select().from(purchases).where(eq(purchases.id, id)).get() ?? refuse('该订单不存在')

/** Which side of a purchase asks. For whoever has deleted it there is none. */
export function sideOf({ lbRentId, buyerDeleted, sellerDeleted }: Purchase, userId: string): PurchaseMove['who'] {
  const side = userId === lbRentId ? 'buyer' : 'seller'
  return (side === 'buyer' ? buyerDeleted : sellerDeleted) ? refuse('该订单已删除') : side
}

/** Takes a purchase a step on, with its money and all that the table of moves says; or refuses, and nothing happens. */
export function stepPurchase(id: string, userId: string, by: PurchaseMove['by'], paid = nothing) {
  return together(() => {
    const purchase = purchaseBy(id)
    const who = sideOf(purchase, userId)
    const { to = purchase.lbStatus, also, news } = moveFor(purchaseMoves, purchase.lbStatus, who, by)
    const next = db.update(purchases).set({ lbStatus: to, ...also?.(purchase, paid) }).where(eq(purchases.id, id)).returning().get()
    settlePurchase(next, paid.amount)
    if (news) tell(who === 'buyer' ? next.lbUpdateId : next.lbRentId, {
      type: 1, title: '购车订单', text: `${news}（${next.lbVehicleName}）`, about: { kind: 'purchase', id },
    })
    return next
  })
}

onPaid(rentPaymentOrder.path, (id, amount, payType) => {
  stepPurchase(id, purchaseBy(id).lbRentId, rentPaymentOrder, { amount, payType })
})
