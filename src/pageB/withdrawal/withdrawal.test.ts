/*
 * Withdraws an area partner's earnings from a balance picked by rate and channel, and checks the
 * lookup, the request and the ledger. The page looks a balance up only after a pause, so later()
 * moves the faked clock on before the result is read. A second test covers the consent that Alipay
 * needs from whoever is signed in.
 */
import { eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { balance } from '../../../server/ledger'
import { partnerId, people } from '../../../server/seed'
import { users } from '../../../server/tables'
import { ifAlipayAuthorization } from '../../api/earnings'
import { insertPartnerWithdrawalInfo, selectPartnerWithdrawalInfo } from '../../api/partner'
import { toast } from '../../platform/dialogs'
import { pickColumns } from '../../platform/pickers'

const page = 'pageB/withdrawal/withdrawal'
const told = () => toast.asked.at(-1)?.[0]
const head = () => front().querySelector('.balance')!.textContent
const left = (earning: 'partner5' | 'partner40', paidBy: 'wxpay' | 'alipay') => balance({ wallet: people.partner, earning, paidBy })

/**
 * Both numbers are picker positions: rate 0 is 5% and 2 is 40%, channel 0 is WeChat and 1 is
 * Alipay. So (2, 0) is sent as earningsType '3' and type '1'.
 */
async function lookAt(rate: number, channel: number) {
  pickColumns.answers([rate, channel])
  await tap('查看其它可提现金额')
}
async function later() {
  vi.advanceTimersByTime(1000)
  await calm()
}
async function apply(amount: string) {
  await type('请输入提现金额', amount)
  await tap('立即提现')
  return told()
}

test('a partner withdraws from the balance that has been looked at', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await open(page, {}, { as: people.partner, partnerId })
  // Until a balance has been looked up there is nothing to withdraw from, so even 10 is too much.
  expect(await apply('10')).toBe('提现金额不能大于可提现金额')
  // The picker is closed without a choice, which must not lead to a lookup.
  pickColumns.answers(undefined)
  await tap('查看其它可提现金额')
  // Overtaken by the next choice before the pause is over, so a single request goes out, for the
  // last one.
  await lookAt(0, 1)
  await lookAt(2, 0)
  expect(await apply('10')).toBe('提现金额不能大于可提现金额')
  await later()
  expect(sentTo(selectPartnerWithdrawalInfo)).toEqual([{ id: partnerId, earningsType: '3', type: '1' }])
  expect(head()).toContain(`40%收益 微信\n可提现金额累计（元）查看其它可提现金额${left('partner40', 'wxpay')}`)
  // The chosen rate and channel must outlast a reload, and the balance is then fetched again.
  await reload()
  await later()
  expect(head()).toContain(String(left('partner40', 'wxpay')))

  const before = left('partner40', 'wxpay')
  fails(insertPartnerWithdrawalInfo, refusal('请稍后再试'))
  expect(await apply('10')).toBe('请稍后再试')
  fails(insertPartnerWithdrawalInfo)
  await later()
  expect(await apply('10')).toBe('提现成功')
  // A second tap straight after the success changes nothing: the toast is the same and the ledger
  // falls by 10 once, not twice.
  await tap('立即提现')
  expect(told()).toBe('提现成功')
  expect(sentTo(insertPartnerWithdrawalInfo).at(-1)).toEqual({ userId: people.partner, partnerId, amount: '10', earningsType: '3', waystate: '1' })
  expect([screen().getByPlaceholderText<HTMLInputElement>('请输入提现金额').value, left('partner40', 'wxpay')]).toEqual(['', before - 10])
  await later()
  expect(head()).toContain(String(before - 10))
  await tap('提现记录')
  // The 10 just applied for and the 30 paid out earlier add up to 40.
  expect(front().textContent).toMatch(/已提现金额: 40元提现至微信\(已申请\).*\+10提现至微信\(已提现\).*\+30/)
  expect(shownPage()).toBe('pageE/txrecord/txrecord')
})

test('a withdrawal to Alipay waits until whoever is signed in to the app has said yes there', async () => {
  // A fixed balance of 50, so that the 5 below passes the page's check whoever is signed in.
  fails(selectPartnerWithdrawalInfo, { body: { code: 200, result: { residueEarningsNum: '50.00', userId: people.partner } } })
  const applyAs = async (as: string, lbAlipayId: string | null) => {
    db.update(users).set({ lbAlipayId }).where(eq(users.id, as)).run()
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    await open(page, {}, { as, partnerId })
    await lookAt(2, 1)
    await later()
    // The fake clock is needed only for the lookup's pause.
    vi.useRealTimers()
    await tap('支付宝账户')
    await apply('5')
    return [sentTo(ifAlipayAuthorization), sentTo(insertPartnerWithdrawalInfo).length, document.body.textContent.includes('支付宝授权')]
  }
  expect(await applyAs(people.partner, null)).toEqual([[{ userId: people.partner }], 0, true])
  expect(await applyAs(people.rider, null)).toEqual([[{ userId: people.rider }], 0, true])
  // With an Alipay id the rider gets past the consent and one withdrawal is sent, but the server
  // turns it down because the wallet is the partner's.
  expect(await applyAs(people.rider, '2088')).toEqual([[{ userId: people.rider }], 1, false])
  expect(told()).toBe('只有合伙人本人可以提现')
})
