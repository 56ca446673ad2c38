import { providerOf } from '../../src/shared/orders/payType'
import { platform, settle, type Share } from '../ledger'
import type { SignUp } from '../tables'

export const signUpStatus = {
  unpaid: 1,
  paid: 2,
  checkedIn: 3,
  /** Cancelled in time, by the rider or the organiser */
  refunded: 4,
  /** Cancelled by the rider when nothing is given back any more */
  forfeited: 5,
  /** Called off by the organiser when the ride had begun: the policies have served */
  feeReturned: 6,
} as const

const at = signUpStatus

/** Have a place. */
export const coming: number[] = [at.paid, at.checkedIn]
/** The organiser has their fee, if only held. */
export const withFee = [...coming, at.forfeited]
export const cancelled: number[] = [at.refunded, at.forfeited, at.feeReturned]

/** The fee is held for the organiser until the ride has ended. The platform keeps its charge in any case. */
export function settleSignUp({ id, status, userId, organiserId, lbPayType, lbRegistrationFee, lbServiceCharge, premium, feeHeld }: SignUp, paid = 0) {
  const isPaid = status !== at.unpaid
  const shares: Share[] = [
    { wallet: platform, purpose: 'serviceCharge', amount: isPaid ? lbServiceCharge : 0 },
    { wallet: platform, purpose: 'premium', amount: isPaid && status !== at.refunded ? premium : 0 },
    { wallet: organiserId, earning: 'organiser', held: feeHeld, purpose: 'fee', amount: withFee.includes(status) ? lbRegistrationFee : 0 },
  ]
  return settle({ kind: 'signUp', recordId: id, paidBy: providerOf(lbPayType) }, userId, shares, paid)
}
