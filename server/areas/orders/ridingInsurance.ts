import { and, desc, eq, getTableColumns, inArray, isNull, sql, type SQLWrapper } from 'drizzle-orm'
import { affirmInsure, queryRidingInsuranceList } from '../../../src/api/user'
import { orderStatus } from '../../../src/shared/orders/orderStatus'
import { answer } from '../../answer'
import { regularly } from '../../chores'
import { db } from '../../database'
import { cancelPolicy, insure } from '../../insuranceNotices'
import { awaitsPickUp, cameToNothing, withTenant } from '../../orders/statuses'
import { refuse } from '../../refusal'
import { page } from '../../rows'
import { insuranceNotices, orders, rides, signUps, users } from '../../tables'

/** A rider is insured from the owner's yes until the motorcycle is back. */
const insuredWhile = [...awaitsPickUp, orderStatus.periodAsked, ...withTenant]

const either = (ofOrder: SQLWrapper, ofRide: SQLWrapper) => sql<string>`coalesce(${ofOrder}, ${ofRide})`

const ofOrder = and(eq(insuranceNotices.lbInsureType, 1), eq(insuranceNotices.recordId, orders.id))

regularly(() => db.select({ id: orders.id }).from(orders).leftJoin(insuranceNotices, ofOrder).where(and(
  inArray(orders.lbStatus, insuredWhile),
  eq(orders.lbIfRidingInsurance, 2),
  sql`${orders.ifRidingInsurancePlatform} IS NOT 2`, // the owner's own policy
  isNull(insuranceNotices.id),
)).all(), ({ id }) => insure(1, id))

regularly(() => db.select({ id: orders.id }).from(insuranceNotices).innerJoin(orders, ofOrder)
  .where(and(eq(insuranceNotices.lbInsureCode, 1), inArray(orders.lbStatus, cameToNothing))).all(), ({ id }) => cancelPolicy(1, id))

/** A rider of an order is the user; whoever signs up for a ride gives the data. */
answer(queryRidingInsuranceList, ({ pageNum, pageSize }, asker) => {
  asker.staff()
  const { recordId: _, ...notice } = getTableColumns(insuranceNotices)
  return page(db.select({
    ...notice,
    lbVehicleName: orders.lbVehicleName,
    lbVehiclePlate: either(orders.lbVehiclePlate, signUps.lbLicensePlateNumber),
    lbInsureNum: either(orders.lbIfRidingInsuranceNum, signUps.lbRidingAccidentNumber).mapWith(Number),
    lbRentName: either(users.lbName, signUps.lbName),
    lbRentMobile: either(users.lbMobile, signUps.lbMobile),
    lbRentCardId: either(users.lbIdCard, signUps.lbCard),
    lbCollectionTime: either(orders.lbCollectionTime, rides.setoutTime),
    lbReturnTime: either(orders.lbReturnTime, sql`datetime(${rides.setoutTime}, '+' || ${signUps.insuredDays} || ' days')`),
  }).from(insuranceNotices).leftJoin(orders, ofOrder).leftJoin(users, eq(users.id, orders.lbTenantId))
    .leftJoin(signUps, and(eq(insuranceNotices.lbInsureType, 2), eq(insuranceNotices.recordId, signUps.id)))
    .leftJoin(rides, eq(rides.id, signUps.activityId))
    .orderBy(desc(insuranceNotices.createTime), desc(insuranceNotices.id)), pageNum, pageSize)
})

answer(affirmInsure, ({ userId, id = '' }, asker) => {
  asker.staff(userId)
  const isOpen = and(eq(insuranceNotices.id, id), eq(insuranceNotices.lbInsureCode, 1), eq(insuranceNotices.lbInsureStatus, 1))
  const { changes } = db.update(insuranceNotices).set({ lbInsureStatus: 2 }).where(isOpen).run()
  if (!changes) refuse('该投保通知已被确认或取消')
})
