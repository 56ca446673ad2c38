import { post, type Id, type Page } from './endpoint'

/** A finished order that has no invoice yet. */
export interface InvoiceableOrder {
  id: Id
  lb_order_no: string
  lb_vehicle_name: string
  /** The period, as a text. */
  renttime: string
  create_time: string
  lb_vehicle_sum_rent: number
  /** What the rental has cost, without the deposits. */
  lb_practical_money: number
}

/** Pages count from 0 and end by `pages`. */
export const invoiceOrderList = post<{ userId: Id; pageNum: number; pageSize: number }, Page<InvoiceableOrder>>('/lbOrder/invoiceOrderList')
