import { afterEach, beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => vi.resetModules())
afterEach(() => vi.unstubAllEnvs())

test.each([
  ['PORT', 'abc'],
  ['PORT', '80800'],
  ['MALL_REFUNDS', 'refuse'],
  ['VITE_ENV', 'production'],
])('a wrong %s is refused by its name', async (name, value) => {
  vi.stubEnv(name, value)
  await expect(import('./settings')).rejects.toThrow(`${name} can be`)
})

test('settings that are left empty count as absent', async () => {
  for (const name of ['PORT', 'MALL_REFUNDS', 'VITE_ENV']) vi.stubEnv(name, '')
  expect((await import('./settings')).settings).toMatchObject({ port: 8080, testUserId: undefined })
})
