import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { createTime, id, yuan } from './columns'

/** An invoice of a rental order, asked for by its tenant. */
export const invoices = sqliteTable('lb_invoice', {
  id: id(),
  userid: text('userid').notNull(),
  orderid: text('orderid').notNull(),
  amount: yuan('amount').notNull(),
  /** 1 personal, 2 company */
  invoicetype: integer('invoicetype').notNull(),
  unitname: text('unitname').notNull(),
  creditcode: text('creditcode').notNull(),
  ticketphone: text('ticketphone').notNull(),
  ticketemail: text('ticketemail').notNull(),
  /** The fee, once it has been paid: only then there is an invoice */
  paid: integer('paid', { mode: 'boolean' }).notNull().$default(() => false),
  payamount: yuan('payamount').notNull(),
  createTime: createTime(),
}, table => [index('invoice_order').on(table.orderid, table.paid)])
