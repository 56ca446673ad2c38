import { and, desc, eq, inArray } from 'drizzle-orm'
import { getOrderInfo, selectPeopleOrderInfo, selectTenantOrderInfo } from '../../../src/api/order'
import { orderStatus as at } from '../../../src/shared/orders/orderStatus'
import { othersAccount, personInRow } from '../../people/accounts'
import { answer } from '../../answer'
import { db } from '../../database'
import { shown } from '../../orders/parties'
import { toMinute } from '../../orders/periods'
import { askedOf, awaitsPickUp, holdsViolationDeposit, unpaid, withTenant } from '../../orders/statuses'
import { orderBy } from '../../orders/step'
import { byId, mapRows, page, wire } from '../../rows'
import { orders, users, type Order } from '../../tables'

const request = (order: Order) => {
  const asked = askedOf(order)
  if (!asked) return {}
  const [lbStartTime, lbEndTime] = [toMinute(asked.lbStartTime), toMinute(asked.lbEndTime)]
  return order.lbStatus === at.reletAsked
    ? { lb_relet_time: `${lbStartTime} - ${lbEndTime}`, lb_sum_money: asked.lbMoney }
    : { updateTimeOrder: { lbStartTime, lbEndTime, lbUpdateTime: asked.lbUpdateTime, lbType: asked.lbType, lbMoney: asked.lbMoney } }
}

const beforePickUp = [...awaitsPickUp, at.cancellationAsked, at.periodAsked]
const returning = [at.makeUpDue, at.makeUpPaid, at.depositHeld]

/** The statuses behind the tabs of the two lists; 0 is for all. */
const tenantTabs = new Map(Object.entries<number[]>({
  1: unpaid,
  8: [at.paid],
  2: beforePickUp,
  3: [...withTenant, at.returnDeclared, ...returning],
  4: [at.cancelled, at.timedOut],
  5: [at.refused],
  6: holdsViolationDeposit,
}))
const ownerTabs = new Map(Object.entries<number[]>({
  8: [at.paid],
  1: beforePickUp,
  2: [...withTenant, ...returning],
  3: [at.priceAsked],
  4: [at.cancelled, at.timedOut],
  5: [at.returnDeclared],
}))

type Party = typeof orders.lbTenantId | typeof orders.lbOwnerId

/** Somebody's orders, each with the other party's name. */
function listed(own: Party, other: Party, userId: string, statuses: number[] | undefined, number?: string, size?: string) {
  const found = page(
    db.select({ order: orders, person: personInRow }).from(orders).innerJoin(users, eq(users.id, other))
      .where(and(eq(own, userId), statuses && inArray(orders.lbStatus, statuses)))
      .orderBy(desc(orders.createTime), desc(orders.id)),
    number, size)
  return mapRows(found, ({ order, person }) =>
    ({ lb_relet_time: null, lb_sum_money: null, updateTimeOrder: null, ...wire(orders, shown(order)), ...person, ...request(order) }))
}

answer(selectTenantOrderInfo, ({ lb_tenant_id, lb_status = '', pageNum, pageSize }, asker) =>
  listed(orders.lbTenantId, orders.lbOwnerId, asker.sender(lb_tenant_id).id, tenantTabs.get(lb_status), pageNum, pageSize))
answer(selectPeopleOrderInfo, ({ lb_upload_people_id, lb_status = '', pageNum, pageSize }, asker) =>
  listed(orders.lbOwnerId, orders.lbTenantId, asker.sender(lb_upload_people_id).id, ownerTabs.get(lb_status), pageNum, pageSize))

answer(getOrderInfo, ({ orderId }, asker) => {
  const order = orderBy(orderId)
  const reader = asker.party(order.lbTenantId, order.lbOwnerId)
  const entity = shown(order)
  return {
    order: entity,
    vehicle: {
      id: order.lbVehicleId, lbVehicleServiceCharge: order.lbVehicleServiceCharge,
      lbIfRentableVendibility: order.lbIfRentableVendibility, lbVehicleSale: order.lbVehicleSale,
    },
    user: othersAccount(byId(users, order.lbTenantId)!, reader.id),
    equipments: order.equipments,
    lbCollectionTime: entity.lbCollectionTime,
    lbReturnTime: entity.lbReturnTime,
    lbOwnerRealityReturnTime: order.lbOwnerRealityReturnTime && toMinute(order.lbOwnerRealityReturnTime),
  }
})
