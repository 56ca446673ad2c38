import { post, type Id } from './endpoint'
import type { Account } from './user'

/** A new account, with the WeChat or Alipay identity that it is bound to, if any. */
export interface Registration {
  lbMobile: string
  code: string
  lbPassworld: string
  lbProvince?: string
  lbCity?: string
  /** The user who recommended the app. */
  lbSuperiorId?: Id
  /** 2 on iOS, 1 elsewhere. */
  lbAccess: number
  lbEquipmentId: string
  lbAppOpenid?: string
  lbUnionid?: string
  lbWechatNickname?: string
  lbWechatUrl?: string
  lbAlipayId?: string
  lbAlipayNickname?: string
  lbAlipayUrl?: string
}

// Signing in
/** With a password or a code from an SMS; code 500 may mean that the number has no account. */
export const selectUserAppLogin =
  post<{ mobile: string; password?: string; code?: string; lbClientId: string }, Account>('/lbUser/selectUserAppLogin')
/** `state` 2 is Alipay, 3 is WeChat; code 500 means that nobody is bound to the identity yet. */
export const selectUserVxZfbLogin =
  post<{ openId: string; lbUnionid?: string; state: number }, Account>('/lbUser/selectUserVxZfbLogin')
export const alipayUserInfoShareRequest =
  post<{ accessToken: string }, { nickName: string; avatar: string }>('/lbUser/alipayUserInfoShareRequest')
export const selectUserVxOpenid = post('/lbUser/selectUserVxOpenid')
export const selectUserZfbOpenid = post('/lbUser/selectUserZfbOpenid')
/** Whether an iOS build under review may offer the other ways to sign in. */
export const selectPhoneAudit = post<void, { audittype: number; versionnum: number }>('/lbPhoneAudit/selectPhoneAudit')

/**
 * Ends the session that the local back end keeps in a cookie. The operator's host knows none, so this is sent past the
 * client, which would report that.
 */
export const endSession = post<void>('/lbUser/endSession')

// Account, password and phone number
export const getMessageCode = post<{ phone: string }>('/lbUser/getMessageCode')
export const insertUserInfo = post<Registration, Account>('/lbUser/insertUserInfo')
export const updateUserPassword =
  post<{ id?: Id; phone: string; code: string; password: string }>('/lbUser/updateUserPassword')
export const updateUserPhone =
  post<{ id: Id; oldPhone: string; newPhone: string; oldCode: string; newCode: string }>('/lbUser/updateUserPhone')
export const bindMobile = post<{ mobile: string; code: string; userId: Id }>('/lbUser/bindMobile')
