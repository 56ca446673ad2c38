import type { PaymentProvider } from '../../platform/payment'
import type { Refused } from './withdrawal'

/** Why each purse refuses a withdrawal; an amount that was none is NaN. */

const nameOf = (account: PaymentProvider) => account === 'wxpay' ? '微信' : '支付宝'

export const refusedOrganiser = (amount: number, account: PaymentProvider | undefined, balance: number): Refused =>
  !amount ? '提现金额不能为空或0'
  : !account ? '请选择提现方式'
  : amount > balance ? '提现金额不能大于可提现金额' : undefined

export const refusedOwner = (amount: number, account: PaymentProvider | undefined, balances: Record<PaymentProvider, number>): Refused =>
  !amount ? '提现金额不能为空或0'
  : amount < 1 ? '提现金额不能低于1元'
  : !account ? '请选择提现方式'
  : amount > balances[account] ? ['提现失败', `提现金额大于${nameOf(account)}账户余额 ，不能提现！`] : undefined

/** A partner looks at one balance at a time, and can withdraw only that one. */
export const refusedPartner = (amount: number, account: PaymentProvider | undefined, shown: { channel: PaymentProvider; balance: number }): Refused =>
  Number.isNaN(amount) ? '提现金额不能为空'
  : !amount ? '提现金额不能为0'
  : amount < 1 ? '提现金额不能小于1'
  : account !== shown.channel ? `当前可提现金额为${nameOf(shown.channel)}账户，请更换提现方式`
  : amount > shown.balance ? '提现金额不能大于可提现金额' : undefined
