/** Refusals that pages know by their words. */

/** A vehicle's licence picture is unclear: the vehicle is stored all the same, and the publishing pages have their own notice. */
export const licenceReview = '行驶证错误/不清晰，本台车辆将由平台工作人员审核！'
export const needsRealName = '您还没有实名认证请先实名认证'

/** To the merchants' pages alone. */
export const realNameForMerchant = '您未进行实名认证，请实名认证之后再创建/加入商家'
