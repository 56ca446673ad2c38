import { and, desc, eq, inArray, ne } from 'drizzle-orm'
import {
  affirmConsignee, againPayProduct, applyForRefundProductNoDeliverGoods, applyRefundProductOrderDetails, createProductOrder, deleteProductOrder,
  findKuaiDiCode, myProductOrderList, myProductOrderNum, orderProductEvaluate, queryProductOrderDetails, remindDeliverGoods, salesReturnRefund,
  salesReturnRefundProductOrderDetails,
} from '../../../src/api/mall'
import { productOrderState as at, productOrderStatus, statesInTab } from '../../../src/shared/mall/productOrderState'
import { answer } from '../../answer'
import { db, together } from '../../database'
import { payProductOrder, productOrderBy, refundOf, sideOf, stepProductOrder } from '../../mall/moves'
import { parcelEvents } from '../../mall/parcel'
import { contentsOf } from '../../mall/placing'
import { countOrder, wayOf } from '../../orders/placing'
import { refuse } from '../../refusal'
import { mapRows, numberOf, page } from '../../rows'
import type { Asker } from '../../session'
import { productOrders, type ProductOrder } from '../../tables'

/** A buyer's orders in the mall. */

function ownOrder(id: string | undefined, asker: Asker) {
  const order = productOrderBy(id)
  sideOf(order, asker)
  return order.hidden || order.lbOrderDetailsType === at.gone ? refuse('该订单已删除') : order
}

const shown = ({ lbPayType, hidden: _, dueTime: __, ...order }: ProductOrder) =>
  ({ ...order, lb_pay_type: lbPayType, lbStatus: productOrderStatus(order.lbOrderDetailsType) })

const inTab = (userId: string, tab: number) => and(
  eq(productOrders.lbUserId, userId), eq(productOrders.hidden, false),
  tab ? inArray(productOrders.lbOrderDetailsType, statesInTab(tab)) : ne(productOrders.lbOrderDetailsType, at.gone))

answer(myProductOrderList, ({ userId, lbPayStatus, pageNum, pageSize }, asker) => {
  const found = page(
    db.select().from(productOrders).where(inTab(asker.sender(userId).id, Number(lbPayStatus)))
      .orderBy(desc(productOrders.createTime), desc(productOrders.id)),
    pageNum, pageSize)
  return mapRows(found, shown)
})

answer(myProductOrderNum, ({ userId }, asker) => {
  const { id } = asker.sender(userId)
  const ordersIn = (tab: number) => numberOf(productOrders, inTab(id, tab))
  return { noPay: ordersIn(1), sendGoods: ordersIn(2), shipped: ordersIn(3), salesReturn: ordersIn(4) }
})

answer(queryProductOrderDetails, ({ productOrderId }, asker) => shown(ownOrder(productOrderId, asker)))

answer(createProductOrder, ({ productId, productSpecificationId, payNum, payMoney, payType, lbOrderRemark, userId }, asker) => together(() => {
  const { id: buyerId } = asker.sender(userId)
  const contents = contentsOf(buyerId,
    { productId, specificationId: productSpecificationId, pieces: Number(payNum), payType: wayOf(payType), remark: lbOrderRemark })
  if (Number(payMoney || NaN) !== contents.lbPayMoney) refuse('商品价格已变更，请返回商品页重新选择')
  countOrder(buyerId)
  const order = db.insert(productOrders).values(contents).returning().get()
  return { orderId: order.id, ...payProductOrder(order, againPayProduct, order.lbPayType) }
}))

answer(againPayProduct, ({ productOrderId, type }, asker) => {
  const order = ownOrder(productOrderId, asker)
  return { orderId: order.id, ...payProductOrder(order, againPayProduct, wayOf(type)) }
})

for (const request of [remindDeliverGoods, affirmConsignee, deleteProductOrder]) {
  answer(request, ({ productOrderId }, asker) => void stepProductOrder(ownOrder(productOrderId, asker).id, 'buyer', request))
}
answer(applyForRefundProductNoDeliverGoods, ({ productOrderId, ...given }, asker) =>
  void stepProductOrder(ownOrder(productOrderId, asker).id, 'buyer', applyForRefundProductNoDeliverGoods, given))
answer(salesReturnRefund, ({ productOrderId, ...given }, asker) =>
  void stepProductOrder(ownOrder(productOrderId, asker).id, 'buyer', salesReturnRefund, given))
answer(orderProductEvaluate, ({ orderId, ...given }, asker) =>
  void stepProductOrder(ownOrder(orderId, asker).id, 'buyer', orderProductEvaluate, given))

answer(applyRefundProductOrderDetails, ({ productOrderId }, asker) => refundOf(ownOrder(productOrderId, asker)))
answer(salesReturnRefundProductOrderDetails, ({ productOrderId }, asker) => shown(ownOrder(productOrderId, asker)))

answer(findKuaiDiCode, ({ trackingNumber = '' }, asker) => {
  const order = db.select().from(productOrders).where(eq(productOrders.lbKuaidiOrder, trackingNumber)).get() ?? refuse('暂无物流信息')
  sideOf(order, asker)
  return parcelEvents(order)
})
