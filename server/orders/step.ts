import { and, eq, inArray, ne } from 'drizzle-orm'
import { wholeFen } from '../../src/shared/money'
import { orderStatus as at } from '../../src/shared/orders/orderStatus'
import { providerOf } from '../../src/shared/orders/payType'
import { db } from '../database'
import { payOut, transfer } from '../ledger'
import { stepsOf } from '../moves'
import { byId } from '../rows'
import { orders, users, vehicles, type Order } from '../tables'
import { moneyOf, settleOrder } from './money'
import { moves } from './moves'
import { depositToTakeOver } from './offer'
import { cameToNothing, unpaid, withTenant } from './statuses'

export const { recordBy: orderBy, sideOf, moveFor, step, pay } = stepsOf({
  name: '订单',
  table: orders,
  status: 'lbStatus',
  moves,
  sides: { tenant: order => order.lbTenantId, owner: order => order.lbOwnerId },
  settle: shareOut,
  news: (text, { id, lbVehicleName }, { title = '订单通知' }) => ({
    type: 1, title, text: `${text}（${lbVehicleName}）`, about: { kind: 'order', id },
  }),
  goods: order => `租车 ${order.lbVehicleName}`,
})

/** With each step the money goes to where the new status wants it, and the violation deposit from order to order. */
function shareOut(order: Order, paid: number, before: Order) {
  const isOff = cameToNothing.includes(order.lbStatus)
  const wasPaid = !unpaid.includes(before.lbStatus)
  if (!wasPaid && !unpaid.includes(order.lbStatus) && !isOff) takeDepositOver(order)
  const paidBack = wasPaid && isOff ? giveDepositBack(order) : 0
  const isLastDeposit = before.lbStatus === at.violationDepositAsked && order.lbStatus === at.completed
  const refunded = settleOrder(order, paid, isLastDeposit ? whoPaidDeposit(order) : order)
  if (isOff) order.lbTenantRefund = wholeFen(refunded + paidBack) || null
  if (out.includes(before.lbStatus) !== out.includes(order.lbStatus)) noteWhereabouts(order)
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
  order.depositFrom = earlier
  pass(orderBy(earlier), order)
  step(earlier, 'market', 'deposit taken over', { to: order.id })
}

/** … and returns there. If its owner has left, nobody could refund it: it goes back at once, as it was paid. Gives how much did. */
function giveDepositBack(order: Order) {
  order.lbIllegalDepositType = 2
  const earlier = order.depositFrom && orderBy(order.depositFrom)
  if (!earlier) return 0
  if (byId(users, earlier.lbOwnerId)?.ifUserLogout === 2) {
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
function noteWhereabouts({ id, lbVehicleId, lbStatus }: Order) {
  const isAnother = and(eq(orders.lbVehicleId, lbVehicleId), inArray(orders.lbStatus, out), ne(orders.id, id))
  const isOut = out.includes(lbStatus) || db.select({ id: orders.id }).from(orders).where(isAnother).get()
  db.update(vehicles).set({ lbIfRent: isOut ? 2 : 1 }).where(eq(vehicles.id, lbVehicleId)).run()
}

/** Nobody rents a motorcycle any more that its buyer has. What is still owed for one that is back stays. */
export function endRentals(vehicleId: string) {
  const ended = moves.flatMap(({ by, from }) => by === 'vehicle sold' ? from : [])
  const isEnded = and(eq(orders.lbVehicleId, vehicleId), inArray(orders.lbStatus, ended))
  for (const { id } of db.select({ id: orders.id }).from(orders).where(isEnded).all()) step(id, 'market', 'vehicle sold')
}
