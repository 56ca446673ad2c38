import { generateOrder, type BookingData } from '../../api/order'
import { choose, showLoading, toast } from '../../platform/dialogs'
import { isInFront, onShow, openPage, replacePage, usePage } from '../../platform/pages'
import type { PaymentProvider } from '../../platform/payment'
import { ownId } from '../../platform/storage'
import { isToasted } from '../../request/request'
import { useLeaveLater } from '../../shared/leaveLater'
import { timeText } from '../../shared/newDate'
import { paidBefore } from '../../shared/orders/paidHere'
import { payFor } from '../../shared/orders/payFor'
import { payTypeOf } from '../../shared/orders/payType'
import { arrived } from '../../shared/reply'
import { submitGuard } from '../../shared/forms/submitGuard'
import type { BookingChoice } from './bookingChoice'
import { notForRent } from './notForRent'

const bought = (isBought: boolean) => isBought ? 2 : 1

/** Orders what has been chosen, pays it and shows the order. `refused` is told of an order that the back end doesn't take. */
export function orderPlacing(vehicleId: string, data: () => BookingData, choice: BookingChoice, refused: () => void) {
  const page = usePage()
  const leaveLater = useLeaveLater()
  const userId = ownId()
  /** The same for every attempt until the page is shown again, so that the back end makes one order of them. */
  let shownAt = Date.now()
  onShow(() => { shownAt = Date.now() })

  const paid = paidBefore('rental')
  if (paid) void replacePage('pageB/order/orderInfo', { orderId: paid, userType: '0' })

  function request(provider: PaymentProvider) {
    const { insured: { ifRidingInsurance, ifCarDamageInsurance, ifThreeInsurance, ifDaoqiangInsurance }, rideZb } = choice
    const { ifRidingAccident, ifCarDamageInsurance: damageHolder, ifTertiumQuid, ifDaoQiang } = data()
    return generateOrder({
      vehicleId,
      userId,
      orderKey: `${userId}_${shownAt}`,
      type: payTypeOf(provider),
      collectionTime: timeText(choice.begin.value),
      returnTime: timeText(choice.end.value),
      practicalMoney: choice.bill.value.toPay.toFixed(2),
      ifCarDamageInsurance: bought(ifCarDamageInsurance.bought),
      ifCarDamageInsuranceNum: ifCarDamageInsurance.copies,
      ifRidingInsurance: bought(ifRidingInsurance.bought),
      ifRidingInsuranceNum: ifRidingInsurance.copies,
      ifThreeInsurance: bought(ifThreeInsurance.bought),
      ifThreeInsuranceNum: ifThreeInsurance.copies,
      ifDaoqiangInsurance: bought(ifDaoqiangInsurance.bought),
      ifDaoqiangInsuranceNum: ifDaoqiangInsurance.copies,
      ifRidingEquipment: bought(rideZb.value.length > 0),
      ridingEquipmentids: rideZb.value.map(({ id }) => id),
      ifThreeInsurancePlatform: ifTertiumQuid,
      ifCarDamageInsurancePlatform: damageHolder,
      ifRidingInsurancePlatform: ifRidingAccident,
      ifDaoqiangInsurancePlatform: ifDaoQiang,
    })
  }

  return submitGuard(async (provider: PaymentProvider) => {
    const reply = await arrived(request(provider)).finally(showLoading('', { mask: true }))
    // Whoever has left meanwhile finds the order among the unpaid ones.
    if (!reply || !isInFront(page)) return false
    switch (reply.code) {
      case 200: if (reply.result) break; toast('网络连接失败'); return false
      case 1234: void tooShort(leaveLater); return false
      case 789: void notForRent(vehicleId, '您选择的租期在“不可租时间”范围内，请您重新选择租期！'); return false
      default: if (!isToasted(reply)) toast(reply.message); refused(); return false
    }
    const { orderId } = reply.result
    const outcome = await payFor(provider, reply.result, { kind: 'rental', id: orderId })
    if (outcome === 'paid') toast('支付成功', { icon: 'success' })
    return leaveLater(outcome === 'paid' ? 1500 : 0, () => openPage('pageB/order/orderInfo', { orderId, userType: '0' }))
  }, { atLeast: 10_000 })
}

async function tooShort(leaveLater: ReturnType<typeof useLeaveLater>) {
  const text = '您选择的租期，低于车主设置的“起租天数”，请您重新选择租期！'
  if (await choose({ title: '温馨提示', text, cancelText: '起租天数', confirmText: '我知道了' }) === false) leaveLater(0)
}
