import { expect, test } from 'vitest'
import { fails, front, open, refusal, shownPage, tap } from '../../../tests/support/app'
import { FakeSocket } from '../../../tests/support/socket'
import { people } from '../../../server/seed'
import { ifUserLogout, userInfo } from '../../api/user'
import { openPage } from '../../platform/pages'
import { forgetAll } from '../../platform/storage'
import { roleOf } from './profile'

test('shows who is signed in, and starts the chat', async () => {
  await open('pages/mine/mine', {}, { as: people.merchantA })
  expect(front().textContent).toMatch(/北川机车\s*已实名\s*A级商家/)
  expect(FakeSocket.all.map(({ url }) => url.replace(/.*\//, ''))).toEqual([`mt${people.merchantA}`])
})

test('whoever is not verified is led to the form', async () => {
  await open('pages/mine/mine', {}, { as: people.unverified })
  await tap('未实名认证')
  await tap('立即认证')
  expect(openPage.asked).toEqual([['pageA/map/attestationId']])
})

test.each([
  ['nobody is signed in', () => forgetAll()],
  ['the profile is refused', () => fails(userInfo, refusal('未找到该用户'))],
  ['the account was deleted on another phone', () => fails(ifUserLogout, { body: { code: 200, result: { ifUserLogout: 2 } } })],
])('when %s the sign-in page takes over', async (_, happens) => {
  await open('pages/order/order', {}, { as: people.rider })
  happens()
  await tap('我的')
  expect(shownPage()).toBe('pages/login/APPlogin')
})

test('without a network it stays, and tries again when asked to', async () => {
  await open('pages/order/order', {}, { as: people.rider })
  fails(userInfo, 'offline')
  await tap('我的')
  expect(front().textContent).not.toContain('远方有风')
  fails(userInfo, { body: { code: 200, result: { lbNickname: '远方有风' } } })
  await tap('加载失败，点击重试')
  expect(front().textContent).toContain('远方有风')
})

test('a role is shown for merchants of a known grade and for partners', () => {
  const roles = [[1, 1], [2, 1], [2, 2], [2, 3], [2, null], [2, 4], [3, null]] as const
  expect(roles.map(([lbIfMerchant, lbMerchantGrade]) => roleOf({ lbIfMerchant, lbMerchantGrade })))
    .toEqual(['', 'A级商家', 'B级商家', 'C级商家', '', '', '区域合伙人'])
})
