import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { balance } from '../ledger'
import { people, seed } from '../seed'
import { orders } from '../tables'
import { ownerEarnings, rentalEarnings } from './earnings'

beforeAll(seed)

test('the rows of an owner add up to what is free in the wallet, page by page', () => {
  for (const wallet of [people.owner, people.merchantA]) {
    const { total, list } = ownerEarnings(wallet, '0', '1000')
    expect([list.length, list.reduce((sum, row) => sum + row.totalgold, 0).toFixed(2)]).toEqual([total, balance({ wallet, earning: 'owner' }).toFixed(2)])
    expect([0, 1, 2].flatMap(number => ownerEarnings(wallet, String(number), '4').list)).toEqual(list.slice(0, 12))
  }
})

test('what rentals have brought is listed by who rented them out, and when', () => {
  const isOwners = eq(orders.publisherId, people.owner)
  const all = rentalEarnings(isOwners)
  expect(all.profitList.map(row => row.ordernum)).toEqual(ownerEarnings(people.owner, '0', '1000').list.filter(row => row.cartype === 1).map(row => row.ordernum))
  const [last, ...earlier] = all.profitList
  const period = { end: last!.create_time, pageNo: '0', pageSize: '2' }
  expect(rentalEarnings(isOwners, period)).toEqual({
    profitRevenue: all.profitRevenue - last!.totalgold, profitCount: earlier.length, profitList: earlier.slice(0, 2),
  })
  expect(rentalEarnings(isOwners, { begin: last!.create_time }).profitList).toEqual([last])
})
