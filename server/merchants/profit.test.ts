import { and, eq, sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { db } from '../database'
import { seed } from '../seed'
import { ledger, orders } from '../tables'

beforeAll(seed)

test('what orders have earned is what their owners’ wallets have got for them', () => {
  const credited = db.select({ id: orders.id, earned: orders.earned, got: sql<number>`sum(${ledger.amount}) / 100.0` }).from(orders)
    .innerJoin(ledger, and(eq(ledger.recordId, orders.id), eq(ledger.kind, 'order'), eq(ledger.wallet, orders.earnerId), eq(ledger.earning, 'owner'), eq(ledger.held, false)))
    .groupBy(orders.id).all()
  expect(credited.length).toBeGreaterThan(20)
  expect(credited.filter(({ earned, got }) => earned !== got)).toEqual([])
})
