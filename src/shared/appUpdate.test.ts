import { beforeEach, expect, test, vi } from 'vitest'
import { people } from '../../server/seed'
import { calm, fails, open } from '../../tests/support/app'
import { selectAppUpdateInfo } from '../api/home'
import { install, restart } from '../platform/app'
import { toast } from '../platform/dialogs'
import { goBack, openPage } from '../platform/pages'
import { isNewer, updateApp } from './appUpdate'

test.each([
  ['2.6.7', true], ['2.6.10', true], ['2.7.0', true], ['3.0.0', true],
  ['2.6.6', false], ['2.5.9', false], ['2.7', false], ['3', false], ['', false],
])('%s offered to 2.6.6: %s', (offered, newer) => {
  expect(isNewer(offered, '2.6.6')).toBe(newer)
})

const offer = (updateaddress: string, versionnumber = '99.0.0') =>
  fails(selectAppUpdateInfo, { body: { code: 200, message: '', result: { versionnumber, updateaddress } } })

// Not the home tab, which looks for updates itself.
beforeEach(() => open('pages/order/order', {}, { as: people.rider }))

test.each([
  ['a package that others could exchange is not even fetched', 'http://example.com/app.zip', []],
  ['one that can’t be installed', 'https://example.com/app.zip', [['https://example.com/app.zip', '99.0.0']]],
])('%s', async (_, address, installs) => {
  offer(address)
  expect(await updateApp({ asked: true })).toBe(false)
  expect(install.asked).toEqual(installs)
  expect(toast.asked).toEqual([['更新失败']])
})

test('a version that failed is tried again only when the user asks, the next one by itself', async () => {
  const tries = async (version: string, asked = false) => {
    offer('https://example.com/app.zip', version)
    await updateApp({ asked })
    return install.asked.length
  }
  expect([await tries('3.0.0'), await tries('3.0.0'), await tries('3.0.0', true), await tries('3.0.1')]).toEqual([1, 1, 2, 3])
})

test('an installed update restarts the app, but not over a form', async () => {
  offer('https://example.com/app.zip')
  install.answers(true)
  restart.answers(undefined)
  void openPage('pages/index/search')
  await calm()
  vi.useFakeTimers()
  await updateApp({ asked: true })
  expect(toast.asked.at(-1)).toEqual(['更新完成', { icon: 'success', duration: 1000 }])
  await vi.advanceTimersByTimeAsync(1500)
  expect(restart.asked).toHaveLength(0)
  goBack()
  await vi.advanceTimersByTimeAsync(300)
  expect(restart.asked).toHaveLength(1)
})
