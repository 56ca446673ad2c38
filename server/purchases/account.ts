import { and, eq, inArray, or, type SQL } from 'drizzle-orm'
import { rentDeleteOrder } from '../../src/api/usedCar'
import { purchaseStatus } from '../../src/shared/orders/purchaseStatus'
import { db } from '../database'
import { mayCallIf } from '../people/accounts'
import { onClosing } from '../people/closing'
import { refuse } from '../refusal'
import { purchases } from '../tables'
import { stepPurchase } from './moves'
import { paidFor, reserved } from '.'

const isAny = (...those: (SQL | undefined)[]) => Boolean(db.select({ id: purchases.id }).from(purchases).where(and(...those)).get())
/** The purchases in some of their statuses that somebody takes part in. */
const partIn = (userId: string, statuses: number[]) =>
  and(inArray(purchases.lbStatus, statuses), or(eq(purchases.lbRentId, userId), eq(purchases.lbUpdateId, userId)))

// One of them has paid the other for a motorcycle.
mayCallIf((readerId, userId) => isAny(partIn(readerId, paidFor), partIn(userId, paidFor)))

onClosing({
  refuses({ id }) {
    // What staff sell for a merchant is its owner's, who goes on with it.
    if (isAny(inArray(purchases.lbStatus, reserved), or(eq(purchases.lbRentId, id), eq(purchases.earnerId, id)))) refuse('您还有未完成的订单，暂时不能注销')
  },
  passesOn({ id: buyerId }) {
    const unpaid = and(eq(purchases.lbRentId, buyerId), eq(purchases.lbStatus, purchaseStatus.unpaid), eq(purchases.buyerDeleted, false))
    for (const { id } of db.select({ id: purchases.id }).from(purchases).where(unpaid).all()) stepPurchase(id, 'buyer', rentDeleteOrder)
  },
})
