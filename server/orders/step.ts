import { and, eq, inArray, sql } from 'drizzle-orm'
import type { Payment } from '../../src/api/order'
import { wholeFen } from '../../src/shared/money'
import { orderStatus as at } from '../../src/shared/orders/orderStatus'
import { providerOf } from '../../src/shared/orders/payType'
import { db, together } from '../database'
import { tell } from '../events'
import { payOut, transfer } from '../ledger'
import { moveFor } from '../moves'
import { onPaid, paymentFor } from '../provider'
import { refuse } from '../refusal'
import { orders, users, vehicles, type Order } from '../tables'
import { moneyOf, settleOrder } from './money'
import { moves, type Given, type Request } from './moves'
import { depositToTakeOver } from './offer'
import { cameToNothing, unpaid, withTenant } from './statuses'

const byId = db.select().from(orders).where(eq(orders.id, sql.placeholder('id'))).prepare()

export const orderBy = (id = '') => byId.get({ id }) ?? refuse('该订单不存在')

type OrderMove = typeof moves[number]

const nothing = { amount: 0, payType: 0 }

/** Takes an order one step on, with its money and all that the table of moves says; or refuses, and nothing happens. */
export function step(id: string, who: OrderMove['who'], by: OrderMove['by'], given: Given = {}, paid = nothing): Order {
  return together(() => {
    const order = orderBy(id)
    const { to = order.lbStatus, owed, also, news, title = '订单通知' } = moveFor(moves, order.lbStatus, who, by)
    if (paid.amount !== (owed?.(order) ?? 0)) refuse('订单金额已变更，请重新支付')
    const next: Order = { ...order, lbStatus: to, ...also?.(order, { ...given, payType: String(paid.payType) }) }
    const isOff = cameToNothing.includes(next.lbStatus)
    if (unpaid.includes(order.lbStatus) && !unpaid.includes(next.lbStatus) && !isOff) takeDepositOver(next)
    const paidBack = isOff ? giveDepositBack(next) : 0

    const isLastDeposit = order.lbStatus === at.violationDepositAsked && next.lbStatus === at.completed
    const refunded = settleOrder(next, paid.amount, isLastDeposit ? whoPaidDeposit(next) : next)
    if (isOff) next.lbTenantRefund = wholeFen(refunded + paidBack) || null
    const changes = Object.entries(next).filter(([field, value]) => value !== order[field as keyof Order])
    if (changes.length) db.update(orders).set(Object.fromEntries(changes)).where(eq(orders.id, id)).run()
    noteWhereabouts(order, next)

    const text = typeof news === 'function' ? news(next) : news
    const hearers = [who !== 'tenant' && order.lbTenantId, who !== 'owner' && order.lbOwnerId]
    const about = { kind: 'order', id }
    for (const hearer of hearers) if (text && hearer) tell(hearer, { type: 1, title, text: `${text}（${next.lbVehicleName}）`, about })
    return next
  })
}

const violationDeposit = (order: Order) => ({ ...moneyOf(order), purpose: 'violationDeposit' as const })

function pass(from: Order, to: Order) {
  const purse = { wallet: to.lbTenantId, held: true }
  transfer(purse, purse, to.lbVehicleIllegalDeposit, violationDeposit(from), violationDeposit(to))
}

/** The violation deposit of a returned order serves for the next one. */
function takeDepositOver(order: Order) {
  const earlier = order.lbIllegalDepositIf === 1 && depositToTakeOver(order.lbTenantId)
  if (!earlier) return
  order.depositFrom = earlier.id
  pass(earlier, order)
  step(earlier.id, 'market', 'deposit taken over')
}

/** … and returns there. If its owner has left, nobody could refund it: it goes back at once, as it was paid. Gives how much did. */
function giveDepositBack(order: Order) {
  order.lbIllegalDepositType = 2
  const earlier = order.depositFrom && orderBy(order.depositFrom)
  if (!earlier) return 0
  if (db.select().from(users).where(eq(users.id, earlier.lbOwnerId)).get()?.ifUserLogout === 2) {
    const { lbTenantId: wallet, lbVehicleIllegalDeposit: deposit } = order
    payOut({ wallet, held: true }, deposit, violationDeposit(order), providerOf(whoPaidDeposit(earlier).lbPayType))
    return deposit
  }
  pass(order, earlier)
  step(earlier.id, 'market', 'deposit given back')
  return 0
}

const whoPaidDeposit = (order: Order): Order => order.depositFrom ? whoPaidDeposit(orderBy(order.depositFrom)) : order

const out = [...withTenant, at.returnDeclared]

/** Lists and the motorcycle's page say when it is rented out. */
function noteWhereabouts(before: Order, { lbVehicleId, lbStatus }: Order) {
  if (out.includes(before.lbStatus) === out.includes(lbStatus)) return
  const isOut = db.select({ id: orders.id }).from(orders).where(and(eq(orders.lbVehicleId, lbVehicleId), inArray(orders.lbStatus, out))).get()
  db.update(vehicles).set({ lbIfRent: isOut ? 2 : 1 }).where(eq(vehicles.id, lbVehicleId)).run()
}

/** Starts a step that costs something, after the same checks that its payment will meet. What costs nothing is done at once. */
export function pay(order: Order, by: Request, payType: number, given: Given = {}): Payment {
  const { owed, also } = moveFor(moves, order.lbStatus, 'tenant', by)
  also?.(order, { ...given, payType: String(payType) })
  const amount = owed?.(order) ?? 0
  if (amount) {
    const orderNo = [order.id, given.no].filter(Boolean).join('-')
    return paymentFor(payType, { kind: by.path, orderNo, amount, subject: `租车 ${order.lbVehicleName}` })
  }
  step(order.id, 'tenant', by, given)
  return {}
}

for (const { by, owed } of moves) {
  if (!owed || typeof by === 'string') continue
  onPaid(by.path, (orderNo, amount, payType) => {
    const [id = '', no] = orderNo.split('-')
    step(id, 'tenant', by, { no }, { amount, payType })
  })
}
