import type { Id, Reply } from '../../api/endpoint'
import { getOrderInfo, type Payment } from '../../api/order'
import { toast } from '../../platform/dialogs'
import { isInFront, usePage } from '../../platform/pages'
import { toldOnce } from '../../request/toldOnce'
import { orderStatus as at } from '../../shared/orders/orderStatus'
import { isOnItsWay } from '../../shared/orders/paidHere'
import { payFor } from '../../shared/orders/payFor'
import { providerOf } from '../../shared/orders/payType'
import { accepted, arrived } from '../../shared/reply'
import { notForRent } from './notForRent'

/** Whose period can be changed, or whose rental prolonged. */
const from = [at.accepted, at.periodAgreed, at.periodRefused, at.running, at.reletAgreed, at.reletRefused]

const isPaidHere = (orderId: Id) => isOnItsWay('rental', orderId, async () => (await getOrderInfo({ orderId })).result?.order?.lbStatus)

/** Reads the order until the back end has heard of the payment, whatever page is in front: once the owner has answered, it may stand as before. */
async function followOrder(orderId: Id) {
  const stillWaits = toldOnce(() => isPaidHere(orderId))
  while (await stillWaits()) await new Promise(resolve => setTimeout(resolve, 3000))
}

/** What such a form begins with. Nobody is asked again for what is paid and on its way to the owner. */
export const termsUnlessPaid = async <Terms>(orderId: Id, ask: () => Promise<Reply<Terms>>) =>
  await isPaidHere(orderId) ? { code: 500, message: '支付确认中，请勿重复付款', result: undefined as Terms } : ask()

/**
 * Sends the request for a relet or another period and pays what it costs by the way that the order was paid, if anything.
 * Gives whether the owner has it now. `refused` is told of a request that the back end doesn't take.
 */
export function periodRequest({ orderId: id, vehicleId }: { orderId: Id; vehicleId: Id }, refused: () => void) {
  const page = usePage()
  return async (request: Promise<Reply<Payment>>, toPay: number, payType: number) => {
    const reply = await arrived(request)
    if (reply?.code === 789 && isInFront(page)) {
      void notForRent(vehicleId, '您续租的时间与不可租时间重叠，请重新设置时间！')
      return false
    }
    if (reply && !await accepted(request)) refused()
    if (reply?.code !== 200) return false
    if (toPay <= 0) return true
    // Nobody pays for a page that they have left: the request lapses.
    if (!isInFront(page)) return false
    const outcome = await payFor(providerOf(payType), reply.result, { kind: 'rental', id, from })
    if (outcome === 'paid') toast('支付成功', { icon: 'success' })
    if (outcome === 'failed') toast('支付失败')
    else void followOrder(id)
    return outcome !== 'failed'
  }
}
