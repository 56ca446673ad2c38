import { eq, inArray } from 'drizzle-orm'
import { selectByUserId } from '../../../src/api/merchant'
import { answer } from '../../answer'
import { db } from '../../database'
import { onClosing } from '../../people/closing'
import { merchants, merchantSections, merchantServices } from '../../tables'

answer(selectByUserId, ({ userId }, asker) => {
  const own = eq(merchants.userId, asker.sender(userId).id)
  const merchant = db.select({ id: merchants.id, merchant_type: merchants.merchantType }).from(merchants).where(own).orderBy(merchants.createTime).get()
  return merchant ? { isMerchant: 2, merchant } : { isMerchant: 1 }
})

onClosing({
  removes({ id }) {
    const own = db.select({ id: merchants.id }).from(merchants).where(eq(merchants.userId, id))
    db.delete(merchantServices).where(inArray(merchantServices.merchantId, own)).run()
    db.delete(merchantSections).where(inArray(merchantSections.merchantId, own)).run()
    db.delete(merchants).where(eq(merchants.userId, id)).run()
  },
})
