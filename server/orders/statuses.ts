import { orderStatus as at, unpaid } from '../../src/shared/orders/orderStatus'
import type { Order } from '../tables'

/** Statuses that the back end treats alike. */

export { unpaid }

/** Paid or not, nobody has rented anything. */
export const cameToNothing: number[] = [at.cancelled, at.timedOut, at.refused]

/** The owner has agreed, and no request of the tenant's waits. */
export const awaitsPickUp: number[] = [at.accepted, at.periodAgreed, at.periodRefused]

export const withTenant: number[] = [at.running, at.reletAsked, at.reletAgreed, at.reletRefused]

/** Returned, with the violation deposit still held. */
export const holdsViolationDeposit: number[] = [at.violationDepositHeld, at.violationDepositAsked]

/** The owner has taken the motorcycle back, and what the rental cost is settled. */
export const finished: number[] = [at.completed, ...holdsViolationDeposit, at.depositHeld]

/** Paid, and the motorcycle is promised to the tenant or not yet taken back: nobody else can have it. */
export const live = Object.values(at).filter(status => ![...unpaid, ...cameToNothing, ...finished].includes(status))

/** The relet or change of period that waits for the owner. Before it has been paid there is none. */
export const askedOf = ({ lbStatus, askedPeriod }: Pick<Order, 'lbStatus' | 'askedPeriod'>) =>
  lbStatus === at.reletAsked || lbStatus === at.periodAsked ? askedPeriod : null
