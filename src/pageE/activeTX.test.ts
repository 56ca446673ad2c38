import { expect, test } from 'vitest'
import { fails, front, open, refusal, screen, sentTo, tap, type } from '../../tests/support/app'
import { people } from '../../server/seed'
import { ApplicationWithdrawal, selectActivityrevenue, Withdrawalrecord } from '../api/activity'
import { toast } from '../platform/dialogs'

test('an organiser asks for what is there, and for an account', async () => {
  await open('pageE/activeTX', { money: '9999' }, { as: people.owner })
  const apply = async (amount: string) => {
    await type('请输入提现金额', amount)
    await tap('立即提现')
    return toast.asked.at(-1)![0]
  }
  for (const amount of ['', '0', '0.00', '-5', '1,234', 'abc']) expect(await apply(amount)).toBe('提现金额不能为空或0')
  expect(await apply('50')).toBe('请选择提现方式')
  await tap('查看其它可提现金额')
  await tap('微信')
  await tap('确定')
  expect(await apply('50')).toBe('请选择提现方式')
  await tap('支付宝账户')
  expect([await apply('200.01'), sentTo(ApplicationWithdrawal)]).toEqual(['提现金额不能大于可提现金额', []])

  fails(ApplicationWithdrawal, refusal('请稍后再试'))
  expect(await apply('200')).toBe('请稍后再试')
  expect(screen().getByPlaceholderText<HTMLInputElement>('请输入提现金额').value).toBe('200')
  fails(ApplicationWithdrawal)
  expect(await apply('200')).toBe('申请成功，等待后台审核')
  expect(sentTo(ApplicationWithdrawal)[1]).toMatchObject({ withdrawalMoney: '200', withdrawalMode: '3' })
  expect(front().querySelector('strong')!.textContent).toBe('0')
})

test('the records tell where it went', async () => {
  await open('pageE/txRcord', {}, { as: people.owner })
  expect(front().textContent).toMatch(/提现至微信.*\+100/)
  await open('pageE/txRcord', {}, { as: people.rider })
  expect(front().textContent).toContain('暂无提现信息')
})

test('the revenue of rides, and of those without any', async () => {
  await open('pageD/activeReturn/index', {}, { as: people.owner })
  expect(front().textContent).toMatch(/200\(元\)可提现金额：.*当前冻结：1240\(元\)/)
  expect(screen().getByText('白河峡谷一日').closest('section')!.textContent).toContain('报名人数：6人报名费用：60元/人缴费总额：360元取消并退款人数：1人取消未退款人数：1人签到人数：3人最终金额：300元')
  await open('pageD/activeReturn/index', {}, { as: people.partner })
  expect(front().textContent).toContain('暂无数据~')
})

test('a list that the answer lacks has no rows, a sum is 0', async () => {
  for (const request of [selectActivityrevenue, Withdrawalrecord]) fails(request, { body: { code: 200, message: '操作成功' } })
  await open('pageE/txRcord', {}, { as: people.owner })
  expect(front().textContent).toContain('暂无提现信息')
  await open('pageD/activeReturn/index', {}, { as: people.owner })
  expect(front().textContent).toContain('暂无数据~')
  fails(selectActivityrevenue, { body: { code: 200, result: [{ staty: '进行中', lb_cycling_activities_type: 2, formcount: null, totalfee: null }] } })
  await open('pageD/activeReturn/index', {}, { as: people.owner })
  expect(front().textContent).toContain('报名人数：0人报名费用：0元/人缴费总额：0元')
})
