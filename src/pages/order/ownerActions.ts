import type { Id } from '../../api/endpoint'
import {
  cancelOrderVerify, carOwnerConsentRelet, carOwnerRefuseRelet, consentOrder, ownerConsentReturnVehicle, ownerConsentUpdateTime, ownerDepositRefundVehicle,
  ownerRefuseUpdateTime, refuseOrder, rentVehicleCance, repulseChangePrice, retreatIllegalDeposit, warnMessage, type RentalOrder,
} from '../../api/order'
import { choose, confirm } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { ownId } from '../../platform/storage'
import { openChat } from '../../shared/chat/openChat'
import { orderStatus as at } from '../../shared/orders/orderStatus'
import { nameInRow } from '../../shared/people/person'
import { arrived, ifStillHere } from '../../shared/reply'
import { sellToTenant } from './saleActions'
import { step, type Action } from './steps'

type OwnerAction = Action<RentalOrder>

const contact: OwnerAction = order => openChat(order.lb_tenant_id, nameInRow(order))

const changeRent: OwnerAction = async ({ id, lb_vehicle_rent, lb_vehicle_sum_rent }) => {
  const text = '请您选择更改价格的方式，可以选择更改价格，也可以选择更改车辆信息和价格哦'
  if (!await confirm({ title: '选择改价方式', text, confirmText: '更改租金', cancelText: '取消' })) return
  openPage('pageB/order/changeRent', { orderId: id, lbVehicleRent: String(lb_vehicle_rent), moveZjin: String(lb_vehicle_sum_rent) })
}

/** Nothing else leads on from a cancellation that was asked for: its owner decides, too, where the amount isn't told. */
const decidePenalty: OwnerAction = async (order, list) => {
  const reply = await ifStillHere(arrived(cancelOrderVerify({ orderId: order.id })))
  if (!reply) return
  const money = reply.result?.money
  const keeps = await choose({
    title: '退单提示', text: `退单后是否收取${money == null ? '' : `${money}元`}违约金？`, confirmText: '收取违约金', cancelText: '算了，不收了', closeText: '关闭',
  })
  if (keeps === undefined) return
  const ask = () => rentVehicleCance({ orderId: order.id, type: keeps ? 1 : undefined })
  await step({ ask, to: at.cancelled, reloads: true, says: '取消成功', icon: 'success' })(order, list)
}

/** `status` 1 waives what the tenant still owes. */
const takeBack = (status: 0 | 1) => step<RentalOrder>({
  ask: ({ id }) => ownerConsentReturnVehicle({ userId: ownId(), orderId: id, status }), reloads: true, says: '还车成功', icon: 'success',
})

const sendReminder = step<RentalOrder>({
  ask: ({ lb_tenant_id }) => warnMessage({
    from: ownId(), to: lb_tenant_id, title: '提醒还车', msg: '亲，订单到时间啦，请尽快还车', msgtype: 24, cmd: 'user',
  }),
  says: '提醒成功', icon: 'success',
})

/** The orders whose tenants have just been reminded: their phones would ring at each tap. */
const reminded = new Set<Id>()
const remind: OwnerAction = (order, list) => {
  if (reminded.has(order.id)) return
  reminded.add(order.id)
  setTimeout(() => reminded.delete(order.id), 3000)
  return sendReminder(order, list)
}

const own = {
  联系用户: contact,
  联系租客: contact,

  拒绝改价: step({ ask: ({ id }) => repulseChangePrice({ orderId: id }), to: at.priceRefused, says: '拒绝成功', icon: 'success' }),
  更改租金: changeRent,
  拒绝此单: step({ ask: ({ id }) => refuseOrder({ orderId: id }), to: at.refused, says: '拒绝成功', icon: 'success' }),
  接受订单: step({ ask: ({ id }) => consentOrder({ orderId: id }), to: at.accepted, says: '同意成功', icon: 'success' }),
  同意退单: decidePenalty,

  拒绝更改: step({ ask: ({ id }) => ownerRefuseUpdateTime({ orderId: id }), to: at.periodRefused, reloads: true, says: '拒绝成功' }),
  同意更改: step({ ask: ({ id }) => ownerConsentUpdateTime({ orderId: id }), to: at.periodAgreed, reloads: true, says: '同意成功' }),
  拒绝续租: step({ ask: ({ id }) => carOwnerRefuseRelet({ orderId: id }), to: at.reletRefused, reloads: true, says: '拒绝成功' }),
  同意续租: step({
    ask: ({ id }) => carOwnerConsentRelet({ orderId: id }), to: at.reletAgreed, reloads: true, says: '同意续租成功', icon: 'success',
  }),

  提醒还车: remind,
  同意还车: ({ id, lb_if_riding_equipment }) => {
    openPage('pageB/agreeReturn/agreeReturn', { orderId: id, equipment: String(lb_if_riding_equipment) })
  },
  算了还车: takeBack(1),
  确认还车: takeBack(0),
  同意退车押金: step({
    ask: ({ id, lb_owner_id }) => ownerDepositRefundVehicle({ orderId: id, userId: lb_owner_id }), reloads: true, says: '退押成功',
  }),
  同意退违押: step({
    ask: ({ id }) => retreatIllegalDeposit({ userId: ownId(), orderId: id }), to: at.completed, reloads: true, says: '退款成功', icon: 'success',
  }),
  把车卖给他: sellToTenant,
} satisfies Record<string, OwnerAction>

/** "查看详情" is a tap on the card. */
export type OwnerButton = keyof typeof own | '查看详情'
export const ownerActions: Record<string, OwnerAction> = own
