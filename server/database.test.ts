import { fsyncSync } from 'node:fs'
import { expect, test, vi } from 'vitest'

vi.mock('node:fs', { spy: true })
vi.mock('./settings', async load => {
  const { settings } = await load<typeof import('./settings')>()
  return { settings: { ...settings, inMemory: false } }
})

test('money is on the disk before anybody hears of it; nothing else waits for the disk', async () => {
  vi.resetModules() // the database that all tests have is in memory
  const { onceStored, together } = await import('./database')
  const { payIn } = await import('./ledger')
  const written: number[] = []
  const tell = () => onceStored(() => written.push(vi.mocked(fsyncSync).mock.calls.length))
  together(tell)
  together(() => {
    tell()
    together(() => payIn({ wallet: 'ann' }, 5, { kind: 'test', recordId: '1', purpose: 'price', paidBy: 'wxpay' }))
  })
  together(tell)
  expect(written).toEqual([0, 1, 1])
})
