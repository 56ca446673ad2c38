import { and, desc, eq, inArray } from 'drizzle-orm'
import { twoCarBuy, twoCarIfPayAndBuy } from '../../../src/api/order'
import { buyNow, ownerOrderBuyCarList, rentOrderBuyCarList } from '../../../src/api/usedCar'
import { purchaseStatus as at } from '../../../src/shared/orders/purchaseStatus'
import { personInRow } from '../../people/accounts'
import { answer } from '../../answer'
import { buyableBy, contentsOf } from '../../purchases/placing'
import { db } from '../../database'
import { orderOfParty, orderOfTenant } from '../../orders/parties'
import { creditOf, paidFor, rebateIdOf, reservationOf } from '../../purchases'
import { mapRows, page, wire } from '../../rows'
import { purchases, users } from '../../tables'
import { vehicleBy } from '../../vehicles'

/** The statuses behind the tabs of the two lists; 0 is for all. */
const buyerTabs = new Map<string, number[]>([['1', [at.unpaid]], ['2', [at.paid, at.agreed]], ['3', [at.completed]]])
const sellerTabs = new Map<string, number[]>([['1', [at.paid, at.agreed]], ['2', [at.completed]]])

/** Somebody's purchases or sales, each with the other party's name. */
function listed(side: 'buyer' | 'seller', userId: string, statuses: number[] | undefined, number?: string, size?: string) {
  const [own, other, deleted] = side === 'buyer'
    ? [purchases.lbRentId, purchases.lbUpdateId, purchases.buyerDeleted]
    : [purchases.lbUpdateId, purchases.lbRentId, purchases.sellerDeleted]
  const found = page(
    db.select({ purchase: purchases, person: personInRow, mobile: users.lbMobile }).from(purchases).innerJoin(users, eq(users.id, other))
      .where(and(eq(own, userId), eq(deleted, false), statuses && inArray(purchases.lbStatus, statuses)))
      .orderBy(desc(purchases.createTime), desc(purchases.id)),
    number, size)
  return mapRows(found, ({ purchase, person, mobile }) => ({
    ...wire(purchases, purchase), ...person,
    lb_tenant_id: purchase.lbRentId, lb_upload_people_id: purchase.lbUpdateId,
    zKMobile: side === 'seller' && paidFor.includes(purchase.lbStatus) ? mobile : null,
  }))
}

answer(rentOrderBuyCarList, ({ userId, lbRenterType = '', pageNum, pageSize }, asker) =>
  listed('buyer', asker.sender(userId).id, buyerTabs.get(lbRenterType), pageNum, pageSize))
answer(ownerOrderBuyCarList, ({ userId, lbRenterType = '', pageNum, pageSize }, asker) =>
  listed('seller', asker.sender(userId).id, sellerTabs.get(lbRenterType), pageNum, pageSize))

// --- before somebody buys what they have rented ------------------------------------------------------

answer(buyNow, ({ vehicleId, userId }, asker) => {
  const { id: me } = asker.sender(userId)
  const { id, lbIfReserve } = vehicleBy(vehicleId)
  const buyer = reservationOf(id)?.lbRentId
  if (buyer || lbIfReserve === 2) return { ifReserve: buyer === me ? 2 : 1 }
  buyableBy(me, id)
  return { ifReserve: 0 }
})

answer(twoCarBuy, ({ id }, asker) => {
  const order = orderOfParty(id, asker)
  return { lbDiscountId: rebateIdOf(order), buyCarReturnMoney: creditOf(order, vehicleBy(order.lbVehicleId)).lbRentMoney }
})

answer(twoCarIfPayAndBuy, ({ orderId, userId }, asker) => {
  const { id, lbVehicleId } = orderOfTenant(orderId, asker)
  contentsOf(asker.sender(userId).id, lbVehicleId, id)
  return null
})
