import { expect, test } from 'vitest'
import { refusedOrganiser, refusedOwner } from './withdrawalRules'

test.each([
  [0, 'wxpay', '提现金额不能为空或0', '提现金额不能为空或0'],
  [0.5, undefined, '请选择提现方式', '提现金额不能低于1元'],
  [1, undefined, '请选择提现方式', '请选择提现方式'],
  [40, 'wxpay', undefined, undefined],
  [40.01, 'wxpay', undefined, ['提现失败', '提现金额大于微信账户余额 ，不能提现！']],
  [60, 'alipay', undefined, undefined],
  [100.01, 'alipay', '提现金额不能大于可提现金额', ['提现失败', '提现金额大于支付宝账户余额 ，不能提现！']],
] as const)('%d yuan to %s, with 40 earned by WeChat and 60 by Alipay', (amount, account, organiser, owner) => {
  expect([refusedOrganiser(amount, account, 100), refusedOwner(amount, account, { wxpay: 40, alipay: 60 })]).toEqual([organiser, owner])
})
