import { afterEach, beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => vi.resetModules())
afterEach(() => vi.unstubAllEnvs())

test.each([
  ['PORT', 'abc'],
  ['PORT', '80800'],
  ['MALL_REFUNDS', 'refuse'],
  ['VITE_ENV', 'production'],
  ['TZ', 'Asia/Shangai'],
])('a wrong %s is refused by its name', async (name, value) => {
  vi.stubEnv(name, value)
  await expect(import('./settings')).rejects.toThrow(`${name} can be`)
})

test('settings that are left empty count as absent', async () => {
  for (const name of ['PORT', 'MALL_REFUNDS', 'VITE_ENV']) vi.stubEnv(name, '')
  expect((await import('./settings')).settings).toMatchObject({ port: 8080, testUserId: undefined })
})

test.skipIf(process.platform === 'win32')('a time zone can be written in every form that Node understands', async () => {
  const hours = []
  for (const zone of ['Asia/Shanghai', ':Asia/Shanghai', 'CST-8', 'UTC0', 'Africa/Accra']) {
    vi.stubEnv('TZ', zone)
    vi.resetModules()
    await import('./settings')
    hours.push(new Date(0).getHours())
  }
  expect(hours).toEqual([8, 8, 8, 0, 0])
})
