import { createEventHook, useTimeoutFn } from '@vueuse/core'
import { customRef, triggerRef } from 'vue'
import { selectMyifform } from '../../api/activity'
import type { Endpoint, Id, Reply } from '../../api/endpoint'
import { queryProductOrderDetails } from '../../api/mall'
import { getOrderInfo } from '../../api/order'
import { selectOrderDetails } from '../../api/usedCar'
import { usePage } from '../../platform/pages'
import { ownId, store, stored } from '../../platform/storage'
import { baseUrl, envelope, send } from '../../request/http'
import { onItsWay, orderStatus as at, unpaid } from './orderStatus'

/**
 * The operator's back end hears of a payment from WeChat or Alipay, some seconds after the app, and asks for the money until
 * then. So the phone remembers what was paid on it and asks the back end every three seconds. Once that has heard, the pages
 * read themselves again, and the payment is forgotten; until then nobody can make it again, nor cancel what it is for.
 */

/** "period" is a relet or another period, by its order. */
export type Kind = 'rental' | 'period' | 'purchase' | 'product' | 'signUp' | 'invoice'

export interface Paid {
  kind: Kind
  id: Id
}

/** What the phone keeps of it, whoever signs in meanwhile. */
export interface PaidHere extends Paid {
  userId: Id
  /** From then on the back end is believed. */
  until: number
}

/** Pages follow it. */
const kept = customRef<PaidHere[]>((track, trigger) => ({
  get() {
    track()
    return (stored('paidHere') ?? []).filter(({ until }) => Date.now() < until)
  },
  set(paid) {
    store('paidHere', paid)
    trigger()
  },
}))

const own = () => kept.value.filter(({ userId }) => userId === ownId())

/** What the user has paid of a kind, and the back end hasn't heard of. */
export const paidOf = (kind: Kind) => own().filter(paid => paid.kind === kind).map(({ id }) => id)

/** For a form: the phone may have loaded the app anew while its user was paying. What is paid is shown, not ordered once more. */
export const paidBefore = (kind: Kind) => usePage().isReopened ? paidOf(kind).at(-1) : undefined

/** For 0 minutes: forgets it. */
export function rememberPaid(paid: Paid, minutes: number) {
  const others = kept.value.filter(({ userId, kind, id }) => userId !== ownId() || kind !== paid.kind || id !== paid.id)
  kept.value = [...others, { ...paid, userId: ownId(), until: Date.now() + minutes * 60_000 }]
  askLater()
}

/** The user hasn't asked, and isn't told that it fails. */
async function ask<Params extends object, Result>({ method, path }: Endpoint<Params, Reply<Result>>, params: Params) {
  const reply = await send(method, baseUrl + path, params).catch(() => undefined)
  return envelope(reply?.data)?.result as Result | null | undefined
}

const rentalStatus = async (orderId: Id) => (await ask(getOrderInfo, { orderId }))?.order?.lbStatus

/** By kind: the record's status, and what that may be until the back end has heard. */
const records: Record<Kind, [ask: (id: Id) => Promise<number | null | undefined>, unheard: number[]]> = {
  rental: [rentalStatus, [...unpaid, at.makeUpDue]],
  period: [rentalStatus, [at.accepted, at.periodAgreed, at.periodRefused, at.running, at.reletAgreed, at.reletRefused]],
  purchase: [async orderId => (await ask(selectOrderDetails, { orderId }))?.lb_status, [1]],
  product: [async productOrderId => (await ask(queryProductOrderDetails, { productOrderId }))?.lbStatus, [1]],
  signUp: [activityid => ask(selectMyifform, { userid: ownId(), activityid }), [2]],
  invoice: [async () => undefined, []], // nobody tells
}

/** Where a record stands, of which the back end says `status`. */
export const statusHere = (kind: Kind, id: Id, status: number) =>
  records[kind][1].includes(status) && paidOf(kind).includes(id) ? onItsWay : status

const heard = createEventHook<[]>()
/** What a page reads again once the back end has heard of a payment. */
export const onHeard = heard.on
// Another tab has paid, or has heard it.
addEventListener('storage', ({ key }) => { if (key === 'paidHere') void heard.trigger().then(() => triggerRef(kept)) })

const { start: askLater } = useTimeoutFn(askForAll, 3000, { immediate: kept.value.length > 0 })

async function askForAll() {
  // The user is still in the other app: the phone may end this one, whose form must then know what was paid, however late.
  if (document.hidden) return askLater()
  // Written anew, so that pages see what is over. The phone's clock may have been put back.
  const latest = Date.now() + 5 * 60_000
  kept.value = kept.value.map(paid => ({ ...paid, until: Math.min(paid.until, latest) }))
  for (const paid of own()) {
    const [statusOf, unheard] = records[paid.kind]
    const status = await statusOf(paid.id)
    if (status == null || unheard.includes(status)) continue
    // Only then it is forgotten: a page that can't be read yet would ask for the money.
    if (!(await heard.trigger()).includes(false)) rememberPaid(paid, 0)
  }
  if (kept.value.length) askLater()
}
