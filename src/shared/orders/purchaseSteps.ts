import {
  ownerAgreeGetCar, ownerRefuseGetCar, rentCancelOrder, rentDeleteOrder, tenantAgreeCollectionCar, type PurchaseOrder,
} from '../../api/usedCar'
import { ownId } from '../../platform/storage'
import { purchaseStatus as at } from './purchaseStatus'

/** The steps of a purchase by their buttons: the request, the next status and what the user then reads. */
export const purchaseSteps = {
  删除订单: { ask: ({ id }: PurchaseOrder) => rentDeleteOrder({ orderId: id, userId: ownId() }), says: '删除成功' },
  取消订单: { ask: ({ id }: PurchaseOrder) => rentCancelOrder({ orderId: id }), to: at.cancelled, says: '取消成功' },
  确认取车: { ask: ({ id }: PurchaseOrder) => tenantAgreeCollectionCar({ orderId: id }), to: at.completed, says: '取车成功' },
  退掉此单: { ask: ({ id }: PurchaseOrder) => ownerRefuseGetCar({ orderId: id }), to: at.refused, says: '退单成功' },
  同意取车: { ask: ({ id }: PurchaseOrder) => ownerAgreeGetCar({ orderId: id }), to: at.agreed, says: '同意成功' },
}
