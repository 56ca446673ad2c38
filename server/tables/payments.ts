import { primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { createTime, yuan } from './columns'

/** What WeChat Pay and Alipay have been paid. */
export const payments = sqliteTable('payment', {
  /** What was paid for: an order, an activity … */
  kind: text('kind').notNull(),
  orderNo: text('order_no').notNull(),
  amount: yuan('amount').notNull(),
  createTime: createTime(),
}, table => [primaryKey({ columns: [table.kind, table.orderNo] })])
