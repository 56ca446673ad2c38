import { wholeFen } from '../../src/shared/money'
import { orderStatus as at } from '../../src/shared/orders/orderStatus'
import { providerOf } from '../../src/shared/orders/payType'
import { platform, settle, type Share } from '../ledger'
import type { Order } from '../tables'
import { insurancesOf } from './insurances'
import { askedOf, cameToNothing, finished, unpaid } from './statuses'

/** The platform's share of the rent, by the port through which a motorcycle is offered. */
const fees = [0, 0.088, 0.188]

/** What is still owed of an extra charge that the vehicle deposit doesn't cover. */
export const makeUpOf = ({ lbIfOvertimeOutrangeMoney, lbVehicleCarDeposit }: Pick<Order, 'lbIfOvertimeOutrangeMoney' | 'lbVehicleCarDeposit'>) =>
  wholeFen(Math.max((lbIfOvertimeOutrangeMoney ?? 0) - lbVehicleCarDeposit, 0))

/**
 * Who has what of an order's money. Deposits are the tenant's all the time; what the owner and the platform have earned is
 * held until the return is accepted.
 */
function sharesOf(order: Order): Share[] {
  const { lbStatus: status, lbTenantId: tenant } = order
  const owner = { wallet: order.earnerId, earning: 'owner' } as const
  const asked = askedOf(order)
  const insurances = insurancesOf(order)
  const premiums = insurances.map(({ isOwners, premium }) => ({ ...isOwners ? owner : { wallet: platform }, purpose: 'premium' as const, amount: premium }))
  if (unpaid.includes(status)) return []
  if (cameToNothing.includes(status)) {
    return order.penalty === null ? [] : [{ ...owner, purpose: 'penalty', amount: order.penalty }, ...premiums]
  }

  const isFinished = finished.includes(status)
  // Rent and gear are rounded together once, so the gear's part is what remains.
  const gear = order.lbPracticalMoney - order.lbVehicleRealityPayDeposit - order.lbVehicleServiceCharge - order.lbVehicleSumRent
    - insurances.reduce((sum, { premium }) => sum + premium, 0)
  const rent = order.lbVehicleSumRent * (order.lbVehicleSale === 1 ? (order.lbDiscount ?? 0) / 100 : 1)
  const fee = wholeFen(rent * (fees[order.lbUploadingEntrance] ?? 0))
  const earned: Share[] = [
    { ...owner, purpose: 'rent', amount: wholeFen(rent) - fee },
    { ...owner, purpose: 'gear', amount: gear },
    { wallet: platform, purpose: 'fee', amount: fee },
    { wallet: platform, purpose: 'serviceCharge', amount: order.lbVehicleServiceCharge },
    ...premiums,
    { ...owner, purpose: 'overuse', amount: isFinished ? order.lbIfOvertimeOutrangeMoney ?? 0 : status === at.makeUpPaid ? makeUpOf(order) : 0 },
  ]
  return [
    ...earned.map(share => ({ ...share, held: !isFinished })),
    { wallet: tenant, held: true, purpose: 'deposit', amount: status === at.depositHeld ? order.lbDeposit ?? 0 : isFinished ? 0 : order.lbVehicleCarDeposit },
    { wallet: tenant, held: true, purpose: 'violationDeposit', amount: order.lbIllegalDepositType === 1 ? order.lbVehicleIllegalDeposit : 0 },
    { wallet: tenant, held: true, purpose: 'request', amount: asked?.lbType === 2 ? asked.lbMoney : 0 },
  ]
}

/** What a rental has brought whoever earns with it, once they can have it. */
export const earnedOf = (order: Order) =>
  wholeFen(sharesOf(order).reduce((sum, { earning, held, amount }) => earning && !held ? sum + amount : sum, 0)) || null

/** What a finished rental has cost the tenant, without the deposits. */
export const costOf = (order: Order) =>
  wholeFen(sharesOf(order).reduce((sum, { wallet, amount }) => wallet === order.lbTenantId ? sum : sum + amount, 0))

export const moneyOf = ({ id, lbPayType }: Order) => ({ kind: 'order', recordId: id, paidBy: providerOf(lbPayType) })

/** Shares an order's money out as its record tells; gives what has gone back to the tenant, the way `paidWith` was paid. */
export const settleOrder = (order: Order, paid: number, paidWith: Order) =>
  settle(moneyOf(order), order.lbTenantId, sharesOf(order), paid, providerOf(paidWith.lbPayType))
