import { and, eq, inArray, sql, sum, type SQL } from 'drizzle-orm'
import { fenOf } from '../src/shared/money'
import { db } from './database'
import { ledger } from './tables'
import { stamp } from './time'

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

/** "payment" is what comes from the payer's account or goes back there; "request" has been paid for what the other party may refuse. */
export type Purpose = 'payment' | 'request' | 'rent' | 'gear' | 'premium' | 'deposit' | 'violationDeposit' | 'serviceCharge' | 'fee'
  | 'penalty' | 'overuse' | 'price' | 'withdrawal'

/** The record that money belongs to: an "order", a "purchase" … and its id. */
interface RecordOfMoney {
  kind: string
  recordId: string
}

interface Reason extends RecordOfMoney {
  purpose: Purpose
}

export type Channel = 'wxpay' | 'alipay'

type Row = Omit<typeof ledger.$inferInsert, 'id' | 'createTime'>

const slot = sql.placeholder
const insertion = db.insert(ledger).values({
  wallet: slot('wallet'), amount: slot('amount'), held: slot('held'), purpose: slot('purpose'), kind: slot('kind'), recordId: slot('recordId'),
  channel: slot('channel'), createTime: slot('createTime'),
}).prepare()
const insert = (row: Row) => insertion.run({ channel: null, ...row, createTime: stamp() })

function write(amount: number, { purpose, kind, recordId }: Reason, row: Omit<Row, keyof Reason>) {
  if (!(amount >= 0)) throw new Error(`${amount} yuan can't be moved`)
  if (fenOf(amount)) insert({ ...row, purpose, kind, recordId })
}

/** Money comes into the market. */
export function payIn(channel: Channel, to: Purse, amount: number, reason: Reason) {
  write(amount, reason, { wallet: to.wallet, held: Boolean(to.held), amount, channel })
}

/** Money leaves the market: a refund, a withdrawal. */
export function payOut(channel: Channel, from: Purse, amount: number, reason: Reason) {
  write(amount, reason, { wallet: from.wallet, held: Boolean(from.held), amount: -amount, channel })
}

/** Money changes hands, or becomes free for the same one, or belongs to another record from now on. */
export function transfer(from: Purse, to: Purse, amount: number, reason: Reason, then = reason) {
  write(amount, reason, { wallet: from.wallet, held: Boolean(from.held), amount: -amount })
  write(amount, then, { wallet: to.wallet, held: Boolean(to.held), amount })
}

/** What somebody has of a record's money. */
export interface Share extends Purse {
  purpose: Purpose
  amount: number
}

const purses = db.select({ wallet: ledger.wallet, held: ledger.held, purpose: ledger.purpose, fen: sql<number>`sum(${ledger.amount})` })
  .from(ledger).where(and(eq(ledger.kind, slot('kind')), eq(ledger.recordId, slot('recordId'))))
  .groupBy(ledger.wallet, ledger.held, ledger.purpose).prepare()

/**
 * Brings a record's money to where it belongs after a step: everybody has just the `shares`, what is left goes back to the
 * payer, who may have paid something with this step. Gives what went back. More than there is can't be shared out.
 */
export function settle(record: RecordOfMoney, payer: { wallet: string; channel: Channel }, shares: Share[], paid = 0) {
  const purse = { wallet: payer.wallet }
  const reason = { ...record, purpose: 'payment' } as const
  payIn(payer.channel, purse, paid, reason)

  const keyOf = ({ wallet, held, purpose }: Purse & { purpose: string }) => `${wallet} ${purpose} ${held ? 'held' : ''}`
  const changes = new Map(purses.all({ ...record }).map(row => [keyOf(row), { ...row, fen: -row.fen }]))
  const add = ({ amount, ...share }: Share) => {
    const change = changes.get(keyOf(share)) ?? { ...share, held: Boolean(share.held), fen: 0 }
    changes.set(keyOf(share), { ...change, fen: change.fen + fenOf(amount) })
  }
  shares.forEach(add)
  const left = -[...changes.values()].reduce((fen, change) => fen + change.fen, 0) / 100
  if (left < 0) throw new Error(`${record.kind} ${record.recordId} lacks ${-left} yuan`)
  add({ ...purse, purpose: 'payment', amount: left })

  for (const { fen, ...row } of changes.values()) if (fen) insert({ ...record, ...row, amount: fen / 100 })
  payOut(payer.channel, purse, left, reason)
  return left
}

const sumOf = (...those: (SQL | undefined)[]) =>
  db.select({ yuan: sum(ledger.amount).mapWith(ledger.amount) }).from(ledger).where(and(...those)).get()?.yuan ?? 0

/** What is in a purse, of all purposes unless some are named. */
export const balance = ({ wallet, held = false }: Purse, ...purposes: Purpose[]) =>
  sumOf(eq(ledger.wallet, wallet), eq(ledger.held, held), purposes.length ? inArray(ledger.purpose, purposes) : undefined)

/** What owners are paid for. */
export const earned: Purpose[] = ['rent', 'gear', 'premium', 'overuse', 'penalty', 'price']

/** All that an owner has earned with motorcycles: still held, free, or withdrawn since. */
export const earningsOf = (wallet: string) => sumOf(eq(ledger.wallet, wallet), inArray(ledger.purpose, earned))
