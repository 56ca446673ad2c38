import type { Id, Reply } from '../../api/endpoint'
import { confirm, tellUser, toast } from '../../platform/dialogs'
import { topPage } from '../../platform/pages'
import { accepted, arrived, ifStillHere } from '../../shared/reply'

/** What a button of a card knows of the list around it. */
export interface OrderList {
  /** Shows a card in its next status, at once and in its place. */
  move: (id: Id, status: number) => void
  refresh: () => Promise<unknown>
}

export type Action<Order> = (order: Order, list: OrderList) => unknown

/**
 * The reply to a step that has been accepted. A refusal is read by the user, who then sees how the order stands; one that
 * has moved on meanwhile (506) says so in a dialog, unless that would lie over another page.
 */
async function taken<Result>(request: Promise<Reply<Result>>, list: OrderList) {
  const page = topPage.value
  const reply = await arrived(request)
  if (!reply || reply.code === 200) return reply
  const hasDialog = reply.code === 506 && topPage.value === page
  const isRead = !hasDialog || await tellUser('温馨提示', reply.message)
  if (!hasDialog) await accepted(request)
  if (isRead) await list.refresh()
  return undefined
}

/** The same for what leads to a question, a payment or another page: nothing either when the user has gone elsewhere. */
export const agreed = <Result>(request: Promise<Reply<Result>>, list: OrderList) => ifStillHere(taken(request, list))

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
  position?: 'bottom'
  /** To be read and closed. */
  notice?: { title: string; text: string }
}

/** The usual button: one request, whose answer is on the card at once. */
export const step = <Order extends { id: Id }>({ question, ask, to, reloads, says, icon, position, notice }: Step<Order>): Action<Order> => async (order, list) => {
  const page = topPage.value
  if (question && !await confirm(question)) return
  if (!await taken(ask(order), list)) return
  toast(says, { icon, position, duration: notice && 800 }) // it lies over the notice
  if (to) list.move(order.id, to)
  if (reloads) await list.refresh()
  if (notice && topPage.value === page) await tellUser(notice.title, notice.text)
}
