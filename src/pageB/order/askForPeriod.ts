import type { Id, Reply } from '../../api/endpoint'
import type { Payment } from '../../api/order'
import { toast } from '../../platform/dialogs'
import { isInFront, usePage } from '../../platform/pages'
import { paidOf } from '../../shared/orders/paidHere'
import { payFor } from '../../shared/orders/payFor'
import { providerOf } from '../../shared/orders/payType'
import { accepted, arrived } from '../../shared/reply'
import { notForRent } from './notForRent'

/**
 * Sends the request for a relet or another period and pays what it costs by the way that the order was paid, if anything.
 * Gives whether the owner has it now. `refused` is told of a request that the back end doesn't take.
 */
export function periodRequest({ orderId: id, vehicleId }: { orderId: Id; vehicleId: Id }, refused: () => void) {
  const page = usePage()
  return async (send: () => Promise<Reply<Payment>>, toPay: number, payType: number) => {
    if (paidOf('period').includes(id)) {
      toast('支付确认中，请勿重复付款')
      return false
    }
    const request = send()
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
    const outcome = await payFor(providerOf(payType), reply.result, { kind: 'period', id })
    if (outcome === 'paid') toast('支付成功', { icon: 'success' })
    if (outcome === 'failed') toast('支付失败')
    return outcome !== 'failed'
  }
}
