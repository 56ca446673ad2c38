import type { Id, Reply } from '../../api/endpoint'
import { confirm, tellUser, toast } from '../../platform/dialogs'
import { accepted, arrived } from '../../shared/reply'

/** What a button of a card knows of the list around it. */
export interface OrderList {
  /** Shows a card in its next status, at once and in its place. */
  move: (id: Id, status: number) => void
  refresh: () => Promise<void>
}

export type Action<Order> = (order: Order, list: OrderList) => unknown

/**
 * The reply to a step that has been accepted. A refusal is read by the user, who then sees how the order stands; one that
 * has moved on meanwhile (506) says so in a dialog.
 */
export async function agreed<Result>(request: Promise<Reply<Result>>, list: OrderList) {
  const reply = await arrived(request)
  if (!reply || reply.code === 200) return reply
  const isRead = reply.code !== 506 || await tellUser('温馨提示', reply.message)
  if (reply.code !== 506) await accepted(request)
  if (isRead) await list.refresh()
  return undefined
}

interface Step<Order> {
  /** For what can't be taken back. */
  question?: Parameters<typeof confirm>[0]
  ask: (order: Order) => Promise<Reply<unknown>>
  /** The next status. Left out where the back end decides. */
  to?: number
  /** More changes than the status. */
  reloads?: true
  says: string
  icon?: 'success'
  /** To be read and closed. */
  notice?: { title: string; text: string }
}

/** The usual button: one request, whose answer is on the card at once. */
export const step = <Order extends { id: Id }>({ question, ask, to, reloads, says, icon, notice }: Step<Order>): Action<Order> => async (order, list) => {
  if (question && !await confirm(question)) return
  if (!await agreed(ask(order), list)) return
  toast(says, { icon, duration: notice && 800 }) // it lies over the notice
  if (to) list.move(order.id, to)
  if (reloads) await list.refresh()
  if (notice) await tellUser(notice.title, notice.text)
}
