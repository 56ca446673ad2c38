import { eq } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { Endpoint, Reply } from '../src/api/endpoint'
import type { Payment } from '../src/api/order'
import { wholeFen } from '../src/shared/money'
import { db, together } from './database'
import { tell, type News } from './events'
import { onPaid, paymentFor } from './provider'
import { refuse } from './refusal'
import { byId } from './rows'
import type { Asker } from './session'

/** What a request brings, or a payment with its `payType`. */
export type Given = Partial<Record<string, string>>

export type Request = Endpoint<never, Reply<unknown>>

/**
 * A record that two sides move, like an order or a purchase, has its steps in one table. Each row tells from which statuses
 * who may move it by which request, and to where. Nothing else changes its status.
 */
export interface Move<Row, Side extends string> {
  from: readonly number[]
  /** "market" is what happens by itself. */
  who: Side | 'market'
  by: Request | string
  /** None = the record stays, or goes where `also` sends it. */
  to?: number
  /** What must be paid first: the request then only starts the payment. */
  owed?: (record: Row) => number
  /**
   * What else happens: changes the record, refuses what is wrong. Before a payment it also runs as a mere check, with nothing
   * `paid` yet: there it may write nothing else.
   */
  also?: (record: Row, given: Given, paid?: number) => Partial<Row> | void
  /** What the other side reads, or both where the market moves. */
  news?: string | ((record: Row) => string)
}

interface Moved<Row extends { id: string }, Side extends string, Step extends Move<Row, Side>> {
  /** What users call such a record */
  name: string
  table: SQLiteTable & { id: SQLiteColumn; $inferSelect: Row }
  /** The column that the moves go by */
  status: keyof Row & string
  moves: readonly Step[]
  /** The user on each side */
  sides: Record<Side, (record: Row) => string>
  /** Brings the money to where the new status wants it, with what has just been paid. What it changes of the record is stored, too. */
  settle: (record: Row, paid: number, before: Row) => void
  /** Who has none writes no messages. */
  news?: (text: string, record: Row, move: Step) => News
  /** What is paid for, as the payment sheet says it */
  goods?: (record: Row) => string
}

/** Makes the steps of a kind of record from its table of moves. */
export function stepsOf<Row extends { id: string }, Side extends string, Step extends Move<Row, Side>>(
  { name, table, status, moves, sides, settle, news, goods }: Moved<Row, Side, Step>,
) {
  const recordBy = (id?: string): Row => byId(table, id) ?? refuse(`该${name}不存在`)
  if (!news && moves.some(move => move.news)) throw new Error(`Nothing says how the news about “${name}” is told`)
  const users = Object.entries(sides) as [Side, (record: Row) => string][]

  /** Which side asks; refuses everybody else. */
  function sideOf(record: Row, asker: Asker) {
    const { id } = asker.party(...users.map(([, idOf]) => idOf(record)))
    return users.find(([, idOf]) => idOf(record) === id)![0]
  }

  /** The row that allows a step. Whoever acts on a record that has moved on gets 506, on which the app loads it again. */
  function moveFor(record: Row, who: Step['who'], by: Step['by']) {
    const own = moves.filter(move => move.by === by && move.who === who)
    if (!own.length) refuse('无权查看或操作')
    return own.find(({ from }) => from.includes(Number(record[status]))) ?? refuse(`${name}状态已变更，请查看最新状态`, 506)
  }

  /** Takes a record one step on, with its money and all that the table of moves says; or refuses, and nothing happens. */
  const step = (id: string, who: Step['who'], by: Step['by'], given: Given = {}, paid = 0): Row => together(() => {
    const record = recordBy(id)
    const move = moveFor(record, who, by)
    const next: Row = { ...record, [status]: move.to ?? record[status], ...move.also?.(record, given, paid) }
    if (paid !== wholeFen(move.owed?.(next) ?? 0)) refuse(`${name}金额已变更，请重新支付`)
    settle(next, paid, record)
    const changes = Object.entries(next).filter(([field, value]) => value !== undefined && value !== record[field as keyof Row])
    if (changes.length) db.update(table).set(Object.fromEntries(changes)).where(eq(table.id, id)).run()

    const text = typeof move.news === 'function' ? move.news(next) : move.news
    if (text && news) for (const [side, idOf] of users) if (side !== who) tell(idOf(next), news(text, next, move))
    return next
  })

  /** Starts a step that costs something, after the same checks that its payment will meet. What costs nothing is done at once. */
  function pay(record: Row, by: Request, payType: number, no?: string): Payment {
    const { who } = moves.find(move => move.by === by)!
    const { owed, also } = moveFor(record, who, by)
    const given = { no, payType: String(payType) }
    const amount = wholeFen(owed?.({ ...record, ...also?.(record, given) }) ?? 0)
    if (!amount) {
      step(record.id, who, by, given)
      return {}
    }
    const orderNo = [record.id, no].filter(Boolean).join('-')
    return paymentFor(payType, { kind: by.path, orderNo, amount, subject: goods?.(record) ?? name })
  }

  for (const { who, by, owed } of moves) {
    if (owed && typeof by !== 'string') onPaid(by.path, (orderNo, amount, payType) => {
      const [id = '', no] = orderNo.split('-')
      step(id, who, by, { no, payType: String(payType) }, amount)
    })
  }

  return { recordBy, sideOf, moveFor, step, pay }
}
