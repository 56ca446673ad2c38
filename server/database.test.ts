import { sql } from 'drizzle-orm'
import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { beforeEach, expect, test, vi } from 'vitest'

vi.mock('./settings', async load => {
  const { settings } = await load<typeof import('./settings')>()
  return { settings: { ...settings, inMemory: false } }
})

beforeEach(() => vi.resetModules()) // the database that all tests have is in memory

const reason = { kind: 'test', recordId: '1', purpose: 'price', paidBy: 'wxpay' } as const

test('each change is on the disk before anybody hears of it', async () => {
  const { db } = await import('./database')
  expect(db.get(sql`PRAGMA synchronous`)).toEqual({ synchronous: 2 })
})

test('what fails of a chore is taken back alone, and nobody hears of it', async () => {
  const { db, onceStored } = await import('./database')
  const { doChores, regularly } = await import('./chores')
  const { balance, payIn } = await import('./ledger')
  const failed = vi.spyOn(console, 'error').mockImplementation(() => {})
  const told: number[] = []
  const pay = (wallet: string, amount: number, recordId = '1') => {
    payIn({ wallet }, amount, { ...reason, recordId })
    onceStored(() => told.push(amount))
  }
  const due = { bob: [1, 2, 4], cid: [8], dan: [] as number[] }
  regularly(() => due.bob.splice(0), amount => {
    pay('bob', amount)
    if (amount === 2) throw new Error('fault')
  })
  regularly(() => due.cid.splice(0), amount => {
    pay('cid', amount)
    throw new Error('fault')
  })
  regularly(() => due.dan.splice(0), amount => pay('dan', amount, amount === 32 ? 'x'.repeat(1e6) : '1'))
  doChores()
  expect([told, balance({ wallet: 'bob' }), balance({ wallet: 'cid' }), failed.mock.calls.length]).toEqual([[1, 4], 5, 0, 2])

  // On a full disk SQLite ends the whole transaction, so nothing of it may count as done.
  const { page_count: pages } = db.get<{ page_count: number }>(sql`PRAGMA page_count`)
  db.run(sql.raw(`PRAGMA max_page_count = ${pages}`))
  due.dan.push(16, 32, 64)
  doChores()
  expect([told, balance({ wallet: 'dan' })]).toEqual([[1, 4], 0])
})

test('what a failed commit has taken back isn\'t told as stored', async () => {
  const { db } = await import('./database')
  db.run(sql`PRAGMA foreign_keys = ON`)
  // Looked at by the commit alone, which then ends as on a full disk.
  db.run(sql`CREATE TABLE late (user_id text REFERENCES lb_user DEFERRABLE INITIALLY DEFERRED)`)
  const late = sqliteTable('late', { userId: text('user_id') })
  expect(() => db.insert(late).values({ userId: 'nobody' }).returning().get()).toThrow()
  expect(db.select().from(late).all()).toEqual([])
})
