/** What the account pages and the back end both ask of a phone number, a new password and an ID number. */

export const isMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** A password, and the phone number that vouches for it with a code. */
export interface NewPassword {
  phone: string
  code: string
  password: string
}

export const isLongEnough = (password: string, least = 8) => password.length >= least
export const tooShort = '密码最设置少八位数'
/** A partner account begins with less. Whoever has forgotten its password needs as many signs as everybody else. */
export const partnersFirst = { least: 6, otherwise: '请输入最少六位数的密码' }

export const agreementNeeded = '请阅读并同意Quelmar隐私政策和zu服务协议'

/** 18 signs: the birthday stands in the middle, and the last one makes the sum right. */
export function isIdCard(text: string) {
  const [, year, month, day] = /^\d{6}(\d{4})(\d\d)(\d\d)\d{3}[\dX]$/.exec(text) ?? []
  if (!year) return false
  const born = new Date(`${year}-${month}-${day}`)
  if (born.getUTCDate() !== Number(day) || born > new Date()) return false
  return [...text].reduce((sum, sign, i) => sum + (sign === 'X' ? 10 : Number(sign)) * 2 ** (17 - i), 0) % 11 === 1
}
