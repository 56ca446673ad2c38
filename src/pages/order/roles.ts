import type { Component } from 'vue'
import { ownId } from '../../platform/storage'
import type { Page, Reply } from '../../api/endpoint'
import { selectPeopleOrderInfo, selectTenantOrderInfo, type RentalOrder } from '../../api/order'
import { ownerOrderBuyCarList, rentOrderBuyCarList, type PurchaseOrderRow } from '../../api/usedCar'
import type { Kind } from '../../shared/orders/paidHere'
import PurchaseCard from './parts/PurchaseCard.vue'
import RentalCard from './parts/RentalCard.vue'

export type AnyOrder = RentalOrder | PurchaseOrderRow

interface Role {
  caption: string
  kind: Kind
  /** Each with the code by which its list is asked for. That is no order status. */
  tabs: Record<string, number>
  list: (code: number, paging: { pageNum: number; pageSize: number }) => Promise<Reply<Page<AnyOrder>>>
  card: Component
  isOwner?: true
}

/** Whoever has orders here has them in one of four roles. */
export const roles: Role[] = [
  {
    caption: '租车',
    kind: 'rental',
    tabs: { 全部: 0, 待支付: 1, 待同意: 8, 待取车: 2, 进行中: 3, 已取消: 4, 已拒绝: 5, 待退违押: 6 },
    list: (lb_status, paging) => selectTenantOrderInfo({ lb_tenant_id: ownId(), lb_status, ...paging }),
    card: RentalCard,
  },
  {
    caption: '出租',
    kind: 'rental',
    tabs: { 全部: 0, 待同意: 8, 待取车: 1, 进行中: 2, 待改价: 3, 已取消: 4, 换车申请: 5 },
    list: (lb_status, paging) => selectPeopleOrderInfo({ lb_upload_people_id: ownId(), lb_status, ...paging }),
    card: RentalCard,
    isOwner: true,
  },
  {
    caption: '购车',
    kind: 'purchase',
    tabs: { 全部: 0, 待支付: 1, 待取车: 2, 已完成: 3 },
    list: (lbRenterType, paging) => rentOrderBuyCarList({ userId: ownId(), lbRenterType, ...paging }),
    card: PurchaseCard,
  },
  {
    caption: '出售',
    kind: 'purchase',
    tabs: { 全部: 0, 待取车: 1, 已完成: 2 },
    list: (lbRenterType, paging) => ownerOrderBuyCarList({ userId: ownId(), lbRenterType, ...paging }),
    card: PurchaseCard,
    isOwner: true,
  },
]
