import { and, eq, inArray, ne, sql, sum, type SQL } from 'drizzle-orm'
import { fenOf } from '../src/shared/money'
import { db } from './database'
import { ledger } from './tables'
import { stamp } from './time'

/**
 * Where money is. Each movement is a row, written in the transaction of the step that causes it; whatever a page shows as
 * a deposit, as earnings or as a balance is a sum over the rows. Held money is somebody's, but they can't have it yet.
 */

export const platform = 'platform'

type Row = Omit<typeof ledger.$inferInsert, 'id' | 'createTime'>

/** In which way somebody has earned money. What one way has brought never pays for another. */
export type Earning = NonNullable<Row['earning']>

export type Channel = Row['paidBy']

interface Purse {
  /** A user's id, or the platform */
  wallet: string
  held?: boolean
  earning?: Earning
}

/** "payment" is what comes from the payer's account or goes back there; "request" has been paid for what the other party may refuse. */
export type Purpose = 'payment' | 'request' | 'rent' | 'gear' | 'premium' | 'deposit' | 'violationDeposit' | 'serviceCharge' | 'fee'
  | 'penalty' | 'overuse' | 'price' | 'withdrawal'

/** The record that money belongs to: an "order", a "purchase" … with its id, and how it was paid. */
export interface RecordOfMoney {
  kind: string
  recordId: string
  paidBy: Channel
}

interface Reason extends RecordOfMoney {
  purpose: Purpose
}

// Prepared: a ride that is called off moves the money of hundreds.
const slot = sql.placeholder
const insertion = db.insert(ledger).values({
  wallet: slot('wallet'), amount: slot('amount'), held: slot('held'), purpose: slot('purpose'), kind: slot('kind'), recordId: slot('recordId'),
  paidBy: slot('paidBy'), earning: slot('earning'), channel: slot('channel'), createTime: slot('createTime'),
}).prepare()
const insert = (row: Row) => void insertion.run({ channel: null, earning: null, ...row, createTime: stamp() })

function write(amount: number, sign: 1 | -1, { wallet, held = false, earning }: Purse, reason: Reason, channel?: Channel) {
  if (!(amount >= 0)) throw new Error(`${amount} yuan can't be moved`)
  if (fenOf(amount)) insert({ ...reason, wallet, held, earning: earning ?? null, channel: channel ?? null, amount: sign * amount })
}

/** Money comes into the market. */
export const payIn = (to: Purse, amount: number, reason: Reason) => write(amount, 1, to, reason, reason.paidBy)

/** Money leaves the market: a refund, a withdrawal. Where it goes is mostly where it came from. */
export const payOut = (from: Purse, amount: number, reason: Reason, channel = reason.paidBy) => write(amount, -1, from, reason, channel)

/** Money changes hands, or becomes free for the same one, or belongs to another record from now on. */
export function transfer(from: Purse, to: Purse, amount: number, reason: Reason, then = reason) {
  write(amount, -1, from, reason)
  write(amount, 1, to, then)
}

/** What somebody has of a record's money. */
export interface Share extends Purse {
  purpose: Purpose
  amount: number
}

const places = { wallet: ledger.wallet, held: ledger.held, earning: ledger.earning, purpose: ledger.purpose }
const placed = db.select({ ...places, fen: sql<number>`sum(${ledger.amount})` })
  .from(ledger).where(and(eq(ledger.kind, slot('kind')), eq(ledger.recordId, slot('recordId'))))
  .groupBy(...Object.values(places)).prepare()
const keyOf = ({ wallet, held, earning, purpose }: Pick<Row, keyof typeof places>) => [wallet, held, earning, purpose].join()

/**
 * Brings a record's money to where it belongs after a step: everybody has just the `shares`, what is left goes back to the
 * payer, who may have paid something with this step. Gives what went back. More than there is can't be shared out.
 */
export function settle(record: RecordOfMoney, payer: string, shares: Share[], paid = 0, refundBy = record.paidBy) {
  const purse = { wallet: payer }
  const reason = { ...record, purpose: 'payment' } as const
  payIn(purse, paid, reason)

  const changes = new Map(placed.all({ ...record }).map(({ fen, ...row }) => [keyOf(row), { ...row, fen: -fen }]))
  const add = ({ wallet, held = false, earning, purpose, amount }: Share) => {
    const share = { wallet, held, earning: earning ?? null, purpose }
    changes.set(keyOf(share), { ...share, fen: (changes.get(keyOf(share))?.fen ?? 0) + fenOf(amount) })
  }
  shares.forEach(add)
  const left = -[...changes.values()].reduce((fen, change) => fen + change.fen, 0) / 100
  if (left < 0) throw new Error(`${record.kind} ${record.recordId} lacks ${-left} yuan`)
  add({ ...purse, purpose: 'payment', amount: left })

  for (const { fen, ...share } of changes.values()) if (fen) insert({ ...record, ...share, amount: fen / 100 })
  payOut(purse, left, reason, refundBy)
  return left
}

const sumOf = (...those: (SQL | undefined)[]) =>
  db.select({ yuan: sum(ledger.amount).mapWith(ledger.amount) }).from(ledger).where(and(...those)).get()?.yuan ?? 0

/** What is in a purse: of all earnings, ways to pay and purposes unless some are named. */
export const balance = ({ wallet, held = false, earning, paidBy }: Purse & { paidBy?: Channel }, ...purposes: Purpose[]) => sumOf(
  eq(ledger.wallet, wallet), eq(ledger.held, held), purposes.length ? inArray(ledger.purpose, purposes) : undefined,
  earning && eq(ledger.earning, earning), paidBy && eq(ledger.paidBy, paidBy),
)

/** All that somebody has earned in one way: still held, free, or withdrawn since. */
export const earningsOf = (wallet: string, earning: Earning) =>
  sumOf(eq(ledger.wallet, wallet), eq(ledger.earning, earning), ne(ledger.purpose, 'withdrawal'))
