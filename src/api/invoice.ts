import { post, type Id, type Page } from './endpoint'
import type { RentalOrder } from './order'

/** Orders that can be invoiced; pages count from 0. */
export const invoiceOrderList = post<
  { userId: Id; pageNum: number; pageSize: number },
  Page<RentalOrder & { renttime: string; create_time: string }>
>('/lbOrder/invoiceOrderList')
