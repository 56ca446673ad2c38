import { queryPartnerWithdrawalSumMoney, selectlbPartnerWithdrawalByUserId } from '../../../src/api/earnings'
import { insertPartnerWithdrawalInfo, selectEarningsById, selectEarningsTypeList, selectPartnerWithdrawalInfo } from '../../../src/api/partner'
import { wholeFen } from '../../../src/shared/money'
import { answer } from '../../answer'
import { balance } from '../../ledger'
import { figuresOf, partnerAsking } from '../../partners'
import { allEarnings, allRates, earningOf, earningsAt } from '../../partners/earnings'
import { refuse } from '../../refusal'
import { mapRows, page, wire } from '../../rows'
import { withdrawals } from '../../tables'
import { channelOf, withdraw, withdrawalsOf } from '../../withdrawals'

/** What area partners have earned, and have paid out: of each rate and channel by itself. */

answer(selectEarningsById, ({ id }, asker) => {
  const partner = partnerAsking(asker, { id })
  return { ...figuresOf(partner), sourceList: allEarnings(partner) }
})

answer(selectEarningsTypeList, ({ id, earningstype, page, size, ...filter }, asker) => earningsAt(earningstype, partnerAsking(asker, { id }), filter, page, size))

answer(selectPartnerWithdrawalInfo, ({ id, earningsType, type }, asker) => {
  const { lbUserId } = partnerAsking(asker, { id })
  const paidBy = type === '2' ? 'alipay' : 'wxpay'
  return { residueEarningsNum: balance({ wallet: lbUserId, earning: earningOf(earningsType), paidBy }), userId: lbUserId }
})

/** Whoever else has signed in to the account only looks on: the money goes to the partner's own WeChat or Alipay. */
answer(insertPartnerWithdrawalInfo, ({ partnerId, userId, amount, earningsType, waystate }, asker) => {
  const { lbUserId: wallet } = partnerAsking(asker, { id: partnerId, lbUserId: userId })
  const { id, lbAlipayId } = asker.sender()
  if (id !== wallet) refuse('只有合伙人本人可以提现')
  const channel = channelOf(waystate, '1')
  if (channel === 'alipay' && !lbAlipayId) refuse('请先授权支付宝账号')
  withdraw({ wallet, earning: earningOf(earningsType), paidBy: channel }, amount, channel)
})

// These two have the record's id under the name of the user's.

answer(queryPartnerWithdrawalSumMoney, ({ userId: id }, asker) => {
  const { lbUserId: wallet } = partnerAsking(asker, { id })
  return { sumMoney: wholeFen(allRates.reduce((sum, earning) => sum - balance({ wallet, earning }, 'withdrawal'), 0)) }
})

answer(selectlbPartnerWithdrawalByUserId, ({ userId: id, pageNum, pageSize }, asker) => mapRows(
  page(withdrawalsOf(partnerAsking(asker, { id }).lbUserId, ...allRates), pageNum, pageSize),
  row => ({ ...wire(withdrawals, row), waystate: row.channel === 'wxpay' ? 1 : 3 })))
