import { eq, lte, sql } from 'drizzle-orm'
import {
  affirmConsignee, againPayProduct, applyForRefundProductNoDeliverGoods, deleteProductOrder, orderProductEvaluate, remindDeliverGoods,
  salesReturnRefund,
} from '../../src/api/mall'
import { config } from '../../src/config'
import { productOrderState as at } from '../../src/shared/mall/productOrderState'
import { providerOf } from '../../src/shared/orders/payType'
import { writeTo } from '../chatSocket'
import { moment, regularly } from '../chores'
import { db } from '../database'
import { storedPictures } from '../files/uploads'
import { platform, settle } from '../ledger'
import { saidIn } from '../opinions/evaluations'
import { stepsOf, type Given, type Move } from '../moves'
import { refuse } from '../refusal'
import { byId } from '../rows'
import { settings } from '../settings'
import { productOrders, productReviews, products, users, type ProductOrder } from '../tables'
import { fromNow, minute, stamp } from '../time'
import { productBy } from './placing'

const untilSent = 10 * minute

/** What the buyer gets back: all of it if nothing was sent (`type` 1), else the price of the goods. */
export const refundOf = ({ sentTime, lbPayMoney, lbPayProductMoney }: ProductOrder) =>
  sentTime ? { money: lbPayProductMoney, type: 2 } : { money: lbPayMoney, type: 1 }

/** All that moves an order. The buyer asks, the merchant and the clock do the rest. */
export const productOrderMoves: Move<ProductOrder, 'buyer'>[] = [
  { from: [at.unpaid], who: 'buyer', by: againPayProduct, to: at.paid, owed: order => order.lbPayMoney, also: stillWaits },
  { from: [at.unpaid], who: 'buyer', by: deleteProductOrder, to: at.gone },
  { from: [at.unpaid], who: 'market', by: 'time', to: at.gone },
  { from: [at.paid], who: 'buyer', by: remindDeliverGoods, also: () => ({ dueTime: fromNow(moment) }) },
  // A refused refund leaves a buyer who has paid and got nothing yet.
  { from: [at.paid, at.refused], who: 'market', by: 'time', to: at.sent, also: send },
  { from: [at.sent], who: 'buyer', by: affirmConsignee, to: at.received, also: () => ({ receivedTime: stamp() }) },

  { from: [at.paid, at.received, at.refused, at.returnRefused], who: 'buyer', by: applyForRefundProductNoDeliverGoods, to: at.refundAsked,
    also: askRefund },
  { from: [at.refundAsked], who: 'market', by: 'agree', also: agree },
  { from: [at.refundAsked], who: 'market', by: 'refuse', to: at.refused, also: () => ({ lbTurnDownTime: stamp() }) },
  { from: [at.toSendBack], who: 'buyer', by: salesReturnRefund, to: at.sentBack, also: sendBack },
  { from: [at.sentBack], who: 'market', by: 'agree', to: at.refunded, also: () => ({ lbConsentTime: stamp() }) },
  { from: [at.sentBack], who: 'market', by: 'refuse', to: at.returnRefused, also: () => ({ lbTurnDownTime: stamp() }) },

  { from: [at.received, at.refundAsked, at.refused, at.toSendBack, at.sentBack, at.returnRefused], who: 'buyer', by: orderProductEvaluate, also: review },
  { from: [at.received, at.refunded, at.cancelled], who: 'buyer', by: deleteProductOrder, also: () => ({ hidden: true }) },
]

function stillWaits({ dueTime, lbProductId }: ProductOrder, { payType }: Given, paid?: number) {
  if (dueTime && dueTime < stamp()) refuse('订单已超时，请重新下单', 506)
  if (paid) db.update(products).set({ lbPayNum: sql`${products.lbPayNum} + 1` }).where(eq(products.id, lbProductId)).run()
  return { lbPayType: Number(payType) }
}

function send({ id }: ProductOrder) {
  return { sentTime: stamp(), lbKuaidiOrder: `7${id.padStart(14, '0')}` }
}

function askRefund(order: ProductOrder, { lbRefundReason = '', lbRefundImg }: Given) {
  if ([...lbRefundReason].length > 100) refuse('退款说明不能超过100字')
  return { lbBuyerApplyForTime: stamp(), lbRefundMoney: refundOf(order).money, lbRefundReason, lbRefundImg: storedPictures(lbRefundImg).slice(0, 100).join() }
}

function agree({ lbOrderNo, lbUserId, lbProductId, lbProductName, sentTime, lbOddTime }: ProductOrder): Partial<ProductOrder> {
  if (!sentTime) return { lbOrderDetailsType: at.cancelled, lbConsentMoneybackTime: stamp() }
  if (lbOddTime) return { lbOrderDetailsType: at.refunded, lbConsentTime: stamp() }
  const { id, name } = config.mallService
  const service = byId(users, id)
  const { lbProvince, lbCity, lbDistrict, lbMinuteAddress } = productBy(lbProductId)
  const region = [...new Set([lbProvince, lbCity, lbDistrict])].join('')
  // Whoever answers for the mall knows where it is.
  if (service && id !== lbUserId) writeTo(lbUserId, service, `商家已同意您退回“${lbProductName}”（订单编码${lbOrderNo}），请寄到：
${region}${lbMinuteAddress}
${name}收，电话${service.lbMobile}
寄出后，请在退款详情中填写物流信息。`)
  return { lbOrderDetailsType: at.toSendBack, lbConsenTime: stamp() }
}

function sendBack(_: ProductOrder, { lbRefundKuaidiOrder = '', lbRefundKuaidiCompany = '', lbTrackingNumberImg }: Given) {
  if (!lbRefundKuaidiCompany.trim()) refuse('请填写物流公司')
  if (!lbRefundKuaidiOrder.trim()) refuse('请填写物流单号')
  if (lbRefundKuaidiCompany.length > 50 || lbRefundKuaidiOrder.length > 50) refuse('物流信息不能超过50字')
  return { lbOddTime: stamp(), lbRefundKuaidiOrder, lbRefundKuaidiCompany, lbTrackingNumberImg: storedPictures(lbTrackingNumberImg).slice(0, 3).join() }
}

/** The buyer tells how the goods are: once, and only what has arrived. */
function review({ id: orderId, lbProductId, lbUserId, receivedTime, lbIfEvaluate }: ProductOrder, given: Given) {
  if (lbIfEvaluate === 2) refuse('您已评价')
  if (!receivedTime) refuse('收货后才能评价')
  db.insert(productReviews).values({ ...saidIn(given), lbProductId, orderId, lbUserId }).run()
  return { lbIfEvaluate: 2 }
}

const paidBack: number[] = [at.refunded, at.cancelled]

/** How long merchant and clock leave an order that has just got there; nothing = until the buyer acts. */
function patience({ lbOrderDetailsType: state, sentTime }: ProductOrder) {
  if (state === at.paid || (state === at.refused && !sentTime)) return untilSent
  return state === at.refundAsked || state === at.sentBack ? moment : undefined
}

/** The price is the operator's once it is paid. What is refunded goes back the way it came. */
function settleOrder(order: ProductOrder, paid: number, before: ProductOrder) {
  const { id, lbOrderDetailsType: state, lbUserId, lbPayMoney, lbRefundMoney, lbPayType } = order
  if (state !== before.lbOrderDetailsType) {
    const time = patience(order)
    order.dueTime = time ? fromNow(time) : null
  }
  const kept = state === at.unpaid || state === at.gone ? 0 : lbPayMoney - (paidBack.includes(state) ? lbRefundMoney! : 0)
  settle({ kind: 'productOrder', recordId: id, paidBy: providerOf(lbPayType) }, lbUserId, [{ wallet: platform, purpose: 'price', amount: kept }], paid)
}

export const { recordBy: productOrderBy, sideOf, step: stepProductOrder, pay: payProductOrder } = stepsOf({
  name: '订单',
  table: productOrders,
  status: 'lbOrderDetailsType',
  moves: productOrderMoves,
  sides: { buyer: order => order.lbUserId },
  settle: settleOrder,
  goods: order => `${order.lbProductName} x${order.lbPayNum}`,
})

const decided: number[] = [at.refundAsked, at.sentBack]

regularly(
  () => db.select().from(productOrders).where(lte(productOrders.dueTime, stamp())).all(),
  ({ id, lbOrderDetailsType: state }) =>
    stepProductOrder(id, 'market', !decided.includes(state) ? 'time' : settings.mallRefunds === 'refused' ? 'refuse' : 'agree'))
