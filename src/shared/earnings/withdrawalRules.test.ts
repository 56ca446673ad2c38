import { expect, test } from 'vitest'
import { refusedOrganiser, refusedOwner, refusedPartner } from './withdrawalRules'

const none = '提现金额不能为空或0'
const tooMuch = (name: string) => ['提现失败', `提现金额大于${name}账户余额 ，不能提现！`]

test.each([
  [NaN, 'wxpay', none, none, '提现金额不能为空'],
  [0, 'wxpay', none, none, '提现金额不能为0'],
  [0.5, undefined, '请选择提现方式', '提现金额不能低于1元', '提现金额不能小于1'],
  [1, undefined, '请选择提现方式', '请选择提现方式', '当前可提现金额为微信账户，请更换提现方式'],
  [40, 'wxpay', undefined, undefined, undefined],
  [40.01, 'wxpay', undefined, tooMuch('微信'), '提现金额不能大于可提现金额'],
  [60, 'alipay', undefined, undefined, '当前可提现金额为微信账户，请更换提现方式'],
  [100.01, 'alipay', '提现金额不能大于可提现金额', tooMuch('支付宝'), '当前可提现金额为微信账户，请更换提现方式'],
] as const)('%d yuan to %s, with 40 earned by WeChat and 60 by Alipay', (amount, account, organiser, owner, partner) => {
  expect([refusedOrganiser(amount, account, 100), refusedOwner(amount, account, { wxpay: 40, alipay: 60 })]).toEqual([organiser, owner])
  expect(refusedPartner(amount, account, { channel: 'wxpay', balance: 40 })).toBe(partner)
})
