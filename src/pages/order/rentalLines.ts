import type { RentalOrder } from '../../api/order'
import { orderStatus as at, unpaid } from '../../shared/orders/orderStatus'

/** The amounts on the card of a rental, and what else a status has to say. */

type Side = 'tenant' | 'owner'

/** What was or will be paid; nothing for an order that ran out of time before its payment. */
export function paymentOf(order: RentalOrder, side: Side) {
  const { lb_status: status, lb_practical_money, lb_change_price_before, lb_tenant_refund } = order
  if (status === at.timedOut && !lb_tenant_refund) return undefined
  const isOldPrice = status === at.priceSet && side === 'tenant'
  return {
    caption: unpaid.includes(status) ? '需付款' : '已付款',
    money: isOldPrice ? lb_change_price_before : lb_practical_money,
    isGrey: isOldPrice || status === at.reletAsked,
  }
}

type Line = [caption: string, value: string]

const deposits = ({ lb_deposit, lb_illegal_deposit_type, lb_illegal_deposit_if, deposit_to }: RentalOrder): Line[] => [
  ['押金已退：', `${lb_deposit ?? 0}元`],
  ...deposit_to ? [['违章押金：', '1500元已转入新订单'] satisfies Line]
    : lb_illegal_deposit_type === 2 ? [['违章押金退还：', '1500元'] satisfies Line]
    : lb_illegal_deposit_if !== 1 ? [['违章押金待退：', '1500元'] satisfies Line] : [],
]

const lines: Record<number, (order: RentalOrder, side: Side) => Line[]> = {
  [at.priceSet]: ({ lb_practical_money }, side) => side === 'tenant' ? [['改价后需付：', `￥${lb_practical_money}`]] : [],
  [at.reletAsked]: ({ lb_relet_time, lb_sum_money }) => [['续租时间：', lb_relet_time ?? ''], ['续租金额：', `${lb_sum_money ?? 0}元`]],
  [at.periodAsked]: ({ updateTimeOrder: asked }) => asked ? [
    ['更改时间：', `${asked.lbStartTime} - ${asked.lbEndTime}`],
    ['共：', asked.lbUpdateTime],
    [asked.lbType === 1 ? '退款：' : '补交：', `${asked.lbMoney}元`],
  ] : [],
  [at.makeUpDue]: ({ lb_repair_type: type, lb_if_overtime_outrange_money, lb_repair_pay_money }) => type ? [
    [type === 1 ? '超时扣费：' : '超里程扣费：', `${lb_if_overtime_outrange_money}元`],
    ['还需支付', `${lb_repair_pay_money}元超${type === 1 ? '时' : '里程'}费用`],
  ] : [],
  [at.completed]: deposits,
  [at.violationDepositHeld]: deposits,
  [at.violationDepositAsked]: deposits,
}

export const linesOf = (order: RentalOrder, side: Side) => lines[order.lb_status]?.(order, side) ?? []
