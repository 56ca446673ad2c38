import { resolve } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => vi.resetModules())
afterEach(() => vi.unstubAllEnvs())

test.each([
  ['PORT', 'abc'],
  ['PORT', '80800'],
  ['MALL_REFUNDS', 'refuse'],
  ['VITE_ENV', 'production'],
  ['TZ', 'Asia/Shangai'],
  ['VITE_SVC_URL', 'api.example.cn'],
  ['VITE_CHAT_HOST', 'https://chat.example.cn'],
])('a wrong %s is refused by its name', async (name, value) => {
  vi.stubEnv(name, value)
  await expect(import('./settings')).rejects.toThrow(`${name} can be`)
})

test('settings that are left empty count as absent', async () => {
  vi.stubEnv('VITEST', undefined)
  for (const name of ['PORT', 'MALL_REFUNDS', 'VITE_ENV', 'DATA_FOLDER']) vi.stubEnv(name, '')
  expect((await import('./settings')).settings).toMatchObject({ port: 8080, testUserId: undefined, dataFolder: resolve('data') })
})

test('the data folder that is set is not for tests, which remove theirs in the end', async () => {
  vi.stubEnv('DATA_FOLDER', 'market')
  expect((await import('./settings')).settings.dataFolder).not.toBe(resolve('market'))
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
