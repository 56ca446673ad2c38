import { isAmount } from '../../src/shared/forms/amount'
import { wholeFen } from '../../src/shared/money'
import { orderStatus as at } from '../../src/shared/orders/orderStatus'
import type { Given } from '../moves'
import { reservationOf } from '../purchases'
import { refuse } from '../refusal'
import type { Order } from '../tables'
import { fromNow, hour, stamp } from '../time'
import { vehicleBy } from '../vehicles'
import { insurancesOf, premiumColumns } from './insurances'
import { depositToTakeOver, rentableBy } from './offer'
import { checkFree, longRentOf } from './periods'
import { withTenant } from './statuses'

/** What else happens when tenant and owner agree on price and period, or part before the pick-up. */

export function askPrice(order: Order) {
  if (order.lbStatus === at.unpaid && order.lbRenterType !== 1) refuse('该订单不能改价')
  return {}
}

/** The new price takes the place of the whole rent. */
export function setPrice(order: Order, { rentMoney }: Given) {
  const rent = isAmount(rentMoney) ? Number(rentMoney) : 0
  if (!(rent > 0 && rent < 1e7)) refuse('请输入正确的金额')
  return {
    lbVehicleSumRent: rent,
    longRent: 0,
    lbPracticalMoney: wholeFen(order.lbPracticalMoney - order.lbVehicleSumRent + rent),
    lbChangePriceBefore: order.lbPracticalMoney,
  }
}

/** Nothing was paid that could go back. */
export const endUnpaid = () => ({ lbIfDepositRefund: 2, lbDeposit: 0, lbIllegalDepositIf: null, lbIllegalDepositType: null, lbIllegalDeposit: 0 })

/** Unpaid orders hold nothing back, so all is asked again with the payment. */
export function stillPossible(order: Order, { payType }: Given) {
  const { lbUploadingUserId } = rentableBy(order.lbTenantId, order.lbVehicleId)
  if (lbUploadingUserId !== order.lbOwnerId) refuse('该车辆已更换车主，请重新下单')
  checkFree(order.lbVehicleId, { begin: order.lbCollectionTime, end: order.lbReturnTime }, order.id)
  if (order.lbIllegalDepositIf === 1 && !depositToTakeOver(order.lbTenantId)) refuse('原违章押金已退还或已抵扣，请重新下单')
  return { lbPayType: Number(payType) }
}

/** Somebody may have bought the motorcycle since the tenant paid. */
export function notSold({ lbVehicleId, lbTenantId }: Order) {
  const buyer = reservationOf(lbVehicleId)?.lbRentId ?? lbTenantId
  if (buyer !== lbTenantId || vehicleBy(lbVehicleId).lbIfReserve === 2) refuse('该车辆已被他人购买，请拒绝此单')
  return {}
}

export function checkNotOver(lbReturnTime: string) {
  if (lbReturnTime < stamp()) refuse('订单已到结束时间，不能续租')
}

/** A relet or a change of period has been paid: is it the one that was asked for last, and can it still be had? */
export function stillTheRequest({ id, lbVehicleId, lbStatus, lbReturnTime, askedPeriod }: Order, { no }: Given) {
  if (!askedPeriod || askedPeriod.no !== no) refuse('该申请已失效，请重新提交')
  if (withTenant.includes(lbStatus)) checkNotOver(lbReturnTime)
  checkFree(lbVehicleId, { begin: askedPeriod.lbStartTime, end: askedPeriod.lbEndTime }, id)
  return { requestTime: stamp() }
}

/** The period that was asked for becomes the order's own, with what it costs. */
export function takeRequest(order: Order): Partial<Order> {
  const { lbStartTime, lbEndTime, bill } = order.askedPeriod!
  const premiums = insurancesOf(order).map(({ premium }, n) => wholeFen(premium + bill.insurances[n]!))
  const begin = order.lbStatus === at.reletAsked ? order.lbCollectionTime : lbStartTime
  return {
    lbCollectionTime: begin,
    lbReturnTime: lbEndTime,
    longRent: longRentOf(order.lbVehicleId, { begin, end: lbEndTime }),
    lbVehicleSumRent: wholeFen(order.lbVehicleSumRent + bill.rent),
    lbPracticalMoney: wholeFen(order.lbPracticalMoney + bill.total),
    equipments: order.equipments.map((item, n) => ({ ...item, lb_equipment_money: wholeFen(item.lb_equipment_money + bill.gear[n]!) })),
    ...premiumColumns(premiums),
  }
}

/** What a cancellation costs now besides the premiums; null = it is free, premiums and all. */
export function penaltyOf(order: Order) {
  const { lbStatus, lbCollectionTime, lbVehicleSumRent: rent, lbVehicleRent: oneDay } = order
  if (lbStatus === at.cancellationAsked) return order.penalty
  const isEarly = fromNow(30 * hour) < lbCollectionTime
  return lbStatus === at.paid || isEarly ? null : wholeFen(Math.min(Math.max(rent * 0.3, oneDay), rent))
}

export function cancelFree(order: Order) {
  if (penaltyOf(order) !== null) refuse('现在取消订单需支付违约金，请重新操作')
  return {}
}

export const askToCancel = (order: Order) =>
  ({ penalty: penaltyOf(order) ?? refuse('该订单可免费取消，请返回后重新操作'), requestTime: stamp() })

export const decidePenalty = (order: Order, { type }: Given) => ({ penalty: type === '1' ? order.penalty : 0 })
