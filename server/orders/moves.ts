import { orderEvaluate } from '../../src/api/activity'
import {
  againPay, applyForReletMakeUpMoney, carOwnerConsentRelet, carOwnerRefuseRelet, consentChangePrice, consentOrder, makeUpMoney,
  ownerConsentReturnVehicle, ownerConsentUpdateTime, ownerDepositRefundVehicle, ownerRefuseUpdateTime, proposerChangePrice,
  proposerIllegalDeposit, refuseOrder, rentVehicleCance, repulseChangePrice, retreatIllegalDeposit, sellCar, takeVehicleConfirmorderId,
  tenantCancelOrderGiveCarOwne, tenantReturnVehicle,
} from '../../src/api/order'
import { renterChangeTime } from '../../src/api/user'
import { orderStatus as at } from '../../src/shared/orders/orderStatus'
import type { Move, Request } from '../moves'
import { refuse } from '../refusal'
import type { Order } from '../tables'
import { askPrice, askToCancel, cancelFree, decidePenalty, endUnpaid, notSold, penaltyOf, setPrice, stillPossible, stillTheRequest, takeRequest } from './agreeing'
import { makeUpOf } from './money'
import {
  acceptReturn, declareReturn, evaluate, getDepositBack, handDepositOn, keepBought, pickUp, refundDeposit, refundViolationDeposit, sell, takeMakeUp,
  waiveMakeUp,
} from './returning'
import { awaitsPickUp, holdsViolationDeposit, unpaid, withTenant } from './statuses'

interface OrderMove extends Move<Order, 'tenant' | 'owner'> {
  by: Request | 'time' | 'account closed' | 'vehicle sold' | 'deposit taken over' | 'deposit given back'
  /** Of the news. The app acts on some. */
  title?: string
}

const canBeCancelled = [at.paid, at.periodAsked, ...awaitsPickUp]
const afterReturn = (order: Order) =>
  order.lbStatus === at.makeUpDue ? `还车需补缴${makeUpOf(order)}元，请尽快支付`
  : order.lbIfOvertimeOutrangeMoney ? `车主已确认还车，从押金中扣除超时或超里程费${order.lbIfOvertimeOutrangeMoney}元`
  : '车主已确认还车'
const owedForRequest = ({ askedPeriod }: Order) => askedPeriod?.lbType === 2 ? askedPeriod.lbMoney : 0

/**
 * All that moves a rental order. With each step its money goes to where the new status wants it (`sharesOf`): an order that
 * comes to nothing gives back everything but what a late cancellation costs, a refused request what was paid for it.
 */
export const moves: OrderMove[] = [
  // Until it is paid
  { from: [at.unpaid, at.priceRefused], who: 'tenant', by: proposerChangePrice, to: at.priceAsked,
    also: askPrice, title: '改价申请', news: '租客提交了改价申请，请及时处理' },
  { from: [at.priceAsked], who: 'owner', by: consentChangePrice, to: at.priceSet,
    also: setPrice, title: '订单改价', news: '车主已为您修改价格，请及时付款' },
  { from: [at.priceAsked], who: 'owner', by: repulseChangePrice, to: at.priceRefused,
    news: '车主未同意改价，您可以与车主协商后重新申请' },
  { from: unpaid, who: 'tenant', by: againPay, to: at.paid,
    owed: order => order.lbPracticalMoney, also: stillPossible, news: '您有一笔新的租车订单，请及时处理' },
  { from: unpaid, who: 'market', by: 'time', to: at.timedOut, also: endUnpaid },
  { from: unpaid, who: 'market', by: 'account closed', to: at.cancelled, also: endUnpaid },

  // Until the pick-up
  { from: [at.paid], who: 'owner', by: consentOrder, to: at.accepted,
    also: notSold, news: '车主已同意您的订单，请按时取车' },
  { from: [at.paid], who: 'owner', by: refuseOrder, to: at.refused,
    news: '车主拒绝了您的订单，款项将原路退回' },
  { from: [at.paid], who: 'market', by: 'time', to: at.timedOut,
    news: '订单到取车时间仍未被接受，已自动取消，款项将原路退回' },
  { from: awaitsPickUp, who: 'tenant', by: renterChangeTime, to: at.periodAsked,
    owed: owedForRequest, also: stillTheRequest, news: '租客申请更改租期，请及时处理' },
  { from: [at.periodAsked], who: 'owner', by: ownerConsentUpdateTime, to: at.periodAgreed,
    also: takeRequest, news: '车主已同意更改租期' },
  { from: [at.periodAsked], who: 'owner', by: ownerRefuseUpdateTime, to: at.periodRefused,
    news: '车主拒绝更改租期，请按原时间取车' },
  { from: [at.periodAsked], who: 'market', by: 'time', to: at.periodRefused,
    news: '更改租期的申请未被及时处理，按原租期执行' },
  { from: canBeCancelled, who: 'tenant', by: rentVehicleCance, to: at.cancelled,
    also: cancelFree, news: '租客已取消订单' },
  { from: canBeCancelled, who: 'tenant', by: tenantCancelOrderGiveCarOwne, to: at.cancellationAsked,
    also: askToCancel, title: '违约金通知', news: order => `租客申请取消订单，是否收取${order.penalty}元违约金？` },
  { from: [at.cancellationAsked], who: 'owner', by: rentVehicleCance, to: at.cancelled,
    also: decidePenalty, news: order => `车主已同意取消订单，${order.penalty ? `收取违约金${order.penalty}元` : '不收取违约金'}` },
  { from: [at.cancellationAsked], who: 'market', by: 'time', to: at.cancelled,
    news: order => `订单已取消，扣除违约金${order.penalty}元` },
  // Only the tenant could end it, and the owner could neither sell nor delete the motorcycle.
  { from: awaitsPickUp, who: 'market', by: 'time', to: at.cancelled,
    also: order => ({ penalty: penaltyOf(order) }), news: order => `租期已过仍未取车，订单已自动取消，扣除违约金${order.penalty}元` },
  { from: awaitsPickUp, who: 'tenant', by: takeVehicleConfirmorderId, to: at.running,
    also: pickUp, news: '租客已取车，行程开始' },

  // The motorcycle is out
  { from: [at.running, at.reletAgreed, at.reletRefused], who: 'tenant', by: applyForReletMakeUpMoney, to: at.reletAsked,
    owed: owedForRequest, also: stillTheRequest, news: '租客提交了续租申请，请及时处理' },
  { from: [at.reletAsked], who: 'owner', by: carOwnerConsentRelet, to: at.reletAgreed,
    also: takeRequest, news: '车主已同意续租' },
  { from: [at.reletAsked], who: 'owner', by: carOwnerRefuseRelet, to: at.reletRefused,
    news: '车主拒绝续租，续租费用将原路退回，请按时还车' },
  { from: withTenant, who: 'tenant', by: tenantReturnVehicle, to: at.returnDeclared,
    also: declareReturn, title: '还车提醒', news: '租客提交了还车申请，请及时验车' },

  // Somebody has bought it, perhaps the tenant
  { from: [...canBeCancelled, at.cancellationAsked], who: 'market', by: 'vehicle sold', to: at.cancelled,
    also: () => ({ penalty: null }), news: '该车辆已售出，订单已取消，款项将原路退回' },
  { from: [...withTenant, at.returnDeclared], who: 'market', by: 'vehicle sold',
    also: keepBought, news: '租客已买下该车辆，租车订单已结束' },

  // The return: goes to 20 while the deposit doesn't cover an extra charge, to 22 while the owner keeps the deposit, else to 16 or 11
  { from: [at.returnDeclared], who: 'owner', by: ownerConsentReturnVehicle,
    also: acceptReturn, news: afterReturn },
  { from: [at.makeUpDue], who: 'owner', by: ownerConsentReturnVehicle,
    also: waiveMakeUp, news: '车主已确认还车，不再收取补缴费用' },
  { from: [at.makeUpDue], who: 'tenant', by: makeUpMoney, to: at.makeUpPaid,
    owed: makeUpOf, news: '租客已补缴费用，请确认还车' },
  { from: [at.makeUpPaid], who: 'owner', by: ownerConsentReturnVehicle,
    // Whoever waives it has not seen yet that it has been paid.
    also: (order, { status }) => status === '1' ? refuse('租客已补缴费用，请查看最新状态', 506) : takeMakeUp(order), news: '车主已确认还车' },
  { from: [at.depositHeld], who: 'owner', by: ownerDepositRefundVehicle,
    also: refundDeposit, news: '车辆押金将原路退回' },

  // The violation deposit: a later order of the same tenant can take it over, and gives it back when it comes to nothing
  { from: [at.violationDepositHeld], who: 'tenant', by: proposerIllegalDeposit, to: at.violationDepositAsked,
    news: '租客申请退还违章押金，请及时处理' },
  { from: [at.violationDepositAsked], who: 'tenant', by: proposerIllegalDeposit,
    also: () => refuse('已申请退还，请等待车主同意', 506) },
  { from: [at.violationDepositAsked], who: 'owner', by: retreatIllegalDeposit, to: at.completed,
    also: refundViolationDeposit, news: '违章押金将原路退回' },
  { from: holdsViolationDeposit, who: 'market', by: 'deposit taken over', to: at.completed,
    also: handDepositOn },
  { from: [at.completed], who: 'market', by: 'deposit given back', to: at.violationDepositHeld,
    also: getDepositBack },

  // Afterwards
  { from: [at.completed], who: 'tenant', by: orderEvaluate,
    also: evaluate, news: '租客评价了订单' },
  { from: [at.completed, ...holdsViolationDeposit], who: 'owner', by: sellCar,
    also: sell, news: '车主已把车卖给您，租金折扣将原路退回' },
]
