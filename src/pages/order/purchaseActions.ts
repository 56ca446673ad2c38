import { rentPaymentOrder, type PurchaseOrderRow } from '../../api/usedCar'
import { confirm, toast } from '../../platform/dialogs'
import { openPage, topPage } from '../../platform/pages'
import { call } from '../../platform/phone'
import { openChat } from '../../shared/chat/openChat'
import { paidOf } from '../../shared/orders/paidHere'
import { payFor } from '../../shared/orders/payFor'
import { providerOf } from '../../shared/orders/payType'
import { nameInRow } from '../../shared/people/person'
import { purchaseStates, purchaseStatus as at } from '../../shared/orders/purchaseStatus'
import { purchaseSteps } from '../../shared/orders/purchaseSteps'
import { agreed, step, type Action } from './steps'

type PurchaseAction = Action<PurchaseOrderRow>

const pay: PurchaseAction = async ({ id: orderId, lb_pay_type }, list) => {
  // Also another order than the paid one: a try that failed has left one for the same motorcycle.
  if (paidOf('purchase').length) return toast('支付确认中，请勿重复付款')
  const from = topPage.value
  const reply = await agreed(rentPaymentOrder({ orderId }), list)
  if (!reply) return
  const outcome = await payFor(providerOf(lb_pay_type), reply.result, { kind: 'purchase', id: orderId })
  if (outcome === 'failed') toast('支付失败')
  if (outcome !== 'paid') return list.refresh()
  toast('支付成功', { icon: 'success' })
  if (topPage.value === from) openPage('pageE/success/success', { orderId, ifCarOwner: '0' })
}

/** Until the seller has decided, buyer and seller have to agree quickly. */
const contactBuyer: PurchaseAction = async order => {
  if (order.lb_status !== at.paid) return openChat(order.lb_tenant_id, nameInRow(order))
  const mobile = order.zKMobile ?? ''
  if (await confirm({ title: '联系买家', text: `买家的手机号${mobile}`, confirmText: '去打电话' })) call(mobile)
}

/** Both sides have their own table of buttons (`purchaseStates`); none of them means different things to them. */
export const purchaseActions: Record<string, PurchaseAction> = {
  立即支付: pay,
  联系车主: order => openChat(order.lb_upload_people_id, nameInRow(order)),
  联系买家: contactBuyer,
  删除订单: step({ ...purchaseSteps.删除订单, reloads: true }),
  取消订单: step({
    ...purchaseSteps.取消订单, reloads: true,
    notice: { title: '取消订单', text: '取消订单后，您的钱款将退还到原支付账户，请注意查收！' },
  }),
  确认取车: step({ ...purchaseSteps.确认取车, reloads: true }),
  退掉此单: step({ ...purchaseSteps.退掉此单, reloads: true }),
  同意取车: step({ ...purchaseSteps.同意取车, reloads: true }),
}

/** An order's title and buttons for one side, as the list shows them. */
export function purchaseState({ lb_status }: PurchaseOrderRow, side: 'buyer' | 'seller') {
  const { title = '', state = title, listed = state, buttons = [] } = purchaseStates[lb_status]?.[side] ?? {}
  return { title: listed, buttons: buttons.map(text => ({ text })) }
}
