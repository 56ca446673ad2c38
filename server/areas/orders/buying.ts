import { eq } from 'drizzle-orm'
import {
  buyUsedCar, immediatelyBuyCar, ownerAgreeGetCar, ownerRefuseGetCar, rentCancelOrder, rentDeleteOrder, rentPaymentOrder, selectOrderDetails,
  tenantAgreeCollectionCar,
} from '../../../src/api/usedCar'
import { checkPapers, personInRow } from '../../people/accounts'
import { answer } from '../../answer'
import { contentsOf, paymentOf, placePurchase } from '../../purchases/placing'
import { db } from '../../database'
import { wayOf } from '../../orders/placing'
import { orderBy } from '../../orders/step'
import { moveFor, purchaseBy, sideOf, stepPurchase } from '../../purchases/moves'
import { refuse } from '../../refusal'
import { wire } from '../../rows'
import type { Asker } from '../../session'
import { purchases, users, type User } from '../../tables'

/** A used motorcycle is bought, and goes from the seller to the buyer. */

/** `shown` is the price that the buyer has agreed to. */
function buy(buyer: User, contents: ReturnType<typeof contentsOf>, shown: string | undefined, type: string | undefined) {
  checkPapers(buyer)
  if (Number(shown || NaN) !== contents.lbPayMoney) refuse('车辆价格已变更，请重新确认')
  const purchase = placePurchase(contents, wayOf(type))
  return { orderId: purchase.id, ...paymentOf(purchase) }
}

answer(immediatelyBuyCar, ({ vehicleId, type, money, userId }, asker) => {
  const buyer = asker.sender(userId)
  return buy(buyer, contentsOf(buyer.id, vehicleId), money, type)
})

answer(buyUsedCar, ({ orderId, surplusMoney, type }, asker) => {
  const { id, lbTenantId, lbVehicleId } = orderBy(orderId)
  const buyer = asker.party(lbTenantId)
  return buy(buyer, contentsOf(buyer.id, lbVehicleId, id), surplusMoney, type)
})

function partyOf(orderId: string | undefined, asker: Asker) {
  const purchase = purchaseBy(orderId)
  const side = sideOf(purchase, asker)
  if (purchase[`${side}Deleted`]) refuse('该订单已删除')
  return { purchase, side }
}

answer(selectOrderDetails, ({ orderId }, asker) => {
  const { purchase, side } = partyOf(orderId, asker)
  const other = db.select(personInRow).from(users).where(eq(users.id, side === 'buyer' ? purchase.lbUpdateId : purchase.lbRentId)).get()!
  return { ...wire(purchases, purchase), ...other }
})

answer(rentPaymentOrder, ({ orderId }, asker) => {
  const { purchase, side } = partyOf(orderId, asker)
  moveFor(purchase, side, rentPaymentOrder)
  const today = placePurchase(contentsOf(purchase.lbRentId, purchase.lbVehicleId, purchase.rentalId), purchase.lbPayType)
  if (today.lbPayMoney !== purchase.lbPayMoney) refuse(`车辆价格已变更，现需支付${today.lbPayMoney}元，请确认后再支付`, 506)
  return paymentOf(today)
})

for (const request of [ownerAgreeGetCar, ownerRefuseGetCar, rentCancelOrder, tenantAgreeCollectionCar, rentDeleteOrder]) {
  answer(request, ({ orderId }, asker) => {
    const { purchase, side } = partyOf(orderId, asker)
    stepPurchase(purchase.id, side, request)
  })
}
