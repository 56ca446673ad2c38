import type { RentalOrder } from '../../api/order'
import { onItsWay, orderStatus as at } from '../../shared/orders/orderStatus'
import type { OwnerButton } from './ownerActions'
import type { TenantButton } from './tenantActions'

type Test = (order: RentalOrder) => boolean

/** A button; with a test only some orders have it, "grey" does nothing. */
type Offer<Button> = Button | [Button, Test | 'grey']

type State<Button> = [title: string, ...offers: Offer<Button>[]]

const tenantMayAct: Test = order => order.lb_renter_type === 1
const isToEvaluate: Test = order => order.lb_if_comment === 1
const isEvaluated: Test = order => order.lb_if_comment === 2
/** The owner has offered the motorcycle to its tenant. */
export const isOffered: Test = order => order.lb_vehicle_status === 3
const isForSaleToo: Test = order => order.lb_vehicle_status === 2
/** To the tenant, outside the app. */
export const isSellable: Test = order => order.lb_vehicle_sale === 0 && order.lb_if_rentable_vendibility === 2
const canBeSold: Test = order => isSellable(order) || isOffered(order)
const ownerRefunds: Test = order => order.lb_if_deposit_refund === 1

/** What the card of a rental says and offers to each side. What a button does stands in `tenantActions` and `ownerActions`. */
export const rentalStates: Record<number, { tenant: State<TenantButton>; owner: State<OwnerButton> }> = {
  // Until it is paid
  [at.unpaid]: {
    tenant: ['待支付', ['联系车主', tenantMayAct], ['申请改价', tenantMayAct], ['付款', tenantMayAct]],
    owner: [''],
  },
  [onItsWay]: { tenant: ['支付确认中', '联系车主'], owner: [''] },
  [at.priceAsked]: {
    tenant: ['待车主改价', '联系车主', '付款'],
    owner: ['改价申请', '联系用户', '拒绝改价', '更改租金'],
  },
  [at.priceSet]: { tenant: ['已改价待付款', '确认付款'], owner: ['改价成功'] },
  [at.priceRefused]: { tenant: ['车主拒绝改价', '联系车主', '重新申请'], owner: ['拒绝改价成功'] },

  // Until the pick-up
  [at.paid]: { tenant: ['待车主同意', '取消订单', '联系车主'], owner: ['待同意', '拒绝此单', '接受订单'] },
  [at.refused]: { tenant: ['车主已拒绝'], owner: ['已拒绝'] },
  [at.accepted]: { tenant: ['待取车', '取消订单', '更改时间', '确认取车'], owner: ['待取车'] },
  [at.periodAsked]: { tenant: ['待车主同意改时间', '取消订单', '联系车主'], owner: ['改时间申请', '拒绝更改', '同意更改'] },
  [at.periodAgreed]: { tenant: ['车主同意改时间申请', '取消订单', '更改时间', '取车'], owner: ['已同意改时间申请'] },
  [at.periodRefused]: { tenant: ['车主拒绝改时间申请', '取消订单', '更改时间', '联系车主', '取车'], owner: ['已拒绝改时间申请'] },
  [at.cancellationAsked]: { tenant: ['取消订单申请成功'], owner: ['取消订单申请', '同意退单'] },
  [at.cancelled]: { tenant: ['已取消'], owner: ['已取消'] },
  [at.timedOut]: { tenant: ['超时已取消'], owner: ['超时已取消'] },
  [at.pickUpAsked]: { tenant: ['待车主同意取车'], owner: ['取车申请'] },

  // The motorcycle is out
  [at.running]: { tenant: ['进行中', '联系车主', '申请续租', '还车'], owner: ['进行中', '联系用户', '提醒还车'] },
  [at.reletAsked]: { tenant: ['待车主同意续租', '联系车主', '还车'], owner: ['续租申请', '拒绝续租', '同意续租'] },
  [at.reletAgreed]: { tenant: ['车主同意续租', '联系车主', '再次续租', '还车'], owner: ['已同意续租'] },
  [at.reletRefused]: { tenant: ['车主拒绝续租', '联系车主', '申请续租', '还车'], owner: ['拒绝续租成功'] },

  // The return
  [at.returnDeclared]: { tenant: ['待车主确认还车'], owner: ['还车申请', '联系租客', '同意还车'] },
  [at.makeUpDue]: { tenant: ['还车失败', '立即支付'], owner: ['需要租客补交押金', '算了还车', ['确认还车', 'grey']] },
  [at.makeUpPaid]: { tenant: ['补交完成'], owner: ['租客补交完成', ['算了还车', 'grey'], '确认还车'] },
  [at.depositHeld]: { tenant: ['已还车待退押'], owner: ['已还车待退押', ['同意退车押金', ownerRefunds]] },
  [at.violationDepositHeld]: {
    tenant: ['待退违章押金', ['购买此车', isOffered], '申请退违押'],
    owner: ['违章押金未清退', ['把车卖给他', canBeSold]],
  },
  [at.violationDepositAsked]: {
    tenant: ['退违章押金申请成功', ['购买此车', isOffered]],
    owner: ['退违章押金申请', ['把车卖给他', canBeSold], '同意退违押'],
  },
  [at.completed]: {
    tenant: ['已完成', ['评价订单', isToEvaluate], ['评价完成', isEvaluated], ['购买此车', isOffered], '查看详情', ['购买此车', isForSaleToo]],
    owner: ['已完成', ['把车卖给他', canBeSold], '查看详情'],
  },
}

/** An order's title and buttons for one side. A status that nobody knows has neither. */
export function rentalState(order: RentalOrder, side: 'tenant' | 'owner') {
  const [title, ...offers]: State<string> = rentalStates[order.lb_status]?.[side] ?? ['']
  return {
    title,
    buttons: offers.map(offer => typeof offer === 'string' ? [offer] as const : offer)
      .filter(([, test]) => typeof test !== 'function' || test(order))
      .map(([text, test]) => ({ text, isGrey: test === 'grey' })),
  }
}
