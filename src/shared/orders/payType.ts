import type { PaymentProvider } from '../../platform/payment'

/** The codes of the ways to pay, in requests and records. Old records have 1 for WeChat's mini-program. */
export const payTypeOf = (provider: PaymentProvider) => provider === 'alipay' ? 2 : 3
export const providerOf = (payType: number | null): PaymentProvider => payType === 2 ? 'alipay' : 'wxpay'
