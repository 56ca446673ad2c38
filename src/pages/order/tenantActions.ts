import {
  againPay, cancelOrderVerify, makeUpMoney, proposerChangePrice, proposerIllegalDeposit, rentVehicleCance, tenantReturnVehicle, type RentalOrder,
} from '../../api/order'
import { showLoading, toast } from '../../platform/dialogs'
import { openPage, topPage } from '../../platform/pages'
import { ownId } from '../../platform/storage'
import { openChat } from '../../shared/chat/openChat'
import { orderStatus as at } from '../../shared/orders/orderStatus'
import { paidOf } from '../../shared/orders/paidHere'
import { choosePayment, payFor } from '../../shared/orders/payFor'
import { payTypeOf, providerOf } from '../../shared/orders/payType'
import { nameInRow } from '../../shared/people/person'
import { reallyCancel } from '../../shared/orders/purchaseSteps'
import { buyRented } from './saleActions'
import { agreed, step, type Action } from './steps'

type TenantAction = Action<RentalOrder>

const pay: TenantAction = async ({ id: orderId, lb_order_no: lbOrderNo }, list) => {
  const from = topPage.value
  const provider = await choosePayment('请选择支付方式')
  if (!provider) return
  const reply = await agreed(againPay({ userId: ownId(), type: payTypeOf(provider), orderId, lbOrderNo }), list)
  if (!reply) return
  const outcome = await payFor(provider, reply.result, { kind: 'rental', id: orderId })
  if (outcome === 'paid') toast('支付成功', { icon: 'success' })
  if (provider === 'alipay' && topPage.value === from) openPage('pageB/order/orderInfo', { orderId, userType: '0' })
  await list.refresh()
}

const payMakeUp: TenantAction = async ({ id, lb_pay_type: type, lb_repair_order_no }, list) => {
  const reply = await agreed(makeUpMoney({ userId: ownId(), type, repairOrderNo: lb_repair_order_no ?? '' }), list)
  if (!reply) return
  if (await payFor(providerOf(type), reply.result, { kind: 'rental', id }) !== 'paid') return list.refresh()
  toast('支付成功', { icon: 'success' })
  list.move(id, at.makeUpPaid)
}

const askPrice = step<RentalOrder>({ ask: ({ id }) => proposerChangePrice({ orderId: id }), to: at.priceAsked, says: '申请改价成功', position: 'bottom' })

const cancelFree = step<RentalOrder>({
  question: reallyCancel, ask: ({ id }) => rentVehicleCance({ orderId: id }), to: at.cancelled, says: '取消成功', icon: 'success',
})


/** A late cancellation costs something: its page tells how much. */
const cancel: TenantAction = async (order, list) => {
  if (paidOf('period').includes(order.id)) return toast('支付确认中，请勿重复付款')
  const terms = (await agreed(cancelOrderVerify({ orderId: order.id }), list).finally(showLoading('取消中')))?.result
  if (terms?.ifGather === 1) await cancelFree(order, list)
  if (terms?.ifGather === 2) openPage('pageB/order/cancelOrder', { orderId: order.id, money: String(terms.money ?? ''), name: nameInRow(order) })
}

const changePeriod: TenantAction = ({ id, lb_vehicle_id, lb_owner_id }) => {
  openPage('pageB/order/editTime', { orderID: id, carid: lb_vehicle_id, owner: lb_owner_id })
}
const pickUp: TenantAction = ({ id, lb_if_riding_equipment }) => {
  openPage('pageB/order/confirmCar', { orderId: id, equipment: String(lb_if_riding_equipment) })
}
const relet: TenantAction = ({ id, lb_vehicle_id }) => {
  openPage('pageB/order/continue', { orderID: id, people: '0', carid: lb_vehicle_id })
}

const own = {
  联系车主: order => openChat(order.lb_upload_people_id, nameInRow(order)),
  付款: pay,
  确认付款: pay,
  申请改价: askPrice,
  重新申请: askPrice,
  取消订单: cancel,
  更改时间: changePeriod,
  确认取车: pickUp,
  取车: pickUp,
  申请续租: relet,
  再次续租: relet,
  还车: step({
    ask: ({ id }) => tenantReturnVehicle({ orderId: id, userId: ownId() }), to: at.returnDeclared, says: '还车成功', icon: 'success',
    notice: { title: '还车提示', text: '请告知车主确认还车，并会同车主完成还车操作！' },
  }),
  立即支付: payMakeUp,
  申请退违押: step({
    ask: ({ id }) => proposerIllegalDeposit({ userId: ownId(), orderId: id }), to: at.violationDepositAsked, says: '申请成功', icon: 'success',
  }),
  评价订单: ({ id }) => { openPage('pageE/orderComment', { id }) },
  评价完成: () => toast('评价完成'),
  购买此车: buyRented,
} satisfies Record<string, TenantAction>

/** "查看详情" is a tap on the card. */
export type TenantButton = keyof typeof own | '查看详情'
export const tenantActions: Record<string, TenantAction> = own
