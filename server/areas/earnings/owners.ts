import {
  canMoney, ifAlipayAuthorization, ownerEarningsList, record, selectOwnerEarnings, withdrawal,
} from '../../../src/api/earnings'
import { withdrawSumDeposit } from '../../../src/api/vehicle'
import { answer } from '../../answer'
import { balance, earningsOf, type Channel } from '../../ledger'
import { ownerEarnings } from '../../orders/earnings'
import { refuse } from '../../refusal'
import type { Asker } from '../../session'
import { channelOf, withdraw, withdrawalsOf } from '../../withdrawals'

/** What owners have earned with their motorcycles, and have paid out: of each channel what tenants and buyers have paid by it. */

const purseOf = (asker: Asker, userId?: string) => ({ wallet: asker.sender(userId).id, earning: 'owner' } as const)

answer(selectOwnerEarnings, ({ userId }, asker) => {
  const purse = purseOf(asker, userId)
  return { earningsAchieve: balance(purse), earningsAll: earningsOf(purse.wallet, purse.earning), earningsMarch: balance({ ...purse, held: true }) }
})

answer(ownerEarningsList, ({ userId, pageNum, pageSize }, asker) => ownerEarnings(asker.sender(userId).id, pageNum, pageSize))

answer(canMoney, ({ userId }, asker) => {
  const left = (paidBy: Channel) => balance({ ...purseOf(asker, userId), paidBy })
  return { residueEarningsNum: left('wxpay'), residueEarningsNum1: left('alipay') }
})

answer(ifAlipayAuthorization, ({ userId }, asker) => ({ lb_alipay_id: asker.sender(userId).lbAlipayId }))

answer(withdrawal, ({ userId, amount, waystate }, asker) => {
  const channel = channelOf(waystate)
  const { lbAppOpenid, lbAlipayId } = asker.sender(userId)
  if (channel === 'wxpay' && !lbAppOpenid) refuse('请先绑定微信账号')
  if (channel === 'alipay' && !lbAlipayId) refuse('请先授权支付宝账号')
  withdraw({ ...purseOf(asker, userId), paidBy: channel }, amount, channel)
})

answer(withdrawSumDeposit, ({ userId }, asker) => 0 - balance(purseOf(asker, userId), 'withdrawal'))

answer(record, ({ userId }, asker) => withdrawalsOf(asker.sender(userId).id, 'owner').all().map(({ channel, auditstate, createTime, updateTime, amount }) =>
  ({ waystate: channel === 'wxpay' ? 2 : 3, auditstate, createTime, updateTime, amount })))
