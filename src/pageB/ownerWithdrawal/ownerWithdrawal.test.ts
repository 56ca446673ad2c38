/*
 * Plays an owner's withdrawals to WeChat and Alipay and checks them against the ledger, the
 * requests sent and the page of records. The balance shown at the head and the account that is to
 * receive the money are chosen separately, so the tests set both where it matters. Expected
 * balances are read from the ledger at the moment of comparison and follow the withdrawals made so
 * far. Accounts are unlinked directly in the users table before the page is opened.
 */
import { eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { balance } from '../../../server/ledger'
import { people } from '../../../server/seed'
import { users } from '../../../server/tables'
import { withdrawal } from '../../api/earnings'
import { openOtherApp } from '../../platform/app'
import { toast } from '../../platform/dialogs'
import { goBack } from '../../platform/pages'
import { signInWithWeChat } from '../../platform/signIn'

const page = 'pageB/ownerWithdrawal/ownerWithdrawal'
const left = (paidBy: 'wxpay' | 'alipay') => balance({ wallet: people.owner, earning: 'owner', paidBy })
const head = () => front().querySelector('.balance')!.textContent
const told = () => toast.asked.at(-1)![0]

async function apply(amount: string) {
  await type('请输入提现金额', amount)
  await tap('立即提现')
}

test('an owner looks at both balances, and withdraws from that of the account chosen', async () => {
  // Only these two timers are faked, so that the delay before the page closes can be skipped
  // below.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await open('pageD/ownerEarnings/ownerEarnings', {}, { as: people.owner })
  await tap('提现>>')
  expect(head()).toContain(`微信可提现金额累计（元）查看其它可提现金额${left('wxpay')}`)
  await tap('查看其它可提现金额')
  await tap('支付宝')
  await tap('确定')
  expect(head()).toContain(`支付宝可提现金额累计（元）查看其它可提现金额${left('alipay')}`)

  // A thousands separator makes the amount count as none; it is not cut down to 1.
  await apply('1,234')
  expect(told()).toBe('提现金额不能为空或0')
  await tap('支付宝账户')
  const isTooMuch = async (amount: string) => {
    await apply(amount)
    expect(document.body.textContent).toContain('提现金额大于支付宝账户余额 ，不能提现！')
    await tap('我知道了')
  }
  await isTooMuch('99999999999.005')
  const all = String(left('alipay'))
  // The ledger falls by 1 while the page still shows the old balance. If that was 100, the page
  // lets 100 pass and the server, which has 99, refuses it with another text. Afterwards the page
  // knows the new balance and stops the same amount itself.
  await withdrawal({ userId: people.owner, amount: '1', waystate: 3 }) // on another phone
  await apply(all)
  expect(told()).toBe('提现金额不能大于可提现金额')
  await isTooMuch(all)

  const before = [left('wxpay'), left('alipay')]
  fails(withdrawal, refusal('请稍后再试'))
  await apply('50.5')
  expect([told(), screen().getByPlaceholderText<HTMLInputElement>('请输入提现金额').value]).toEqual(['请稍后再试', '50.5'])
  expect(head()).toContain('支付宝可提现金额')
  // Without a fault the requests get through again; the amount kept in the field after the refusal
  // is simply typed anew.
  fails(withdrawal)
  await apply('50.5')
  expect([told(), sentTo(withdrawal).at(-1)]).toEqual(['申请成功', { userId: people.owner, amount: '50.5', waystate: '3' }])
  // The WeChat balance must stay as it was: the 50.5 comes off the Alipay side alone.
  expect([left('wxpay'), left('alipay')]).toEqual([before[0], before[1]! - 50.5])
  vi.advanceTimersByTime(1500)
  await calm()
  expect(shownPage()).toBe('pageD/ownerEarnings/ownerEarnings')
})

test('who isn’t known to WeChat and Alipay says yes there first, with an account that is nobody else’s', async () => {
  db.update(users).set({ lbAppOpenid: null, lbAlipayId: null }).where(eq(users.id, people.owner)).run()
  await open(page, {}, { as: people.owner })
  // Setting the value from a script fires no event, so the input event is dispatched by hand for
  // the page to notice the name.
  const choose = async (name: string) => {
    const input = document.querySelector<HTMLInputElement>('input[aria-label="其他昵称"]')!
    input.value = name
    input.dispatchEvent(new Event('input'))
    await calm()
    await tap('使用')
  }
  // No amount has been typed yet: the account is asked for first, and the toast about the amount
  // comes only once it is linked.
  await tap('立即提现')
  await tap('远方有风')
  expect(told()).toBe('该微信已绑定其他账号')
  await tap('立即提现')
  await choose('老陈')
  expect(told()).toBe('提现金额不能为空或0')

  await tap('支付宝账户')
  await apply('20')
  await tap('珊姐修车')
  expect(told()).toBe('该支付宝账号已绑定其他用户')
  await apply('20')
  await choose('老陈')
  // Linking Alipay does not send the withdrawal by itself; it takes another tap.
  expect(sentTo(withdrawal)).toEqual([])
  await tap('立即提现')
  expect([told(), sentTo(withdrawal).length]).toEqual(['申请成功', 1])
  expect(db.select().from(users).where(eq(users.id, people.owner)).get()).toMatchObject({ lbWechatNickname: '老陈', lbAlipayNickname: '老陈' })
})

test('whoever leaves while their accounts are looked up is led neither to WeChat nor to Alipay', async () => {
  // The first round stops at the missing WeChat account; the second has one, and so gets as far as
  // the missing Alipay account.
  for (const unknown of [{ lbAppOpenid: null }, { lbAppOpenid: 'wx', lbAlipayId: null }]) {
    db.update(users).set(unknown).where(eq(users.id, people.owner)).run()
    await open('pageD/ownerEarnings/ownerEarnings', {}, { as: people.owner })
    await tap('提现>>')
    await tap('支付宝账户')
    await type('请输入提现金额', '20')
    // The tap is left unawaited so that goBack() runs while its lookups are still under way;
    // awaiting it afterwards lets them finish before the check.
    const tapped = tap('立即提现')
    goBack()
    await tapped
    expect([shownPage(), signInWithWeChat.asked, openOtherApp.asked]).toEqual(['pageD/ownerEarnings/ownerEarnings', [], []])
  }
})

test('the records tell how much has been paid out, and how far the rest is', async () => {
  await open('pageB/withdrawalRecord/withdrawalRecord', {}, { as: people.owner })
  expect(front().textContent).toMatch(/已提现金额: 8000元提现至微信\(已提现\).*\+8000$/)
  await withdrawal({ userId: people.owner, amount: '20', waystate: 3 })
  await open('pageB/withdrawalRecord/withdrawalRecord', {}, { as: people.owner })
  // What has merely been applied for counts in the total too: 8000 + 20 = 8020. The newest record
  // comes first.
  expect(front().textContent).toMatch(/已提现金额: 8020元提现至支付宝\(已申请\).*\+20提现至微信/)
  await open('pageB/withdrawalRecord/withdrawalRecord', {}, { as: people.nurse })
  expect(front().textContent).toBe('提现记录已提现金额: 0元')
})
