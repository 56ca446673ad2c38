import { randomInt } from 'node:crypto'
import { eq } from 'drizzle-orm'
import { fundAuthOrderAppFreeze } from '../../../src/api/order'
import { updateAliUserId, zhimaAuthInfoAuthqueryRequest } from '../../../src/api/user'
import { answer } from '../../answer'
import { db } from '../../database'
import { linkAlipay } from '../../people/linkedAccounts'
import { onPaid, paymentOrder, vouched } from '../../provider'
import { refuse } from '../../refusal'
import type { Asker } from '../../session'
import { users } from '../../tables'

// Name and picture are Alipay's own, whatever the phone says.
answer(updateAliUserId, ({ userId, aliUserId }, asker) => {
  linkAlipay(asker.sender(userId), vouched(asker.context, aliUserId) ?? refuse('授权已失效，请重试'))
})

function withAlipay(asker: Asker, aliUserId = '') {
  const user = asker.sender()
  return user.lbAlipayId === aliUserId ? user : refuse('请先授权支付宝账号')
}

answer(zhimaAuthInfoAuthqueryRequest, ({ aliUserId }, asker) => void withAlipay(asker, aliUserId))

answer(fundAuthOrderAppFreeze, ({ aliUserId }, asker) => {
  const user = withAlipay(asker, aliUserId)
  if (user.lbIfSesameAuthentication === 2) refuse('您已完成芝麻信用认证')
  return { orderInfo: paymentOrder({ kind: 'credit', orderNo: user.id, amount: 1, subject: '芝麻信用授权，冻结金额' }) }
})

// The yuan stays frozen in the rider's own Alipay account: none comes into the market.
onPaid('credit', userId => {
  db.update(users).set({ lbIfSesameAuthentication: 2, lbSesameCredit: randomInt(600, 800) }).where(eq(users.id, userId)).run()
})
