import { eq } from 'drizzle-orm'
import { reletBefore } from '../../../src/api/message'
import { applyForRelet, applyForReletMakeUpMoney, carOwnerQueryOrderOrderRelet } from '../../../src/api/order'
import { queryUpdateOrderTime, renterChangeTime } from '../../../src/api/user'
import { beginsToday } from '../../../src/shared/orders/rentalPrice'
import { newDate } from '../../../src/shared/newDate'
import { answer } from '../../answer'
import { db } from '../../database'
import type { Request } from '../../moves'
import { checkNotOver } from '../../orders/agreeing'
import { checkCovered, hasOwners, insurancesOf } from '../../orders/insurances'
import { orderOfParty, orderOfTenant, shown } from '../../orders/parties'
import { lengthOf, otherPeriod, relet, tiersFor, timeIn, toMinute } from '../../orders/periods'
import { askedOf } from '../../orders/statuses'
import { moveFor, pay } from '../../orders/step'
import { refuse } from '../../refusal'
import { wire } from '../../rows'
import { orders, type AskedPeriod, type Order } from '../../tables'
import { now, stamp } from '../../time'
import { payTypeOf, providerOf } from '../../../src/shared/orders/payType'

/** Relets and changes of period: the tenant asks and pays, then the owner decides. */

/** Keeps what is asked for until it is paid; only then the order moves. */
function ask(order: Order, by: Request, askedPeriod: AskedPeriod, money: string | undefined) {
  if (Number(money || NaN) !== askedPeriod.bill.total) refuse('金额已变更，请重新选择时间')
  checkCovered(order.lbVehicleId, hasOwners(order), askedPeriod.lbEndTime)
  db.update(orders).set({ askedPeriod }).where(eq(orders.id, order.id)).run()
  return pay({ ...order, askedPeriod }, by, payTypeOf(providerOf(order.lbPayType)), askedPeriod.no)
}

answer(reletBefore, ({ orderId }, asker) => {
  const order = orderOfTenant(orderId, asker)
  moveFor(order, 'tenant', applyForReletMakeUpMoney)
  checkNotOver(order.lbReturnTime)
})

answer(applyForRelet, ({ orderId }, asker) => {
  const order = orderOfParty(orderId, asker)
  return {
    endTime: toMinute(order.lbReturnTime),
    lbVehicleRent: order.lbVehicleRent,
    ...lengthOf(order),
    vehicleProportions: tiersFor(order.lbVehicleId).map(lb_proportion => ({ lb_proportion })),
    lbRidingEquipment: order.equipments,
    insurances: wire(orders, order),
    payType: order.lbPayType,
  }
})

answer(applyForReletMakeUpMoney, ({ orderId, lbReturnTime, practicalMoney }, asker) => {
  const order = orderOfTenant(orderId, asker)
  moveFor(order, 'tenant', applyForReletMakeUpMoney)
  return ask(order, applyForReletMakeUpMoney, relet(order, timeIn(lbReturnTime)), practicalMoney)
})

answer(carOwnerQueryOrderOrderRelet, ({ orderId }, asker) => {
  const { lbStartTime, lbEndTime } = askedOf(orderOfParty(orderId, asker)) ?? refuse('该订单没有续租申请')
  return { lbStartTime: toMinute(lbStartTime), lbEndTime: toMinute(lbEndTime) }
})

answer(queryUpdateOrderTime, ({ orderId }, asker) => {
  const order = orderOfTenant(orderId, asker)
  const tiers = tiersFor(order.lbVehicleId)
  return {
    lbOrder: shown(order),
    lbIfDiscounts: tiers.length ? 2 : 1,
    lbVehicleProportions: tiers.map(lbProportion => ({ lbProportion })),
    lbOrderRidingEquipments: order.equipments,
  }
})

answer(renterChangeTime, ({ orderId, collectionTime, returnTime, payMoney }, asker) => {
  const order = orderOfTenant(orderId, asker)
  moveFor(order, 'tenant', renterChangeTime)
  const period = { begin: timeIn(collectionTime), end: timeIn(returnTime) }
  const isOther = period.begin !== order.lbCollectionTime || period.end !== order.lbReturnTime
  if (period.begin !== order.lbCollectionTime && period.begin < stamp()) refuse('取车时间不能早于当前时间')
  if (isOther && beginsToday(newDate(period.begin), now()) && insurancesOf(order).some(({ perDay }) => perDay)) refuse('当天起租，不允许选择任何保险')
  return { orderId: order.id, ...ask(order, renterChangeTime, otherPeriod(order, period), payMoney) }
})
