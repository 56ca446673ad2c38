import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { createTime, yuan } from './columns'

/** Every movement of money, written by `server/ledger.ts` alone and never changed. */
export const ledger = sqliteTable('lb_ledger', {
  /** Counts up by itself */
  id: integer('id').primaryKey(),
  /** Whose wallet: a user's id, or the platform's */
  wallet: text('wallet').notNull(),
  /** Into the wallet, or out of it where it is negative */
  amount: yuan('amount').notNull(),
  held: integer('held', { mode: 'boolean' }).notNull(),
  /** What for: "rent", "deposit" … */
  purpose: text('purpose').notNull(),
  /** Of which record */
  kind: text('kind').notNull(),
  recordId: text('record_id').notNull(),
  /** How that record was paid */
  paidBy: text('paid_by', { enum: ['wxpay', 'alipay'] }).notNull(),
  /** Earned as a motorcycle's owner, as a partner at 5, 10 or 40 %, as an organiser; empty where nobody has earned it */
  earning: text('earning', { enum: ['owner', 'partner5', 'partner10', 'partner40', 'organiser'] }),
  /** Where money entered or left the market; empty when it went from one wallet to another */
  channel: text('channel', { enum: ['wxpay', 'alipay'] }),
  createTime: createTime(),
}, table => [
  index('ledger_wallet').on(table.wallet, table.held, table.purpose, table.earning, table.paidBy, table.amount),
  index('ledger_record').on(table.kind, table.recordId),
])
