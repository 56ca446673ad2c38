import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { payNow } from '../tests/support/phone'
import { post } from '../src/api/endpoint'
import { db } from './database'
import { settle } from './ledger'
import { stepsOf, type Move } from './moves'
import { ledger, payments, purchases, systemMessages, type Purchase } from './tables'

const join = post('/test/join')
const leave = post('/test/leave')

const moves: Move<Purchase, 'rider' | 'organiser'>[] = [
  { from: [1], who: 'rider', by: join, to: 2, owed: ({ lbPayMoney }) => lbPayMoney * 0.9, news: '有人报名' },
  { from: [2], who: 'rider', by: leave, to: 3, news: ({ lbStatus }) => `有人取消，${lbStatus}` },
  { from: [2], who: 'market', by: 'time', to: 4, news: '活动已结束' },
]
const subject = {
  name: '报名',
  table: purchases,
  status: 'lbStatus',
  moves,
  sides: { rider: (record: Purchase) => record.lbRentId, organiser: (record: Purchase) => record.lbUpdateId },
} as const
const { recordBy, step, pay } = stepsOf({
  ...subject,
  settle(record, paid) {
    const shares = record.lbStatus === 3 ? [] : [{ wallet: record.lbUpdateId, earning: 'organiser', purpose: 'price', amount: 7.2 } as const]
    settle({ kind: 'test', recordId: record.id, paidBy: 'wxpay' }, record.lbRentId, shares, paid)
    if (record.lbStatus === 4) throw new Error('fault')
  },
  news: (text, { id }) => ({ type: 18, title: '活动', text, about: { kind: 'test', id } }),
})

const place = (id: string) => db.insert(purchases).values({
  id, lbRentId: 'ann', lbUpdateId: 'bob', earnerId: 'bob', lbVehicleId: '-', lbVehicleName: '', lbRollOutMoney: 8, lbPayMoney: 8,
}).returning().get()
const told = (id: string) => db.select().from(systemMessages).where(eq(systemMessages.recordId, id)).all()
const written = (id: string) => [recordBy(id).lbStatus, told(id).length, db.select().from(ledger).where(eq(ledger.recordId, id)).all().length]

test('of two who pay at once for the same step one has paid, and is told of', async () => {
  const record = place('1')
  const paid = await Promise.all(['a', 'b'].map(no => payNow(pay(record, join, 2, no))))
  expect(paid.sort()).toEqual(['报名状态已变更，请查看最新状态', '支付成功'])
  expect(db.select().from(payments).all()).toMatchObject([{ kind: join.path, amount: 7.2 }])
  expect(told('1')).toMatchObject([{ userId: 'bob', lbMessageMsg: '有人报名', lbMessageMsgtype: 18 }])
})

test('a step that fails at its end, or that nobody has paid for, leaves nothing behind', () => {
  place('2')
  const before = written('2')
  expect(() => step('2', 'rider', join)).toThrow('报名金额已变更，请重新支付')
  expect(written('2')).toEqual(before)
  expect(step('2', 'rider', join, {}, 7.2).lbStatus).toBe(2)
  const joined = written('2')
  expect(() => step('2', 'market', 'time')).toThrow('fault')
  expect(() => step('2', 'organiser', leave)).toThrow('无权查看或操作')
  expect(written('2')).toEqual(joined)
  expect(step('2', 'rider', leave).lbStatus).toBe(3)
  expect(() => step('2', 'rider', leave)).toThrow('报名状态已变更，请查看最新状态')
})

test('a subject whose steps have news must say how they are told', () =>
  expect(() => stepsOf({ ...subject, settle: () => {} })).toThrow('报名'))
