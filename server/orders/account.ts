import { and, count, eq, inArray, notInArray, or } from 'drizzle-orm'
import { orderStatus } from '../../src/shared/orders/orderStatus'
import { db } from '../database'
import { mayCallIf, profileCounts } from '../people/accounts'
import { onClosing } from '../people/closing'
import { refuse } from '../refusal'
import { orders } from '../tables'
import { cameToNothing, finished, unpaid } from './statuses'
import { step } from './step'

const rents = (tenantId: string, ownerId: string) => and(eq(orders.lbTenantId, tenantId), eq(orders.lbOwnerId, ownerId))

mayCallIf((readerId, userId) =>
  Boolean(db.select({ id: orders.id }).from(orders).where(or(rents(readerId, userId), rents(userId, readerId))).get()))

/** How a tenant's finished rentals ended. */
profileCounts(userId => {
  const ended = db.select({ how: orders.lbIfOvertimeOutrange, count: count() }).from(orders)
    .where(and(eq(orders.lbTenantId, userId), inArray(orders.lbStatus, finished)))
    .groupBy(orders.lbIfOvertimeOutrange).all()
  const number = (how: number) => ended.find(row => row.how === how)?.count ?? 0
  return {
    lbCarRentalCount: ended.reduce((all, row) => all + row.count, 0),
    lbPunctualityCount: number(1) + number(3),
    lbOvertimeCount: number(2),
    lbOutrangeCount: number(3),
  }
})

/** Whose orders they are: what staff do for a merchant is its owner's, who goes on with it. */
const isParty = (userId: string) => or(eq(orders.lbTenantId, userId), eq(orders.earnerId, userId))
const over = [...unpaid, ...cameToNothing, orderStatus.completed]

onClosing({
  refuses({ id }) {
    const isOpen = and(isParty(id), notInArray(orders.lbStatus, over))
    if (db.select({ id: orders.id }).from(orders).where(isOpen).get()) refuse('您还有未完成的订单，暂时不能注销')
  },
  passesOn({ id: userId }) {
    const isUnpaid = and(isParty(userId), inArray(orders.lbStatus, unpaid))
    for (const { id } of db.select({ id: orders.id }).from(orders).where(isUnpaid).all()) step(id, 'market', 'account closed')
  },
  /** What the owner promised to tenants who buy the motorcycle is off. */
  removes: ({ id }) => db.update(orders).set({ lbVehicleStatus: null }).where(eq(orders.earnerId, id)).run(),
})
