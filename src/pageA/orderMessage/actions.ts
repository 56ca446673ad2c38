import { reletBefore, type SystemMessage } from '../../api/message'
import { getOrderInfo, rentVehicleCance } from '../../api/order'
import { choose, toast } from '../../platform/dialogs'
import { openPage, topPage } from '../../platform/pages'
import { orderStatus } from '../../shared/orders/orderStatus'
import { accepted, learnt } from '../../shared/reply'

/** The order messages whose titles lead into the order, instead of to the message itself. */
export const actions = new Map<string, (message: SystemMessage) => Promise<unknown>>([
  ['续租规则', async ({ lb_message_tit: title, lb_order_id, lb_vehicle_id }) => {
    const orderId = lb_order_id ?? ''
    const from = topPage.value
    const text = '您需要与车主协商好续租时间且在订单结束时间前可续租本车辆，在进行中订单处完成续租操作'
    if (!await choose({ title, text, cancelText: '我知道了', confirmText: '立即续租' }) || !await accepted(reletBefore({ orderId }))) return
    if (topPage.value === from) {
      await openPage('pageB/order/continue', { orderID: orderId, people: '0', carid: lb_vehicle_id ?? '' })
    }
  }],

  ['还车提醒', async ({ lb_message_tit: title, lb_message_msg: text, lb_order_id }) => {
    const orderId = lb_order_id ?? ''
    const found = await choose({ title, text, cancelText: '我知道了', confirmText: '确认还车' }) && await learnt(getOrderInfo({ orderId }))
    if (!found) return
    const { lbStatus } = found.order
    // Accepted a second time, a return waives what the tenant still has to pay.
    if (lbStatus === orderStatus.makeUpDue || lbStatus === orderStatus.makeUpPaid) return toast('订单状态已变更，请查看最新状态')
    await openPage('pageB/agreeReturn/agreeReturn', { orderId, equipment: found.equipments?.length ? '2' : '1' })
  }],

  ['订单改价', () => choose({ title: '订单改价流程', text: priceChange.join('\n'), cancelText: '取消', confirmText: '我知道了' })],

  ['违约金通知', async ({ lb_message_tit: title, lb_message_msg: text, lb_order_id }) => {
    const isCharged = await choose({ title, text, cancelText: '不收取', confirmText: '收取' })
    if (isCharged === undefined) return
    const reply = await accepted(rentVehicleCance({ orderId: lb_order_id ?? '', type: isCharged ? 1 : undefined }))
    if (reply) toast('取消成功', { icon: 'success' })
  }],

  ['改价申请', async ({ lb_order_id, lb_vehicle_rent }) => {
    const orderId = lb_order_id ?? ''
    const found = await learnt(getOrderInfo({ orderId }))
    if (found) {
      await openPage('pageB/order/changeRent', {
        orderId, lbVehicleRent: String(lb_vehicle_rent ?? ''), moveZjin: String(found.order.lbVehicleSumRent),
      })
    }
  }],
])

const priceChange = [
  '1、双方协商好订单总价',
  '2、租客生成“待支付”订单',
  '3、租客在“待支付”订单中点击“让车主',
  '　 改价”',
  '4、车主在“待支付”订单中点击“待改',
  '　 价”后，修改订单总价',
  '5、租客再次进入“待支付”订单，完成改',
  '　 价后的支付',
]
