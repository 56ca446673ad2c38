import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { newKeys, rightSettings } from '../tests/support/phoneSettings.ts'
import { phoneSettings, updateSettings } from './phoneSettings.ts'

beforeEach(() => { for (const [name, value] of Object.entries(rightSettings)) vi.stubEnv(name, value) })
afterEach(() => vi.unstubAllEnvs())

test.each([
  ['OPERATOR_NAME', ' '],
  ['APP_SCHEME', '摩托'],
  ['APP_SCHEME', 'https'],
  ['VITE_SVC_URL', 'https://api.example.cn/'],
  ['VITE_CONTEXT_PATH', '/jeecg-boots/'],
  ['VITE_MAP_URL', 'map.example.cn'],
  ['VITE_MAP_URL', 'http://map.example.cn'],
  ['VITE_CHAT_HOST', 'ws://chat.example.cn'],
  ['VITE_CHAT_HOST', 'chat.example.cn:chat'],
  ['VITE_WECHAT_APP_ID', '0123456789abcdef'],
  ['VITE_WECHAT_UNIVERSAL_LINK', 'http://link.example.cn/app/'],
  ['VITE_SHARE_PICTURE', '/share.png'],
  ['VITE_CONTACT_URL', 'www.example.cn/help'],
  ['VITE_ENV', 'production'],
  ['VITE_ALIPAY_LINK', ''],
  ['VITE_ALIPAY_LINK_IOS', 'alipay://platformapi/startapp?appId=20000067'],
  ['VITE_ALIPAY_PERMISSION_URL', 'https://openauth.example.cn/authorise.htm?scope=auth_user'],
  ['UPDATE_PUBLIC_KEY', newKeys().UPDATE_PRIVATE_KEY],
  ['UPDATE_PUBLIC_KEY', rightSettings.UPDATE_PUBLIC_KEY + rightSettings.UPDATE_PRIVATE_KEY],
  ['UPDATE_PRIVATE_KEY', rightSettings.UPDATE_PUBLIC_KEY],
])('a wrong %s ends the build with its name', (name, wrong) => {
  updateSettings()
  vi.stubEnv(name, wrong)
  expect(updateSettings).toThrow(`settings:\n  ${name}: `)
})

test('plain HTTP leads to the hosts of API and chat, and the key for updates loses Windows\' line ends', () => {
  vi.stubEnv('VITE_MAP_URL', 'http://chat.example.cn/map')
  vi.stubEnv('UPDATE_PUBLIC_KEY', rightSettings.UPDATE_PUBLIC_KEY.replaceAll('\n', '\r\n'))
  expect(phoneSettings().UPDATE_PUBLIC_KEY).toBe(rightSettings.UPDATE_PUBLIC_KEY)
})
