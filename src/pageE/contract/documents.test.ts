import { expect, test } from 'vitest'
import { front, open, tap } from '../../../tests/support/app'

test.each([
  ['pages/login/APPlogin', '《zu服务协议》', '/html/user_agreement.html?ver=2'],
  ['pages/login/APPlogin', '《Quelmar隐私政策》', '/html/privacy_policy.html'],
  ['pageD/mySet/mySet', '服务协议', '/html/user_agreement.html?ver=2'],
  ['pageD/mySet/mySet', '隐私协议', '/html/privacy_policy.html'],
] as const)('on %s "%s" opens the document of that name', async (page, link, path) => {
  await open(page)
  await tap(link)
  expect(front().querySelector('iframe')?.src).toBe(location.origin + path)
})
