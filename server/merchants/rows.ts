import { and, eq, isNull, sql } from 'drizzle-orm'
import { numberOf } from '../rows'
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

const isThere = isNull(vehicles.deletedTime)

export const carCount = (userId: string, ownerId: string) => numberOf(vehicles, and(isThere, eq(vehicles.lbUploadingUserId, userId), isMerchants(ownerId)))
export const storeCarCount = (storeId: string, ownerId: string) => numberOf(vehicles, and(isThere, inStore({ storeId, ownerId })))
export const employeeCount = (storeId: string) => numberOf(merchantEmployees, eq(merchantEmployees.merchantId, storeId))
