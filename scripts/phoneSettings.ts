import { createPrivateKey, createPublicKey } from 'node:crypto'

/** What an app for phones can't do without: in a browser these have defaults that lead to the host of the page, or none. */
export const meanings = {
  APP_ID: 'the app\'s id in the stores, like cn.example.app',
  APP_SCHEME: 'the scheme of the links that open the app, which Alipay comes back by, like exampleapp',
  VITE_SVC_URL: 'base address of the back end, without a "/" at the end',
  VITE_CHAT_HOST: 'host of the chat socket, with its port if it has one',
  VITE_MAP_URL: 'https address of the map web service, without a "/" at the end',
  VITE_MAP_API_KEY: 'key for the map web service',
  VITE_ALIPAY_APP_ID: 'id of the operator\'s application at Alipay, all digits',
  VITE_WECHAT_APP_ID: 'id of the app at WeChat, which begins with "wx"',
  VITE_WECHAT_UNIVERSAL_LINK: 'https address by which WeChat comes back to the app on iOS, as WeChat knows it',
  VITE_WECHAT_CODE_URL: 'https address that takes the `code` of a WeChat sign-in and answers with the user\'s record at WeChat',
  VITE_MINI_PROGRAM_ID: 'original id of the WeChat mini-program that share cards open, which begins with "gh_"',
  VITE_SHARE_URL: 'address of the web page that a share card opens where WeChat has no mini-programs',
  VITE_SERVICE_WECHAT: 'WeChat account for customers',
  VITE_SHARE_PICTURE: 'https address of the picture on share cards without one of their own',
  VITE_DISCOUNT_BANNER: 'https address of the picture above the discounted motorcycles',
  VITE_LONG_RENT_PICTURE: 'https address of the picture that explains the long-rent discounts to owners',
  VITE_ARTICLE_URL: 'https address of the operator\'s article',
  VITE_PARTNER_ARTICLE_URL: 'https address of the operator\'s article on area partners',
  OPERATOR_NAME: 'company that the agreements name',
  OPERATOR_ADDRESS: 'its address',
  OPERATOR_PHONE: 'its phone number',
  OPERATOR_MAIL: 'its e-mail address',
  OPERATOR_CONTACT: 'whom owners can turn to',
  OPERATOR_CONTACT_ID_CARD: 'that person\'s ID number',
  OPERATOR_SIGNING_SERVICE: 'company that applies the users\' signatures to their contracts',
  OPERATOR_SIGNING_PLACE: 'where contracts count as signed',
  UPDATE_PUBLIC_KEY: 'the public key that updates are checked with: RSA, 2048 bits, PEM',
}

/** Their defaults are right on phones, too. */
const optional = {
  VITE_ENV: 'dev, test or prod',
  VITE_CONTEXT_PATH: 'first segment of every request\'s path, without a "/" around it',
  VITE_CONTACT_URL: 'https address of the operator\'s article on how to get help',
  VITE_QUESTIONS_URL: 'https address of the operator\'s article on common questions',
  VITE_TOPIC_PICTURE: 'https address of the picture on share cards of topics',
  VITE_FEED_PICTURE: 'https address of the picture on share cards of the feed',
  VITE_APP_CODE_PICTURE: 'https address of the picture that leads to the app\'s download',
  VITE_OLDER_DOWNLOAD_URL: 'address of the web page where shared articles and topics lead',
  VITE_ALIPAY_LINK: 'link by which the Alipay app opens an address, up to that address, like alipays://…&url=',
  VITE_ALIPAY_LINK_IOS: 'the same for iOS',
  VITE_ALIPAY_PERMISSION_URL: 'https address of the page on which users allow the app to know their Alipay account, without a query',
}

const hostOf = (address: string) => URL.canParse(address) ? new URL(address).hostname : ''

/** Phones are allowed plain HTTP to these alone: the operator serves the region file and the chat socket so. */
export const plainHosts = () => [process.env.VITE_SVC_URL ?? '', `ws://${process.env.VITE_CHAT_HOST}`].map(hostOf)

type Check = (value: string) => boolean
const like = (form: RegExp): Check => value => form.test(value)

/** An address that the app can reach. */
const address: Check = value => {
  const host = hostOf(value)
  return /^https?:\/\/\S+$/.test(value) && host !== '' && (value.startsWith('https:') || plainHosts().includes(host))
}
const base: Check = value => address(value) && !/[?#]|\/$/.test(value)
/** WeChat's own browser opens it. */
const webPage = like(/^https?:\/\/\S+$/)
const link = like(/^[a-z]+:\/\/\S+=$/)

function isRsa(read: () => { asymmetricKeyType?: string }) {
  try {
    return read().asymmetricKeyType === 'rsa'
  } catch {
    return false
  }
}

/** What would otherwise fail on phones only, or without its name. Other addresses must be some that the app can reach. */
const checks: Partial<Record<string, Check>> = {
  VITE_ENV: like(/^(dev|test|prod)$/),
  APP_ID: like(/^[a-z][a-z\d]*(\.[a-z][a-z\d]*)+$/i),
  APP_SCHEME: like(/^(?!https?$)[a-z][a-z\d+.-]*$/),
  VITE_SVC_URL: base,
  VITE_CONTEXT_PATH: like(/^[^\s/?#]+(\/[^\s/?#]+)*$/),
  VITE_CHAT_HOST: value => /^[^\s/@]+$/.test(value) && URL.canParse(`ws://${value}`),
  VITE_MAP_URL: base,
  VITE_ALIPAY_APP_ID: like(/^\d+$/),
  VITE_WECHAT_APP_ID: like(/^wx\w+$/),
  VITE_WECHAT_UNIVERSAL_LINK: like(/^https:\/\/\S+$/),
  VITE_MINI_PROGRAM_ID: like(/^gh_\w+$/),
  VITE_SHARE_URL: webPage,
  VITE_OLDER_DOWNLOAD_URL: webPage,
  VITE_ALIPAY_LINK: link,
  VITE_ALIPAY_LINK_IOS: link,
  VITE_ALIPAY_PERMISSION_URL: like(/^https:\/\/[^\s?#]+$/),
  // Node would also read the public key out of the private one.
  UPDATE_PUBLIC_KEY: value => /^\s*-----BEGIN PUBLIC KEY-----[^-]+-----END PUBLIC KEY-----\s*$/.test(value) && isRsa(() => createPublicKey(value)),
  UPDATE_PRIVATE_KEY: value => isRsa(() => createPrivateKey(value)),
}

/** Settings from the environment. Those that are missing or can't be right end the build with their names and meanings. */
function settings<Name extends string>(meanings: Record<Name, string>) {
  const isGiven = (name: string, value = process.env[name]) => {
    if (value === undefined) return name in optional
    const check = checks[name] ?? (/_(URL|PICTURE|BANNER)$/.test(name) ? address : undefined)
    return value.trim() && (check?.(value) ?? true)
  }
  const missing = Object.entries<string>({ ...meanings, ...optional }).filter(([name]) => !isGiven(name))
  if (missing.length) throw new Error(`Missing or wrong settings:\n${missing.map(([name, meaning]) => `  ${name}: ${meaning}`).join('\n')}`)
  return process.env as Record<Name, string>
}

export function phoneSettings() {
  const given = settings(meanings)
  // Written anew: iPhones can't read a key with Windows' line ends.
  return { ...given, UPDATE_PUBLIC_KEY: createPublicKey(given.UPDATE_PUBLIC_KEY).export({ type: 'spki', format: 'pem' }).toString() }
}

export const updateSettings = () => settings({ ...meanings, UPDATE_PRIVATE_KEY: 'the private key that belongs to UPDATE_PUBLIC_KEY, PEM' })
