import { and, eq, inArray, or } from 'drizzle-orm'
import { selectByUserId } from '../../../src/api/merchant'
import { answer } from '../../answer'
import { db } from '../../database'
import { onClosing } from '../../people/closing'
import { merchantEmployees, merchants, merchantSections, merchantServices } from '../../tables'

answer(selectByUserId, ({ userId }, asker) => {
  const own = eq(merchants.userId, asker.sender(userId).id)
  const merchant = db.select({ id: merchants.id, merchant_type: merchants.merchantType }).from(merchants).where(own).orderBy(merchants.createTime).get()
  return merchant ? { isMerchant: 2, merchant } : { isMerchant: 1 }
})

/** Head stores with their branches. */
const storesOf = (ownerId: string) => {
  const heads = db.select({ id: merchants.id }).from(merchants).where(and(eq(merchants.userId, ownerId), eq(merchants.merchantId, '0')))
  return db.select({ id: merchants.id }).from(merchants).where(or(inArray(merchants.id, heads), inArray(merchants.merchantId, heads))).all().map(({ id }) => id)
}

onClosing({
  removes({ id }) {
    const stores = storesOf(id)
    for (const { merchantId } of [merchantServices, merchantSections, merchantEmployees]) db.delete(merchantId.table).where(inArray(merchantId, stores)).run()
    db.delete(merchants).where(inArray(merchants.id, stores)).run()
    db.delete(merchantEmployees).where(eq(merchantEmployees.userId, id)).run()
  },
})
