import { eq } from 'drizzle-orm'
import { selectEmployeeByLeaseProfit, selectMerchantByLeaseProfit } from '../../../src/api/merchant'
import { answer } from '../../answer'
import { rentedOutBy } from '../../merchants/figures'
import { checkMaySeePerson, checkMaySeeStore } from '../../merchants/rights'
import { rentalEarnings } from '../../orders/earnings'
import { orders } from '../../tables'
import { stamp } from '../../time'

/** What the rentals of stores and of their people have brought. */

/** Both days count whole. They come as their midnights in milliseconds; what is none means no limit. */
function periodOf({ beginTime = '', endTime = '' }: { beginTime?: string; endTime?: string }) {
  const dayAt = (midnight: string, later: number) => {
    const day = new Date(Number(midnight))
    day.setDate(day.getDate() + later)
    return /^\d{1,13}$/.test(midnight) ? stamp(day) : undefined
  }
  return { begin: dayAt(beginTime, 0), end: dayAt(endTime, 1) }
}

answer(selectMerchantByLeaseProfit, ({ merchantId, ...period }, asker) =>
  rentalEarnings(eq(orders.storeId, checkMaySeeStore(asker, merchantId).storeId), periodOf(period)))

answer(selectEmployeeByLeaseProfit, ({ userId = '', pageNo, pageSize = '10', ...period }, asker) => {
  const store = checkMaySeePerson(asker, userId)
  return store ? rentalEarnings(rentedOutBy(userId, store.headId), { ...periodOf(period), pageNo, pageSize }) : { profitRevenue: 0, profitCount: 0, profitList: [] }
})
