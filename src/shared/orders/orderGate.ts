import { ref } from 'vue'
import type { Id } from '../../api/endpoint'
import { userInfo, type UserProfile } from '../../api/user'
import { isInFront, onShow, openPage, usePage } from '../../platform/pages'
import { ownId } from '../../platform/storage'
import { accepted } from '../reply'
import { userGuard } from '../forms/submitGuard'

type Papers = Pick<UserProfile, 'lbAuthStatus' | 'lbIdCardUrl' | 'lbDrivingLicenceImg' | 'lbSignaTure'>
  & { lbUser: Pick<UserProfile, 'lbMobile'> }

/** What somebody still has to do before ordering, in this order. Buyers need no phone number. */
export function nextStep({ lbAuthStatus, lbUser, lbIdCardUrl, lbDrivingLicenceImg, lbSignaTure }: Papers, buys = false) {
  if (lbAuthStatus !== 2) return 'verify'
  if (!buys && !lbUser.lbMobile) return 'bind phone'
  if (!lbIdCardUrl || !lbDrivingLicenceImg) return 'upload papers'
  return lbSignaTure == null ? 'sign' : 'order'
}

/**
 * Stands before an order: `isReady` leads to the page that mends what is missing, and the user then taps again. Whoever has
 * gone elsewhere meanwhile isn't fetched back.
 */
export function orderGate({ buys = false } = {}) {
  const page = usePage()
  const authenticationShow = ref(false)
  onShow(() => { authenticationShow.value = false })

  async function isReady() {
    const profile = (await accepted(userInfo({ userId: ownId() }), { quiet: true }))?.result
    const step = profile && isInFront(page) && nextStep(profile, buys)
    switch (step) {
      case 'verify': authenticationShow.value = true; break
      case 'bind phone': await openPage('pages/login/APPregister', { id: profile!.id }); break
      case 'upload papers': await openPage('pageB/order/uploadIdCard'); break
      case 'sign': await openPage('pageB/signature/signature')
    }
    return step === 'order'
  }
  return { authenticationShow, isReady }
}

/** The same on the way to buying a motorcycle. */
export function purchaseGate(vehicleId: Id) {
  const gate = orderGate({ buys: true })
  const buy = userGuard(async () => {
    if (await gate.isReady()) await openPage('pageE/confirmOrder/confirmOrder', { buy: '0', vehicleid: vehicleId })
  })
  return { ...gate, buy }
}
