import { and, count, eq, isNull, sql } from 'drizzle-orm'
import { db } from '../database'
import { merchantEmployees, merchants, vehicles } from '../tables'
import { isMerchants } from './vehicles'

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

const slot = sql.placeholder

const standsInStore = and(isNull(vehicles.deletedTime), isMerchants(slot('ownerId')))

const ofPerson = db.select({ count: count() }).from(vehicles).where(and(eq(vehicles.lbUploadingUserId, slot('userId')), standsInStore)).prepare()
export const carCount = (userId: string, ownerId: string) => ofPerson.get({ userId, ownerId })!.count

const ofStore = db.select({ cars: count() }).from(merchantEmployees)
  .innerJoin(vehicles, eq(vehicles.lbUploadingUserId, merchantEmployees.userId))
  .where(and(eq(merchantEmployees.merchantId, slot('storeId')), standsInStore)).prepare()
export const storeCarCount = (storeId: string, ownerId: string) => ofStore.get({ storeId, ownerId })!.cars

const staff = db.select({ count: count() }).from(merchantEmployees).where(eq(merchantEmployees.merchantId, slot('storeId'))).prepare()
export const employeeCount = (storeId: string) => staff.get({ storeId })!.count
