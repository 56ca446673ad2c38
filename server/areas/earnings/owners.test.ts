import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { cookieOf, phone } from '../../../tests/support/phone'
import { canMoney, ownerEarningsList, record, selectOwnerEarnings, withdrawal } from '../../../src/api/earnings'
import { userLogout } from '../../../src/api/user'
import { orderStatus } from '../../../src/shared/orders/orderStatus'
import { app } from '../../app'
import { doChores } from '../../chores'
import { db } from '../../database'
import { payIn } from '../../ledger'
import { people, seed } from '../../seed'
import { settings } from '../../settings'
import { orders, rides, users } from '../../tables'
import { happenAt, minute, now } from '../../time'

beforeAll(seed)

const userId = people.student
const earn = (amount: number, paidBy: 'wxpay' | 'alipay') =>
  payIn({ wallet: userId, earning: 'owner' }, amount, { kind: 'order', recordId: 'x', purpose: 'rent', paidBy })
const link = (accounts: { lbAppOpenid?: string; lbAlipayId?: string }) => db.update(users).set(accounts).where(eq(users.id, userId)).run()

test('an owner’s money is for the owner alone, in whole fen, up to what the channel has brought, to an account that is known', async () => {
  earn(80, 'wxpay')
  earn(30, 'alipay')
  const student = await phone(userId)
  const stranger = await phone(people.nurse)
  for (const request of [selectOwnerEarnings, ownerEarningsList, canMoney, record] as typeof canMoney[]) {
    expect(await stranger(request, { userId })).toMatchObject({ message: '该用户不存在' })
  }
  const ask = async (amount: string, waystate: number, from = student) => (await from(withdrawal, { userId, amount, waystate })).message
  expect([await ask('50', 2), await ask('20', 3)]).toEqual(['请先绑定微信账号', '请先授权支付宝账号'])
  link({ lbAppOpenid: 'w', lbAlipayId: 'a' })
  const none = '提现金额不能为空或0'
  for (const [amount, waystate, refused] of [
    ['', 2, none], ['1e1', 2, none], ['-5', 2, none], ['5,5', 2, none], ['0.99', 2, '提现金额不能低于1元'], ['50', 1, '请选择提现方式'],
    ['80.01', 2, '提现金额不能大于可提现金额'], ['31', 3, '提现金额不能大于可提现金额'],
  ] as const) expect(await ask(amount, waystate)).toBe(refused)
  expect(await ask('50', 2, stranger)).toBe('该用户不存在')

  expect((await student(withdrawal, { userId, amount: '50.004', waystate: 2 })).code).toBe(200)
  expect((await student(canMoney, { userId })).result).toEqual({ residueEarningsNum: 30, residueEarningsNum1: 30 })
  settings.payouts = 'refused'
  happenAt(new Date(now().getTime() + minute), doChores)
  settings.payouts = undefined
  expect((await student(selectOwnerEarnings, { userId })).result).toEqual({ earningsAchieve: 110, earningsAll: 110, earningsMarch: 0 })
  expect((await student(canMoney, { userId })).result).toEqual({ residueEarningsNum: 80, residueEarningsNum1: 30 })
  expect((await student(record, { userId })).result).toEqual([])
})

test('nobody closes an account with money that can still be withdrawn, or is on its way', async () => {
  db.update(orders).set({ lbStatus: orderStatus.completed }).run()
  db.update(rides).set({ overTime: '2026-01-01 00:00:00' }).run()
  const student = await phone(userId)
  const leave = async () => (await student(userLogout, { userId })).message
  link({ lbAppOpenid: 'w' })
  earn(0.99, 'alipay')
  earn(1.99, 'wxpay')
  expect(await leave()).toBe('您还有未提现的车主收益，请先提现')
  await student(withdrawal, { userId, amount: '1', waystate: 2 })
  expect(await leave()).toBe('您还有未到账的提现，暂时不能注销')
  happenAt(new Date(now().getTime() + minute), doChores)
  expect(await student(userLogout, { userId })).toMatchObject({ code: 200 })
})

test('an Alipay account is linked with whoever is signed in, not with whom the address names', async () => {
  const grant = async (nickName: string, cookie: string) => {
    const body = new URLSearchParams({ nickName, address: `https://host/lbUser/selectAliUserLogin?type=1&userId=${people.guide}` })
    return (await app.request('/provider/alipay', { method: 'POST', headers: { cookie }, body })).json()
  }
  const accountOf = (id: string) => db.select().from(users).where(eq(users.id, id)).get()!.lbAlipayId
  const before = accountOf(people.guide)
  expect(await grant('小蓝', await cookieOf(userId))).toMatchObject({ code: 200, result: '' })
  expect(await grant('小绿', '')).toMatchObject({ code: 500 })
  expect([accountOf(userId), accountOf(people.guide)]).toEqual([expect.stringContaining('alipay-'), before])
})
