import { generateKeyPairSync } from 'node:crypto'
import { meanings } from '../../scripts/phoneSettings.ts'

/** A pair of keys for updates. */
export function newKeys() {
  const { publicKey: UPDATE_PUBLIC_KEY, privateKey: UPDATE_PRIVATE_KEY } = generateKeyPairSync('rsa', {
    modulusLength: 2048,
    publicKeyEncoding: { type: 'spki', format: 'pem' },
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
  })
  return { UPDATE_PUBLIC_KEY, UPDATE_PRIVATE_KEY }
}

/** Settings that the app can be built with for phones. */
export const rightSettings = {
  ...meanings,
  APP_ID: 'cn.example.app',
  APP_SCHEME: 'exampleapp',
  VITE_SVC_URL: 'http://api.example.cn',
  VITE_CONTEXT_PATH: 'jeecg-boots',
  VITE_CHAT_HOST: 'chat.example.cn:8080',
  VITE_MAP_URL: 'https://map.example.cn',
  VITE_ALIPAY_APP_ID: '2021000000000000',
  VITE_WECHAT_APP_ID: 'wx0123456789abcdef',
  VITE_WECHAT_UNIVERSAL_LINK: 'https://link.example.cn/app/',
  VITE_WECHAT_CODE_URL: 'https://api.example.cn/wechat',
  VITE_MINI_PROGRAM_ID: 'gh_0123456789ab',
  VITE_SHARE_URL: 'https://www.example.cn/',
  VITE_SHARE_PICTURE: 'https://www.example.cn/share.png',
  VITE_DISCOUNT_BANNER: 'https://www.example.cn/discount.png',
  VITE_LONG_RENT_PICTURE: 'https://www.example.cn/long-rent.png',
  VITE_ARTICLE_URL: 'https://www.example.cn/article.html',
  VITE_PARTNER_ARTICLE_URL: 'https://www.example.cn/partners.html',
  ...newKeys(),
}
