import { fenOf, wholeFen } from '../../src/shared/money'
import { orderStatus as at } from '../../src/shared/orders/orderStatus'
import { providerOf } from '../../src/shared/orders/payType'
import { platform, settle, type Earning, type Purpose, type Share } from '../ledger'
import { partnerOf } from '../partners'
import { byId } from '../rows'
import { users, type Order } from '../tables'
import { stamp } from '../time'
import { insurancesOf } from './insurances'
import { askedOf, cameToNothing, finished, unpaid } from './statuses'

/**
 * By the port through which a motorcycle is offered: the platform's share of the rent, and what of the rent goes out of it to
 * the area partner who has invited the owner.
 */
const ports: { fee: number; partner?: { earning: Earning; percent: number } }[] = [
  { fee: 0 },
  { fee: 0.088, partner: { earning: 'partner5', percent: 5 } },
  { fee: 0.188, partner: { earning: 'partner10', percent: 10 } },
]

/** What is still owed of an extra charge that the vehicle deposit doesn't cover. */
export const makeUpOf = ({ lbIfOvertimeOutrangeMoney, lbVehicleCarDeposit }: Pick<Order, 'lbIfOvertimeOutrangeMoney' | 'lbVehicleCarDeposit'>) =>
  wholeFen(Math.max((lbIfOvertimeOutrangeMoney ?? 0) - lbVehicleCarDeposit, 0))

/** The platform's part of the rent. It stays, even if the owner gives rent back. */
const feeOf = ({ lbVehicleSumRent, lbUploadingEntrance }: Order) => wholeFen(lbVehicleSumRent * (ports[lbUploadingEntrance]?.fee ?? 0))

/** What area partners get of that fee for having invited the owner or the tenant. */
function partnerShares(order: Order): Share[] {
  const { publisherPartnerId, tenantPartnerId, lbVehicleSumRent, lbUploadingEntrance } = order
  const forOwner = publisherPartnerId && ports[lbUploadingEntrance]?.partner
  const share = (wallet: string, earning: Earning, yuan: number, percent: number) =>
    ({ wallet, earning, purpose: 'fee', amount: Math.floor(fenOf(yuan) * percent / 100) / 100 } as const)
  return [
    ...forOwner ? [share(publisherPartnerId, forOwner.earning, lbVehicleSumRent, forOwner.percent)] : [],
    ...tenantPartnerId ? [share(tenantPartnerId, 'partner40', feeOf(order), 40)] : [],
  ]
}

const partnerWhoInvited = (id: string) => partnerOf(byId(users, id)?.lbSuperiorId ?? null)?.lbUserId ?? null

/** What a tenant who buys the motorcycle gets back of the rent: all but the part that is still charged. */
export const rebateOf = ({ lbVehicleSumRent, lbDiscount }: Order) => wholeFen(lbVehicleSumRent * (1 - (lbDiscount ?? 100) / 100))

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
  const fee = feeOf(order)
  const forPartners = partnerShares(order)
  const rebate = order.lbVehicleSale === 1 ? rebateOf(order) : 0
  const earned: Share[] = [
    { ...owner, purpose: 'rent', amount: order.lbVehicleSumRent - rebate - fee },
    { ...owner, purpose: 'gear', amount: gear },
    { wallet: platform, purpose: 'fee', amount: forPartners.reduce((rest, { amount }) => rest - amount, fee) },
    ...forPartners,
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

/** What a finished rental has cost the tenant, without the deposits. A partner or a merchant's owner may be the tenant, and earn with it. */
export const costOf = (order: Order) =>
  wholeFen(sharesOf(order).reduce((sum, { wallet, earning, amount }) => wallet === order.lbTenantId && !earning ? sum : sum + amount, 0))

/**
 * What a rental has brought its owner, as lists show it: the parts and their sum. Nothing until the return is accepted, or
 * a cancellation has left something.
 */
export function earningOf(order: Order) {
  const parts = sharesOf(order).filter(({ earning, held }) => earning === 'owner' && !held)
  const sum = (...those: Purpose[]) =>
    wholeFen(parts.reduce((yuan, { purpose, amount }) => !those.length || those.includes(purpose) ? yuan + amount : yuan, 0))
  const servicefee = finished.includes(order.lbStatus) ? feeOf(order) : 0
  const overuse = sum('overuse')
  return parts.some(({ amount }) => amount) ? {
    rentgold: wholeFen(sum('rent') + servicefee),
    cyclequip: sum('gear'),
    appreciation: sum('premium'),
    timeoutgold: order.lbIfOvertimeOutrange === 2 ? overuse : 0,
    superprocess: order.lbIfOvertimeOutrange === 3 ? overuse : 0,
    lb_refund_money: sum('penalty'),
    servicefee,
    totalgold: sum(),
  } : undefined
}

export const moneyOf = ({ id, lbPayType }: Order) => ({ kind: 'order', recordId: id, paidBy: providerOf(lbPayType) })

/**
 * Shares an order's money out as its record tells, which then knows what it has earned, and for whom. Gives what has gone
 * back to the tenant, the way `paidWith` was paid.
 */
export function settleOrder(order: Order, paid: number, paidWith: Order) {
  const earning = earningOf(order)
  // Later the whole rent can go back to a tenant who buys the motorcycle.
  if (earning ?? order.earnedTime) {
    if (!order.earnedTime && finished.includes(order.lbStatus)) {
      order.publisherPartnerId = partnerWhoInvited(order.publisherId)
      order.tenantPartnerId = partnerWhoInvited(order.lbTenantId)
    }
    Object.assign(order, { earned: earning?.totalgold ?? 0, earnedTime: order.earnedTime ?? stamp() })
  }
  return settle(moneyOf(order), order.lbTenantId, sharesOf(order), paid, providerOf(paidWith.lbPayType))
}
