import { and, desc, eq, getTableColumns, inArray, isNull, sql } from 'drizzle-orm'
import { affirmInsure, queryRidingInsuranceList } from '../../../src/api/user'
import { orderStatus } from '../../../src/shared/orders/orderStatus'
import { answer } from '../../answer'
import { regularly } from '../../chores'
import { db, together } from '../../database'
import { awaitsPickUp, cameToNothing, withTenant } from '../../orders/statuses'
import { refuse } from '../../refusal'
import { page } from '../../rows'
import { insuranceNotices, orders, users } from '../../tables'
import { stamp } from '../../time'

/** A rider is insured from the owner's yes until the motorcycle is back. */
const insuredWhile = [...awaitsPickUp, orderStatus.periodAsked, ...withTenant]

const ofOrder = and(eq(insuranceNotices.lbInsureType, 1), eq(insuranceNotices.recordId, orders.id))

regularly(() => together(() => {
  const due = db.select({ recordId: orders.id }).from(orders).leftJoin(insuranceNotices, ofOrder).where(and(
    inArray(orders.lbStatus, insuredWhile),
    eq(orders.lbIfRidingInsurance, 2),
    sql`${orders.ifRidingInsurancePlatform} IS NOT 2`, // the owner's own policy
    isNull(insuranceNotices.id),
  )).all()
  if (due.length) db.insert(insuranceNotices).values(due).run()

  const isOver = and(eq(insuranceNotices.lbInsureCode, 1), eq(insuranceNotices.lbInsureType, 1), inArray(
    insuranceNotices.recordId, db.select({ id: orders.id }).from(orders).where(inArray(orders.lbStatus, cameToNothing))))
  // A policy that nobody has taken out yet needs no cancelling.
  db.delete(insuranceNotices).where(and(isOver, eq(insuranceNotices.lbInsureStatus, 1))).run()
  db.update(insuranceNotices).set({ lbInsureCode: 2, createTime: stamp() }).where(isOver).run()
}))

answer(queryRidingInsuranceList, ({ pageNum, pageSize }, asker) => {
  asker.staff()
  const { recordId: _, ...notice } = getTableColumns(insuranceNotices)
  return page(db.select({
    ...notice,
    lbVehicleName: orders.lbVehicleName,
    lbVehiclePlate: orders.lbVehiclePlate,
    lbInsureNum: orders.lbIfRidingInsuranceNum,
    lbRentName: users.lbName,
    lbRentMobile: users.lbMobile,
    lbRentCardId: users.lbIdCard,
    lbCollectionTime: orders.lbCollectionTime,
    lbReturnTime: orders.lbReturnTime,
  }).from(insuranceNotices).innerJoin(orders, ofOrder).innerJoin(users, eq(users.id, orders.lbTenantId))
    .orderBy(desc(insuranceNotices.createTime), desc(insuranceNotices.id)), pageNum, pageSize, 0)
})

answer(affirmInsure, ({ userId, id = '' }, asker) => {
  asker.staff(userId)
  const { changes } = db.update(insuranceNotices).set({ lbInsureStatus: 2 })
    .where(and(eq(insuranceNotices.id, id), eq(insuranceNotices.lbInsureCode, 1))).run()
  if (!changes) refuse('该投保通知不存在')
})
