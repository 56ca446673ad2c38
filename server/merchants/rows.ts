import { and, eq, isNull, sql, type SQL } from 'drizzle-orm'
import { db } from '../database'
import { countOf } from '../rows'
import { merchantEmployees, merchants, vehicles } from '../tables'
import { inStore, isMerchants } from './vehicles'

/** A store as lists and look-ups give it: without its number, which lets staff in, and its licence. */
export const storeRow = {
  id: merchants.id,
  merchant_name: merchants.merchantName,
  owner_name: sql<string>`ifnull(${merchants.ownerName}, '')`,
  user_id: merchants.userId,
  merchant_id: merchants.merchantId,
  merchant_type: merchants.merchantType,
  merchant_grade: sql<number>`ifnull(${merchants.merchantGrade}, 3)`,
  shop_photo: sql<string>`ifnull(${merchants.shopPhoto}, '')`,
}

const numberOf = (which: SQL | undefined) => countOf(db.select({ id: vehicles.id }).from(vehicles).where(and(isNull(vehicles.deletedTime), which)))

export const carCount = (userId: string, ownerId: string) => numberOf(and(eq(vehicles.lbUploadingUserId, userId), isMerchants(ownerId)))
export const storeCarCount = (storeId: string, ownerId: string) => numberOf(inStore({ storeId, ownerId }))

export const employeeCount = (storeId: string) =>
  countOf(db.select({ id: merchantEmployees.id }).from(merchantEmployees).where(eq(merchantEmployees.merchantId, storeId)))
