/** This build's number in the review of the iOS store. */
const versionnum = 228

/** WeChat and Alipay are not offered to those who review the build. */
export const offersOtherWays = (platform: 'ios' | 'android', audit?: { audittype: number; versionnum: number }) =>
  platform === 'android' || audit?.audittype === 1 && audit.versionnum !== versionnum

/** Whoever recommended the app left a user id on the clipboard; all else that lies there is the user's own business. */
export const isReferrer = (copied: string) => /^\d{1,19}$/.test(copied)
