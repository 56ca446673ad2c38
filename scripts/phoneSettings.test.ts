import { expect, test, vi } from 'vitest'
import { meanings, phoneSettings } from './phoneSettings.ts'

test.each([
  ['OPERATOR_NAME', ' '],
  ['APP_SCHEME', '摩托'],
  ['VITE_SVC_URL', 'https://api.example.cn/'],
  ['VITE_MAP_URL', 'map.example.cn'],
  ['VITE_CHAT_HOST', 'ws://chat.example.cn'],
  ['VITE_WECHAT_UNIVERSAL_LINK', 'http://link.example.cn/app/'],
  ['VITE_ALIPAY_LINK', ''],
  ['VITE_ALIPAY_LINK_IOS', 'alipay://platformapi/startapp?appId=20000067'],
  ['VITE_ALIPAY_PERMISSION_URL', 'https://openauth.example.cn/authorise.htm?scope=auth_user'],
])('%s can\'t be "%s"', (name, wrong) => {
  const right = {
    ...meanings, APP_ID: 'cn.example.app', APP_SCHEME: 'exampleapp', VITE_SVC_URL: 'https://api.example.cn', VITE_CHAT_HOST: 'chat.example.cn:8080',
    VITE_MAP_URL: 'https://map.example.cn', VITE_WECHAT_UNIVERSAL_LINK: 'https://link.example.cn/app/',
    VITE_ALIPAY_LINK: undefined, VITE_ALIPAY_LINK_IOS: 'alipay://platformapi/startapp?appId=20000067&url=', VITE_ALIPAY_PERMISSION_URL: undefined,
  }
  for (const [key, value] of Object.entries(right)) vi.stubEnv(key, value)
  phoneSettings()
  vi.stubEnv(name, wrong)
  expect(phoneSettings).toThrow(`settings:\n  ${name}: `)
})
