import { ref } from 'vue'
import { ifAlipayAuthorization } from '../../api/earnings'
import { tellUser } from '../../platform/dialogs'
import { isInFront, type Page } from '../../platform/pages'
import type { PaymentProvider } from '../../platform/payment'
import { yuanIn } from '../forms/amount'
import { outlastReload } from '../forms/outlastReload'
import { pageRefuses, userGuard } from '../forms/submitGuard'
import { askAlipay } from '../people/alipay'
import { accepted } from '../reply'

/** Why a withdrawal can't be sent: a toast, or a title and a text that stay until they have been read. */
export type Refused = string | [title: string, text: string] | undefined

interface Rules {
  /** The account that is chosen at the start */
  account?: PaymentProvider
  /** What must be done before anything else is looked at; false ends the tap. */
  ready?: () => Promise<boolean>
  /** What isn't an amount is NaN. */
  refused: (amount: number, account: PaymentProvider | undefined) => Refused
  /** True when the page is about to be left. */
  send: (amount: string, account: PaymentProvider) => Promise<boolean | void>
  /** Milliseconds for which the button rests where the page stays: a second tap would find an empty field. */
  atLeast?: number
  /** Reads the balance again after each try: another phone may have been quicker. */
  reload: () => unknown
}

/** What is typed and chosen in a `<WithdrawalForm>`, and its button. */
export function withdrawal({ account: first, ready, refused, send, atLeast, reload }: Rules) {
  const amount = ref('')
  const account = ref(first)
  outlastReload({ amount, account })
  const submit = userGuard(async () => {
    if (ready && !await ready()) return
    const problem = refused(yuanIn(amount.value), account.value)
    if (typeof problem === 'string') return pageRefuses(problem)
    if (problem) {
      void tellUser(...problem)
      return 'refused'
    }
    const isLeaving = await send(amount.value, account.value!)
    void reload()
    return isLeaving
  }, { atLeast })
  return { amount, account, submit }
}

/** Alipay pays only whom it knows: who hasn't said yes there yet is led to do so from the page, and taps once more afterwards. */
export async function isKnownToAlipay(userId: string, page: Page) {
  const reply = await accepted(ifAlipayAuthorization({ userId }))
  if (reply && !reply.result?.lb_alipay_id && isInFront(page)) await askAlipay(`?type=1%26userId=${userId}`)
  return Boolean(reply?.result?.lb_alipay_id)
}
