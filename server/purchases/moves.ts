import {
  ownerAgreeGetCar, ownerRefuseGetCar, rentCancelOrder, rentDeleteOrder, rentPaymentOrder, tenantAgreeCollectionCar,
} from '../../src/api/usedCar'
import { purchaseStatus as at } from '../../src/shared/orders/purchaseStatus'
import { stepsOf, type Given, type Move } from '../moves'
import { endRentals } from '../orders/step'
import { refuse } from '../refusal'
import { purchases, type Purchase } from '../tables'
import { markSold, othersHaveItUntil, settlePurchase } from '.'
import { contentsOf } from './placing'

const over = [at.completed, at.refused, at.cancelled]

/**
 * All that moves a purchase. The price follows it: held for the seller once it is paid, the seller's own when the buyer has
 * the motorcycle, and back with the buyer when it comes to nothing.
 */
export const purchaseMoves: Move<Purchase, 'buyer' | 'seller'>[] = [
  { from: [at.unpaid], who: 'buyer', by: rentPaymentOrder, to: at.paid,
    owed: purchase => purchase.lbPayMoney, also: stillForSale, news: '买家已支付购车款，请确认是否同意取车' },
  { from: [at.paid], who: 'seller', by: ownerAgreeGetCar, to: at.agreed,
    also: checkNobodyWaits, news: '车主已同意取车，请当面验车，确认无误后再点击“确认取车”' },
  { from: [at.paid], who: 'seller', by: ownerRefuseGetCar, to: at.refused,
    news: '车主拒绝了您的购车订单，款项将原路退回' },
  { from: [at.paid, at.agreed], who: 'buyer', by: rentCancelOrder, to: at.cancelled,
    news: '买家已取消购车订单，车辆可重新出售' },
  { from: [at.agreed], who: 'buyer', by: tenantAgreeCollectionCar, to: at.completed,
    also: handOver, news: '买家已确认取车，购车款已转入您的收益' },

  // The seller never had anything to do with one that wasn't paid.
  { from: [at.unpaid], who: 'buyer', by: rentDeleteOrder, also: () => ({ buyerDeleted: true, sellerDeleted: true }) },
  { from: over, who: 'buyer', by: rentDeleteOrder, also: () => ({ buyerDeleted: true }) },
  { from: over, who: 'seller', by: rentDeleteOrder, also: () => ({ sellerDeleted: true }) },
]

/** Until it is paid nothing is reserved, so all is asked again: whoever pays second is refused, and has paid nothing. */
function stillForSale({ lbRentId, lbVehicleId, rentalId, buyerDeleted }: Purchase, { payType }: Given, paid?: number) {
  if (buyerDeleted) refuse('该订单已删除')
  const contents = contentsOf(lbRentId, lbVehicleId, rentalId)
  if (paid !== contents.lbPayMoney) refuse('车辆价格已变更，请重新支付')
  return { ...contents, lbPayType: Number(payType) }
}

function checkNobodyWaits({ lbVehicleId, lbRentId }: Purchase) {
  if (othersHaveItUntil(lbVehicleId, lbRentId)) refuse('该车辆还有其他租客的未完成订单，完成后才能同意取车')
}

function handOver({ lbVehicleId }: Purchase) {
  markSold(lbVehicleId)
  endRentals(lbVehicleId)
}

export const { recordBy: purchaseBy, sideOf, moveFor, step: stepPurchase } = stepsOf({
  name: '订单',
  table: purchases,
  status: 'lbStatus',
  moves: purchaseMoves,
  sides: { buyer: purchase => purchase.lbRentId, seller: purchase => purchase.lbUpdateId },
  settle: settlePurchase,
  news: (text, { id, lbVehicleName }) => ({ type: 1, title: '购车订单', text: `${text}（${lbVehicleName}）`, about: { kind: 'purchase', id } }),
})
