import { affirmConsignee, againPayProduct, deleteProductOrder, remindDeliverGoods, type ProductOrder } from '../../api/mall'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import type { PaymentProvider } from '../../platform/payment'
import { ownId } from '../../platform/storage'
import { payFor } from '../orders/payFor'
import { payTypeOf } from '../orders/payType'
import { accepted, learnt } from '../reply'

/** What a buyer does with an order, in the list and on the order's own page. */

const steps = {
  取消订单: [deleteProductOrder, '取消成功'],
  删除订单: [deleteProductOrder, '删除成功'],
  提醒发货: [remindDeliverGoods, '提醒发货成功'],
  确认收货: [affirmConsignee, '收货成功'],
} as const

/** True when the back end has taken the step. The user is told, whatever the answer. */
export async function takeStep(button: keyof typeof steps, { id }: ProductOrder) {
  const [ask, says] = steps[button]
  if (!await accepted(ask({ productOrderId: id }))) return false
  toast(says)
  return true
}

/** Pays an order that has waited, by WeChat unless the user has ticked something else. */
export async function payAgain(productOrderId: string, provider: PaymentProvider = 'wxpay') {
  const payment = await learnt(againPayProduct({ userId: ownId(), type: payTypeOf(provider), productOrderId }))
  const outcome = payment ? await payFor(provider, payment, { kind: 'product', id: productOrderId }) : 'failed'
  if (outcome === 'paid') toast('支付成功', { icon: 'success' })
  return outcome
}

export const askRefund = ({ id }: ProductOrder) => openPage('pageF/applyRefund/applyRefund', { id })
export const followParcel = ({ id: shopId, lbKuaidiOrder }: ProductOrder) => openPage('pageF/logisticsInfo/logisticsInfo', { id: lbKuaidiOrder ?? '', shopId })
