import { and, eq, inArray, sum } from 'drizzle-orm'
import { db } from './database'
import { ledger } from './tables'

/**
 * Where money is. Each movement is a row, written in the transaction of the step that causes it; whatever a page shows as
 * a deposit, as earnings or as a balance is a sum over the rows. Held money is somebody's, but they can't have it yet.
 */

export const platform = 'platform'

interface Purse {
  /** A user's id, or the platform */
  wallet: string
  held?: boolean
}

export type Purpose = 'rent' | 'gear' | 'premium' | 'deposit' | 'violationDeposit' | 'serviceCharge' | 'fee' | 'penalty' | 'overuse' | 'price' | 'withdrawal'

interface Reason {
  purpose: Purpose
  /** The record that the money belongs to: an "order", a "purchase" … and its id */
  kind: string
  recordId: string
}

export type Channel = 'wxpay' | 'alipay'

type Row = typeof ledger.$inferInsert

function write(amount: number, { purpose, kind, recordId }: Reason, ...rows: Pick<Row, 'wallet' | 'held' | 'amount' | 'channel'>[]) {
  if (!(amount >= 0)) throw new Error(`${amount} yuan can't be moved`)
  if (Math.round(amount * 100)) db.insert(ledger).values(rows.map(row => ({ ...row, purpose, kind, recordId }))).run()
}

/** Money comes into the market. */
export function payIn(channel: Channel, to: Purse, amount: number, reason: Reason) {
  write(amount, reason, { wallet: to.wallet, held: Boolean(to.held), amount, channel })
}

/** Money leaves the market: a refund, a withdrawal. */
export function payOut(channel: Channel, from: Purse, amount: number, reason: Reason) {
  write(amount, reason, { wallet: from.wallet, held: Boolean(from.held), amount: -amount, channel })
}

/** Money changes hands, or becomes free for the same one. */
export function transfer(from: Purse, to: Purse, amount: number, reason: Reason) {
  write(amount, reason,
    { wallet: from.wallet, held: Boolean(from.held), amount: -amount },
    { wallet: to.wallet, held: Boolean(to.held), amount })
}

/** What is in a purse, of all purposes unless some are named. */
export function balance({ wallet, held = false }: Purse, ...purposes: Purpose[]) {
  const isMeant = purposes.length ? inArray(ledger.purpose, purposes) : undefined
  return db.select({ yuan: sum(ledger.amount).mapWith(ledger.amount) }).from(ledger)
    .where(and(eq(ledger.wallet, wallet), eq(ledger.held, held), isMeant)).get()?.yuan ?? 0
}
