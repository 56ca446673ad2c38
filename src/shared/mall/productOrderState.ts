import { onItsWay } from '../orders/orderStatus'

/** Where an order of the mall stands, as `lbOrderDetailsType` tells it: 1 to 7 are the steps of a refund. */
export const productOrderState = {
  unpaid: 9,
  paid: 10,
  sent: 11,
  received: 12,
  /** The buyer wants the money back; the merchant decides */
  refundAsked: 1,
  refused: 2,
  /** The buyer sends the goods back; the merchant looks at them */
  toSendBack: 3,
  sentBack: 4,
  returnRefused: 6,
  /** Paid back, with goods that had been sent and without */
  refunded: 5,
  cancelled: 7,
  /** Never paid, and removed */
  gone: 0,
} as const

const at = productOrderState

const statuses = new Map<number, number>([
  [at.unpaid, 1], [at.paid, 2], [at.sent, 3], [at.received, 4],
  ...[at.refundAsked, at.toSendBack, at.sentBack].map(state => [state, 5] as const),
  ...[at.refunded, at.cancelled].map(state => [state, 6] as const),
  ...[at.refused, at.returnRefused].map(state => [state, 7] as const),
])

/** The coarser `lbStatus`, by which pages choose texts and buttons. */
export const productOrderStatus = (state: number) => statuses.get(state) ?? 0

/** What stands behind a tab of the order list: 1 unpaid, 2 to be sent, 3 sent, 4 refunds. */
export const statesInTab = (tab: number) =>
  [...statuses].filter(([, status]) => tab === 4 ? status > 4 : status === tab).map(([state]) => state)

const listed: Record<number, string> = { [onItsWay]: '支付确认中', 1: '待支付', 2: '等待发货', 3: '等待收货', 4: '已完成', 5: '申请退货中', 6: '退款成功' }

/** How the list says where an order stands. */
export const stateText = (lbStatus: number) => listed[lbStatus] ?? '退款失败'
