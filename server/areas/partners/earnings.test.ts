import { and, eq } from 'drizzle-orm'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { partnersPhone } from '../../../tests/support/phone'
import { queryPartnerWithdrawalSumMoney, selectlbPartnerWithdrawalByUserId } from '../../../src/api/earnings'
import { insertPartnerWithdrawalInfo, selectEarningsById, selectEarningsTypeList, selectPartnerWithdrawalInfo } from '../../../src/api/partner'
import { wholeFen } from '../../../src/shared/money'
import { db } from '../../database'
import { earningsOf } from '../../ledger'
import { partnerId, people, seed } from '../../seed'
import { ledger, orders, users } from '../../tables'

beforeAll(seed)

let partner: Awaited<ReturnType<typeof partnersPhone>>
beforeEach(async () => { partner = await partnersPhone(people.partner, partnerId) })

const all = { id: partnerId, page: 1, size: 10, stateTime: '', endTime: '', cityName: '' }
const rowsAt = async (earningstype: number, filter = {}) => (await partner(selectEarningsTypeList, { ...all, earningstype, ...filter })).result!.list

test('every fen that a partner has earned is in a row, and each row in the list of its rate', async () => {
  const { sourceList } = (await partner(selectEarningsById, { id: partnerId })).result
  for (const [n, earning] of (['partner5', 'partner10', 'partner40'] as const).entries()) {
    const { total, list: rows } = (await partner(selectEarningsTypeList, { ...all, earningstype: n + 1 })).result!
    expect(rows.length).toBeGreaterThan(0)
    expect(rows).toHaveLength(total)
    expect(rows).toEqual(sourceList.filter(row => row.earningstype === n + 1))
    expect(wholeFen(rows.reduce((sum, row) => sum + row.totalearnings, 0))).toBe(earningsOf(people.partner, earning))
  }
})

test('a rate’s list is narrowed by the day that a rental begins and by the motorcycle’s city; what was charged later has its own lines', async () => {
  const [last, ...others] = await rowsAt(3)
  const day = last!.renttime.slice(0, 10)
  expect(await rowsAt(3, { stateTime: day, endTime: day })).toEqual([last])
  expect(await rowsAt(3, { endTime: others[0]!.renttime.slice(0, 10) })).toEqual(others)
  const [inHangzhou, elsewhere] = [await rowsAt(3, { cityName: '杭州市' }), await rowsAt(3, { cityName: '北京市' })]
  expect([inHangzhou.length, elsewhere.some(row => row.ordernumber === inHangzhou[0]!.ordernumber)]).toEqual([1, false])

  for (const [lbIfOvertimeOutrange, charged] of [[2, { overfee: 68, supermileage: 0 }], [3, { overfee: 0, supermileage: 68 }]] as const) {
    db.update(orders).set({ lbIfOvertimeOutrange, lbIfOvertimeOutrangeMoney: 68 }).where(eq(orders.lbOrderNo, last!.ordernumber)).run()
    expect((await rowsAt(3))[0]).toEqual({ ...last, ...charged })
  }
})

const left = async (earningsType: number, type: number) => (await partner(selectPartnerWithdrawalInfo, { id: partnerId, earningsType, type })).result.residueEarningsNum
const ask = { userId: people.partner, partnerId, amount: '5', earningsType: 3, waystate: 1 }

test('a partner withdraws from one rate and channel, and nobody else does', async () => {
  db.update(ledger).set({ paidBy: 'alipay' }).where(and(eq(ledger.wallet, people.partner), eq(ledger.earning, 'partner5'))).run()
  db.update(users).set({ lbAlipayId: null }).where(eq(users.id, people.partner)).run()
  const helper = await partnersPhone(people.rider, partnerId)
  const inWeChat = await left(3, 1)
  for (const [change, message, from = partner] of [
    [{}, '只有合伙人本人可以提现', helper], [{ userId: people.rider }, '无权查看或操作'], [{ partnerId: '1502' }, '无权查看或操作'],
    [{ earningsType: 4 }, '请选择收益类型'], [{ waystate: 2 }, '请选择提现方式'], [{ waystate: 3 }, '请先授权支付宝账号'],
    [{ amount: '0.99' }, '提现金额不能低于1元'], [{ amount: wholeFen(inWeChat + 0.01) }, '提现金额不能大于可提现金额'], [{ earningsType: 1 }, '提现金额不能大于可提现金额'],
  ] as const) {
    expect(await from(insertPartnerWithdrawalInfo, { ...ask, ...change })).toMatchObject({ code: 500, message })
  }

  const before = [inWeChat, await left(3, 2), await left(1, 2)]
  const { sumMoney } = (await partner(queryPartnerWithdrawalSumMoney, { userId: partnerId })).result
  db.update(users).set({ lbAlipayId: 'a' }).where(eq(users.id, people.partner)).run()
  await partner(insertPartnerWithdrawalInfo, ask)
  await partner(insertPartnerWithdrawalInfo, { ...ask, amount: '2.5', earningsType: 1, waystate: 3 })
  expect([await left(3, 1), await left(3, 2), await left(1, 2)]).toEqual([wholeFen(before[0]! - 5), before[1], wholeFen(before[2]! - 2.5)])
  expect((await partner(queryPartnerWithdrawalSumMoney, { userId: partnerId })).result).toEqual({ sumMoney: sumMoney + 7.5 })
  expect((await partner(selectlbPartnerWithdrawalByUserId, { userId: partnerId, pageNum: 0, pageSize: 2 })).result)
    .toMatchObject({ total: 3, list: [{ waystate: 3, amount: 2.5, auditstate: 1 }, { waystate: 1, amount: 5, auditstate: 1 }] })
})
