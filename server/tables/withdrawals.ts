import { index, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { code, createTime, id, yuan } from './columns'
import { ledger } from './ledger'

/** What users have asked to be paid out, a row each. Those that the staff refuse are gone. */
export const withdrawals = sqliteTable('lb_withdrawal', {
  id: id(),
  userId: text('user_id').notNull(),
  /** Out of which purse, and to which account */
  earning: text('earning', { enum: ledger.earning.enumValues }).notNull(),
  channel: text('channel', { enum: ledger.paidBy.enumValues }).notNull(),
  amount: yuan('amount').notNull(),
  /** 1 applied for, 2 paid out */
  auditstate: code('auditstate'),
  createTime: createTime(),
  updateTime: text('update_time'),
}, table => [index('withdrawal_user').on(table.userId, table.earning, table.createTime), index('withdrawal_waiting').on(table.auditstate, table.createTime)])
