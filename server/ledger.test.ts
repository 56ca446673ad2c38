import { expect, test } from 'vitest'
import { balance, earningsOf, payOut, platform, settle, type Channel, type Earning } from './ledger'

test('what somebody has earned is counted by the way it was earned and paid, and a withdrawal takes from that alone', () => {
  const earn = (recordId: string, earning: Earning, paidBy: Channel, amount: number) => settle(
    { kind: 'test', recordId, paidBy }, 'payer', [{ wallet: 'ann', earning, purpose: 'rent', amount }, { wallet: platform, purpose: 'fee', amount: 1 }], amount + 1)
  earn('1', 'owner', 'wxpay', 100)
  earn('2', 'owner', 'alipay', 20.5)
  earn('3', 'partner40', 'alipay', 7)
  payOut({ wallet: 'ann', earning: 'owner' }, 99.9, { kind: 'withdrawal', recordId: '1', purpose: 'withdrawal', paidBy: 'wxpay' })

  const wallet = 'ann'
  const ofOwner = { wallet, earning: 'owner' } as const
  expect([balance({ wallet }), balance(ofOwner), balance({ ...ofOwner, paidBy: 'wxpay' }), balance({ ...ofOwner, paidBy: 'alipay' })]).toEqual([27.6, 20.6, 0.1, 20.5])
  expect([earningsOf(wallet, 'owner'), earningsOf(wallet, 'partner40'), earningsOf(wallet, 'partner10')]).toEqual([120.5, 7, 0])
})

test('money is shared out again, but never more than there is', () => {
  const record = { kind: 'test', recordId: '4', paidBy: 'alipay' } as const
  const share = (amount: number, held = false) => [{ wallet: 'bob', earning: 'organiser', held, purpose: 'rent', amount } as const]
  const standing = () => [true, false].map(held => balance({ wallet: 'bob', earning: 'organiser', held }))
  expect([settle(record, 'payer', share(30, true), 50), standing()]).toEqual([20, [30, 0]])
  expect([settle(record, 'payer', share(12.34)), standing()]).toEqual([17.66, [0, 12.34]])
  expect(() => settle(record, 'payer', share(12.35))).toThrow('lacks 0.01 yuan')
  expect(balance({ wallet: 'payer' })).toBe(0)
})
