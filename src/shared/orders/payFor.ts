import type { Payment } from '../../api/order'
import { openSheet } from '../../platform/dialogs'
import { facility } from '../../platform/facility'
import { pay, paysElsewhere, type Outcome, type PaymentProvider } from '../../platform/payment'
import { rememberPaid, type Paid } from './paidHere'

/** Asks how the user wants to pay. Undefined when they don't. */
export const choosePayment = facility((title: string) => openSheet(() => import('../../components/order/PaymentWays.vue'), { title }))

/** For how many minutes the phone waits for the back end to hear of it. */
const minutes: Record<Outcome, number> = { paid: 5, heard: 0, channelNotReady: 1, failed: 0 }

/**
 * Pays what the back end has put into an accepted reply. "unclear": WeChat took the payment, but didn't vouch for it: say
 * nothing of a success and show how the record stands. While the back end may not have heard of it, `what` is offered neither
 * for payment nor to be cancelled.
 */
export async function payFor(provider: PaymentProvider, payment: Payment | string | null, what?: Paid): Promise<'paid' | 'unclear' | 'failed'> {
  if (!payment) return 'failed'
  // The phone may end the app meanwhile, and its user come back hours later.
  if (what && paysElsewhere) rememberPaid(what, 24 * 60)
  const outcome = await handOver(provider, typeof payment === 'string' ? { orderInfo: payment } : payment) ?? 'failed'
  if (what) rememberPaid(what, minutes[outcome])
  return outcome === 'channelNotReady' ? 'unclear' : outcome === 'heard' ? 'paid' : outcome
}

function handOver(provider: PaymentProvider, payment: Payment) {
  const { appid = '', noncestr = '', package: bundle = '', partnerid = '', prepayid = '', sign = 'MD5' } = payment
  if (provider === 'alipay') return pay(provider, payment.orderInfo ?? '')
  if (payment.mchId) {
    const { timeStamp = '', nonceStr = '', signType = '', paySign = '' } = payment
    return pay(provider, payment.mchId, { timeStamp, nonceStr, package: bundle, signType, paySign })
  }
  return pay(provider, { appid, noncestr, package: bundle, partnerid, prepayid, timestamp: Number(payment.timestamp), sign })
}
