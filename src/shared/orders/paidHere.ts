import { useIntervalFn } from '@vueuse/core'
import type { Id } from '../../api/endpoint'
import { isInFront, usePage } from '../../platform/pages'
import { useStore } from '../../store'
import { onItsWay } from './orderStatus'

/**
 * What was paid on this phone. The operator's back end hears of it from WeChat or Alipay, some seconds later, and asks for the
 * money until then: whoever believed it would pay twice.
 */

export type Kind = 'rental' | 'purchase' | 'product' | 'signUp'

export interface Paid {
  kind: Kind
  id: Id
  /** Where the record stands until the back end has heard. */
  from: number[]
}

const keyOf = (kind: Kind, id: Id) => `${kind} ${id}`

/** Believed for five minutes. */
export function rememberPaid({ kind, id, from }: Paid) {
  useStore().paidHere[keyOf(kind, id)] = { from, until: Date.now() + 5 * 60_000 }
}

export const forgetPaid = (kind: Kind, id: Id) => { delete useStore().paidHere[keyOf(kind, id)] }

function isUnheard(kind: Kind, id: Id, status: number) {
  const paid = useStore().paidHere[keyOf(kind, id)]
  return paid !== undefined && Date.now() < paid.until && paid.from.includes(status)
}

/** Where a record stands that has just been read. */
export function statusHere(kind: Kind, id: Id, status: number) {
  if (isUnheard(kind, id, status)) return onItsWay
  forgetPaid(kind, id)
  return status
}

/** Reads again what a page shows until the back end has heard of its payments. */
export function readUntilHeard(shown: () => [Kind, Id, number][], read: () => unknown) {
  const page = usePage()
  const waits = () => shown().some(([kind, id, status]) => status === onItsWay || isUnheard(kind, id, status))
  useIntervalFn(() => { if (isInFront(page) && waits()) void read() }, 3000)
}
