import { and, desc, eq, inArray, isNull, lt, lte, or } from 'drizzle-orm'
import {
  cancelOrderVerify, cancelOrderWithholdDetails, overtimeAndOutrange, ownerConsentReturnVehicle, rentVehicleCance, warnMessage,
} from '../../../src/api/order'
import { queryDeposit } from '../../../src/api/user'
import { wholeFen } from '../../../src/shared/money'
import { orderStatus as at } from '../../../src/shared/orders/orderStatus'
import { answer } from '../../answer'
import { regularly } from '../../chores'
import { db } from '../../database'
import { tell } from '../../events'
import { balance } from '../../ledger'
import type { Given } from '../../moves'
import { penaltyOf } from '../../orders/agreeing'
import { insurancesOf } from '../../orders/insurances'
import { makeUpOf } from '../../orders/money'
import { moves } from '../../orders/moves'
import { orderOfParty } from '../../orders/parties'
import { toMinute } from '../../orders/periods'
import { overuseOf, readingIn } from '../../orders/returning'
import { awaitsPickUp, holdsViolationDeposit, unpaid, withTenant } from '../../orders/statuses'
import { moveFor, orderBy, sideOf, step } from '../../orders/step'
import { refuse } from '../../refusal'
import { wire } from '../../rows'
import { orders } from '../../tables'
import { fromNow, hour, stamp } from '../../time'

// Every request that takes an order a step on, but those that are paid for.
for (const request of new Set(moves.flatMap(({ by, owed }) => owed || typeof by === 'string' ? [] : by))) {
  answer(request, ({ orderId, userId, ...given }: Given, asker) => {
    asker.sender(userId)
    const order = orderBy(orderId)
    const next = step(order.id, sideOf(order, asker), request, given)
    if (next.lbStatus === at.makeUpDue) refuse(`租客还需补缴${makeUpOf(next)}元，补缴后您可以确认还车`, 1478)
    return null
  })
}

/** While a request waits nobody can pick up: it ends when that is due. One that comes later has a day of its own. */
regularly(() => {
  const hasBegun = lte(orders.lbCollectionTime, stamp())
  const { requestTime } = orders
  return db.select({ id: orders.id }).from(orders).where(or(
    and(inArray(orders.lbStatus, unpaid), or(hasBegun, lt(orders.createTime, fromNow(-24 * hour)))),
    and(eq(orders.lbStatus, at.paid), hasBegun),
    and(inArray(orders.lbStatus, awaitsPickUp), lt(orders.lbReturnTime, fromNow(-24 * hour))),
    and(inArray(orders.lbStatus, [at.periodAsked, at.cancellationAsked]), hasBegun,
      or(isNull(requestTime), lt(requestTime, orders.lbCollectionTime), lt(requestTime, fromNow(-24 * hour)))),
  )).all()
}, ({ id }) => step(id, 'market', 'time'))

answer(cancelOrderVerify, ({ orderId }, asker) => {
  const order = orderBy(orderId)
  moveFor(order, sideOf(order, asker), rentVehicleCance)
  const penalty = penaltyOf(order)
  return { ifGather: penalty === null ? 1 : 2, money: penalty ?? 0 }
})

answer(cancelOrderWithholdDetails, ({ orderId }, asker) => {
  const order = orderOfParty(orderId, asker)
  const { lbVehicleImg, lbVehicleName, lbVehiclePlate, lbVehicleSumRent, lbVehicleRealityPayDeposit, lbPracticalMoney, lbOwnerId } = order
  return {
    ...wire(orders, {
      lbVehicleImg, lbVehicleName, lbVehiclePlate, lbVehicleSumRent, lbVehicleRealityPayDeposit, lbPracticalMoney, lbOwnerId,
      lbCollectionTime: toMinute(order.lbCollectionTime), lbReturnTime: toMinute(order.lbReturnTime),
    }),
    lb_insurance_money: wholeFen(insurancesOf(order).reduce((sum, { premium }) => sum + premium, 0)),
  }
})

/** Always the same words, whatever the request brings. */
answer(warnMessage, ({ from, to = '' }, asker) => {
  const isOut = and(eq(orders.lbOwnerId, asker.sender(from).id), eq(orders.lbTenantId, to), inArray(orders.lbStatus, withTenant))
  const { id } = db.select({ id: orders.id }).from(orders).where(isOut).get() ?? refuse('该租客没有进行中的订单')
  tell(to, { type: 24, title: '提醒还车', text: '亲，订单到时间啦，请尽快还车', about: { kind: 'order', id } })
})

answer(overtimeAndOutrange, ({ orderId, userId, returnMileageNum }, asker) => {
  asker.sender(userId)
  const order = orderBy(orderId)
  moveFor(order, sideOf(order, asker), ownerConsentReturnVehicle)
  // The form sent again, as an old message allows, would settle the charge that is due: the new reading would count for nothing.
  if (order.lbStatus !== at.returnDeclared) refuse('订单状态已变更，请查看最新状态', 506)
  const overuse = overuseOf(order, readingIn(returnMileageNum))
  return overuse ? { type: overuse.type, liyou: String(overuse.excess), money: overuse.money } : {}
})

/** The vehicle deposits of all orders, the violation deposit that can be asked for next, and those of the other orders. */
answer(queryDeposit, ({ userId }, asker) => {
  const { id: wallet } = asker.sender(userId)
  const order = db.select().from(orders)
    .where(and(eq(orders.lbTenantId, wallet), inArray(orders.lbStatus, holdsViolationDeposit)))
    .orderBy(orders.lbStatus, desc(orders.createTime)).get()
  const refundable = order?.lbVehicleIllegalDeposit ?? 0
  return {
    id: order?.id ?? '',
    lb_vehicle_deposit: balance({ wallet, held: true }, 'deposit'),
    lb_illegal_deposit: refundable,
    lb_other_illegal_deposit: balance({ wallet, held: true }, 'violationDeposit') - refundable,
  }
})
