/*
 * Checks through signed-in phones that the earnings requests agree with each other and keep to
 * their period. The setup puts the same orders under one branch and one clerk, so that a store's
 * sum and a person's sum must be equal. The tests then compare the answers with one another
 * instead of with fixed amounts.
 */
import { and, eq, isNotNull } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { selectByMerchantId, selectEmployeeByLeaseProfit, selectMerchantByLeaseProfit } from '../../../src/api/merchant'
import { newDate } from '../../../src/shared/newDate'
import { db } from '../../database'
import { branchId, people, seed } from '../../seed'
import { merchantEmployees, orders } from '../../tables'

const always = { beginTime: '', endTime: '' }
const paging = { pageNo: 0, pageSize: 10 }

/** The clerk has published what the head store's motorcycles have brought. */
beforeAll(() => {
  seed()
  // Store and publisher are set on the same rows. If only one were, the two sums would cover
  // different orders.
  db.update(orders).set({ storeId: branchId, publisherId: people.clerk }).where(and(eq(orders.earnerId, people.merchantA), isNotNull(orders.earnedTime))).run()
})

test('store, person and staff list name the same sum; who is removed sees nothing of it', async () => {
  const [owner, clerk] = [await phone(people.merchantA), await phone(people.clerk)]
  const { profitRevenue, profitList } = (await owner(selectMerchantByLeaseProfit, { merchantId: branchId, ...always })).result
  // A function, because the same question is asked again after the clerk is removed.
  const own = async () => (await clerk(selectEmployeeByLeaseProfit, { userId: people.clerk, ...paging })).result
  const staff = (await owner(selectByMerchantId, { merchantId: branchId, ...paging })).result.employeeList.list
  expect(profitRevenue).toBeGreaterThan(0)
  // In the staff list `profitCount` is a sum of money; in the person's own answer the same key is
  // the number of entries.
  expect([(await own()).profitRevenue, staff.find(({ user_id }) => user_id === people.clerk)!.profitCount]).toEqual([profitRevenue, profitRevenue])
  expect((await own()).profitCount).toBe(profitList.length)

  // The orders still name the clerk as publisher, so the zeros come from the missing place in a
  // store, not from missing orders.
  db.delete(merchantEmployees).where(eq(merchantEmployees.userId, people.clerk)).run()
  expect(await own()).toEqual({ profitRevenue: 0, profitCount: 0, profitList: [] })
})

test('the last day of a period counts whole; what is no time is no limit', async () => {
  const owner = await phone(people.merchantA)
  const listed = async (beginTime: string, endTime: string) => (await owner(selectMerchantByLeaseProfit, { merchantId: branchId, beginTime, endTime })).result.profitList
  const all = await listed('', '')
  const day = all[1]!.create_time.slice(0, 10)
  const midnight = String(newDate(day).getTime())
  // Both limits are the same midnight. The end is moved on by one day, so exactly that day's rows
  // remain.
  expect(await listed(midnight, midnight)).toEqual(all.filter(row => row.create_time.startsWith(day)))
  // A text with a letter, one with a sign and one of 40 digits all fail the pattern of 1 to 13
  // digits.
  for (const odd of ['2026年', '-1', '9'.repeat(40)]) expect(await listed(odd, odd)).toEqual(all)
})
