import { openSheet, tellUser } from './dialogs'
import { facility } from './facility'
import { askProvider } from './provider'

/** What WeChat's payment call takes; the back end's own text is in `prepayid`. */
export interface WeChatOrder {
  appid: string
  noncestr: string
  package: string
  partnerid: string
  prepayid: string
  timestamp: number
  sign: string
}

/** What goes beside the order text to WeChat's mini-program. */
interface WeChatSignature {
  timeStamp: string
  nonceStr: string
  package: string
  signType: string
  paySign: string
}

/**
 * "heard": paid, and the back end knows it already, as only the local one does. "channelNotReady": WeChat was paid, but does not
 * report its service as ready.
 */
export type Outcome = 'paid' | 'heard' | 'channelNotReady' | 'failed'

/** Does the user pay in another app? The phone may end this one meanwhile. */
export const paysElsewhere = false as boolean

const outcomes: { text: string; outcome: Outcome }[] = [
  { text: '支付成功', outcome: 'paid' },
  { text: '支付失败', outcome: 'failed' },
  { text: '已支付，但支付通道未就绪', outcome: 'channelNotReady' },
]

export type PaymentProvider = 'wxpay' | 'alipay'

/** Hands a payment order of the back end to WeChat Pay or Alipay. Undefined when the user cancels. */
export const pay = facility(async (provider: PaymentProvider, order: WeChatOrder | string, _signature?: WeChatSignature): Promise<Outcome | undefined> => {
  const text = typeof order === 'string' ? order : order.prepayid
  const told = new URLSearchParams(text)
  const offered = provider === 'wxpay' ? outcomes : outcomes.slice(0, 2)
  const chosen = await openSheet(() => import('./sheets/OutcomeSheet.vue'), {
    title: provider === 'wxpay' ? '微信支付' : '支付宝',
    amount: `¥${told.get('amount') ?? ''}`,
    text: told.get('subject') ?? '',
    outcomes: offered.map(({ text }) => text),
  })
  const outcome = chosen === undefined ? undefined : offered[chosen]?.outcome
  if (!outcome || outcome === 'failed') return outcome
  // A toast would be covered at once by that of the page.
  const tell = (refusal: string) => tellUser('支付失败', `${refusal}，款项未扣除`)
  const reply = await askProvider('pay', { order: text }, tell)
  return !reply ? 'failed' : outcome === 'paid' && reply.result === 'heard' ? 'heard' : outcome
})
