/** What the account pages and the back end both ask of a phone number and a new password. */

export const isMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** A password, and the phone number that vouches for it with a code. */
export interface NewPassword {
  phone: string
  code: string
  password: string
}

export const isLongEnough = (password: string) => password.length >= 8
export const tooShort = '密码最设置少八位数'

export const agreementNeeded = '请阅读并同意Quelmar隐私政策和zu服务协议'
