import { insertUserInfo, type Registration } from '../../api/login'
import { forget } from '../../platform/storage'
import { platform } from '../../platform/system'
import type { NewPassword } from '../../shared/people/accountRules'
import { accepted } from '../../shared/reply'
import { completeSignIn } from '../../shared/people/signIn'
import { useStore } from '../../store'

/** Makes an account and signs in with it. `more` tells who recommended the app, or the identity that it is bound to. */
export async function register({ phone, code, password }: NewPassword, more: Partial<Registration>) {
  const { provinceL, cityL } = useStore().region
  const reply = await accepted(insertUserInfo({
    lbMobile: phone,
    code,
    lbPassworld: password,
    lbProvince: provinceL,
    lbCity: cityL,
    lbAccess: platform === 'ios' ? 2 : 1,
    lbEquipmentId: '', // phones no longer tell apps which one they are
    ...more,
  }))
  if (reply) {
    forget('referrer')
    await completeSignIn(reply.result)
  }
  return reply !== undefined
}
