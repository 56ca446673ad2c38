import { eq } from 'drizzle-orm'
import { selectByUserId } from '../../../src/api/merchant'
import { answer } from '../../answer'
import { db } from '../../database'
import { merchants } from '../../tables'

answer(selectByUserId, ({ userId }, asker) => {
  const own = eq(merchants.userId, asker.sender(userId).id)
  const merchant = db.select({ id: merchants.id, merchant_type: merchants.merchantType }).from(merchants).where(own).orderBy(merchants.createTime).get()
  return merchant ? { isMerchant: 2, merchant } : { isMerchant: 1 }
})
