import { useIntervalFn } from '@vueuse/core'
import { customRef, type Ref } from 'vue'
import type { Id } from '../../api/endpoint'
import { isInFront, usePage } from '../../platform/pages'
import { ownId, store, stored } from '../../platform/storage'
import { toldOnce } from '../../request/toldOnce'
import { arrived } from '../reply'
import { onItsWay, unpaid } from './orderStatus'

/**
 * What was paid on this phone. The operator's back end hears of it from WeChat or Alipay, some seconds later, and asks for the
 * money until then: whoever believed it would pay twice, or delete what is paid.
 */

export type Kind = 'rental' | 'purchase' | 'product' | 'signUp' | 'invoice'

export interface Paid {
  kind: Kind
  id: Id
  /** Where the record may stand until the back end has heard, unless that is "unpaid". */
  from?: number[]
  /** What is ordered with it, by its id: nobody orders it a second time meanwhile. */
  item?: Id
}

/** What the phone keeps of it, whoever signs in meanwhile. */
export interface PaidHere extends Paid {
  userId: Id
  from: number[]
  /** When, and for how long the back end is not believed. */
  since: number
  minutes: number
}

/** Pages in sight follow it. */
const kept = customRef<PaidHere[]>((track, trigger) => ({
  get() {
    track()
    return (stored('paidHere') ?? []).filter(({ since, minutes }) => Date.now() < since + minutes * 60_000)
  },
  set(paid) {
    store('paidHere', paid)
    trigger()
  },
}))

/** What the user has paid of a kind, as far as the back end may not have heard of it. */
export const paidOf = (kind: Kind) => kept.value.filter(paid => paid.userId === ownId() && paid.kind === kind)

const find = (kind: Kind, id: Id) => paidOf(kind).find(paid => paid.id === id)

function keep(paid: PaidHere) {
  kept.value = [...kept.value.filter(({ userId, kind, id }) => userId !== paid.userId || kind !== paid.kind || id !== paid.id), paid]
}

const unpaidAt: Record<Kind, number[]> = { rental: unpaid, purchase: [1], product: [1], signUp: [2], invoice: [1] }

export const rememberPaid = (paid: Paid, minutes: number) =>
  keep({ from: unpaidAt[paid.kind], ...paid, userId: ownId(), since: Date.now(), minutes })

/** For a status that has just been read, if it could be: was the record paid here, and the back end hasn't heard of it? */
export function isUnheard(kind: Kind, id: Id, status: number | undefined) {
  const paid = find(kind, id)
  if (!paid || status === undefined) return paid !== undefined
  const isSame = paid.from.includes(status)
  keep({
    ...paid,
    // Only an unpaid order moves on meanwhile, by talks about its price. Any other has been heard of as soon as it stands
    // elsewhere, even where it once was: an answered relet looks like the one before.
    from: unpaid.includes(status) ? paid.from : [status],
    since: Math.min(paid.since, Date.now()), // the phone's clock may have been put back
    minutes: isSame ? paid.minutes : 0,
  })
  return isSame
}

/** The same where the page doesn't read the status: only for what was paid here the back end is asked for it. */
export const isOnItsWay = async (kind: Kind, id: Id, ask: () => Promise<number | undefined>) =>
  find(kind, id) !== undefined && isUnheard(kind, id, await arrived(ask()))

/**
 * From now on the status of a record that has just been read is `onItsWay` while it has been paid here and the back end hasn't
 * heard of it: at once, whatever the page shows and whether or not it can read again.
 */
export function followPayment<Key extends string>(record: Record<Key, number> | undefined, key: Key, kind: Kind, id: Id) {
  if (!record) return // a reply that lacks it
  const status = record[key]
  let isPaid = isUnheard(kind, id, status)
  // Once paid it stays so until it is read again.
  const get = () => (isPaid ||= Boolean(find(kind, id)?.from.includes(status))) ? onItsWay : status
  Object.defineProperty(record, key, { get, enumerable: true })
}

/** Reads what the page shows again and again, until the back end has heard of all that was paid. */
export function readUntilHeard(waits: () => boolean, read: () => Promise<unknown>) {
  const page = usePage()
  const readAgain = toldOnce(read)
  let isReading = false // a new try would drop the answer that is on its way
  useIntervalFn(async () => {
    if (isReading || !waits() || !isInFront(page) || !navigator.onLine) return
    isReading = true
    await readAgain().finally(() => { isReading = false })
  }, 3000)
}

interface Rows<Key extends string> {
  rows: Readonly<Ref<Record<Key, number>[]>>
  state: Readonly<Ref<string>>
  refresh: () => Promise<unknown>
}

/** The same for a list, whose rows have their status under `key`. A further page that is on its way would be given up. */
export const readRowsUntilHeard = <Key extends string>({ rows, state, refresh }: Rows<Key>, key: Key) =>
  readUntilHeard(() => state.value !== 'loading' && rows.value.some(row => row[key] === onItsWay), refresh)
