import type { Reply } from '../../api/endpoint'
import {
  ownerAgreeGetCar, ownerRefuseGetCar, rentCancelOrder, rentDeleteOrder, tenantAgreeCollectionCar, type PurchaseOrder,
} from '../../api/usedCar'
import type { confirm } from '../../platform/dialogs'
import { ownId } from '../../platform/storage'
import { purchaseStatus as at } from './purchaseStatus'

interface PurchaseStep {
  /** Asked first: the whole price moves at once. */
  question?: Parameters<typeof confirm>[0]
  ask: (purchase: PurchaseOrder) => Promise<Reply<unknown>>
  to?: number
  says: string
}

export const reallyCancel = { title: '取消订单', text: '取消后订单不能恢复，已付款项将原路退回', confirmText: '确定取消', cancelText: '再想想' }

/** The steps of a purchase by their buttons: the request, the next status and what the user then reads. */
export const purchaseSteps: Record<'删除订单' | '取消订单' | '确认取车' | '退掉此单' | '同意取车', PurchaseStep> = {
  删除订单: { ask: ({ id }) => rentDeleteOrder({ orderId: id, userId: ownId() }), says: '删除成功' },
  取消订单: { question: reallyCancel, ask: ({ id }) => rentCancelOrder({ orderId: id }), to: at.cancelled, says: '取消成功' },
  确认取车: {
    question: { title: '确认取车', text: '请确认已经取到车辆。确认后，购车款将转给车主', confirmText: '已经取到', cancelText: '还没有' },
    ask: ({ id }) => tenantAgreeCollectionCar({ orderId: id }), to: at.completed, says: '取车成功',
  },
  退掉此单: {
    question: { title: '退掉此单', text: '退单后订单不能恢复，购车款将退还给买家', confirmText: '确定退单', cancelText: '再想想' },
    ask: ({ id }) => ownerRefuseGetCar({ orderId: id }), to: at.refused, says: '退单成功',
  },
  同意取车: { ask: ({ id }) => ownerAgreeGetCar({ orderId: id }), to: at.agreed, says: '同意成功' },
}
