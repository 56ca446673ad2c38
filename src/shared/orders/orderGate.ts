import type { Id } from '../../api/endpoint'
import { userInfo, type UserProfile } from '../../api/user'
import { isInFront, openPage, usePage } from '../../platform/pages'
import { ownId } from '../../platform/storage'
import { askForRealName } from '../people/realName'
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
 * Stands before an order: true when nothing is missing, else it leads to the page that mends that, and the user then taps again.
 * Whoever has gone elsewhere meanwhile isn't fetched back.
 */
export function orderGate({ buys = false } = {}) {
  const page = usePage()
  return async () => {
    const profile = (await accepted(userInfo({ userId: ownId() }), { quiet: true }))?.result
    const step = profile && isInFront(page) && nextStep(profile, buys)
    switch (step) {
      case 'verify': await askForRealName(); break
      case 'bind phone': await openPage('pages/login/APPregister', { id: profile!.id }); break
      case 'upload papers': await openPage('pageB/order/uploadIdCard'); break
      case 'sign': await openPage('pageB/signature/signature')
    }
    return step === 'order'
  }
}

/** The same on the way to buying a motorcycle. */
export function purchaseGate(vehicleId: Id) {
  const isReady = orderGate({ buys: true })
  const buy = userGuard(async () => {
    if (await isReady()) await openPage('pageE/confirmOrder/confirmOrder', { buy: '0', vehicleid: vehicleId })
  })
  return { isReady, buy }
}
