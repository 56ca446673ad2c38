/** Where the back end is and what this build is for. Fixed when the app is built; see the README for the settings. */

const host = globalThis.location?.host ?? 'localhost'
const origin = globalThis.location?.origin ?? 'http://localhost'
/** A page that came over HTTPS may ask for nothing over plain HTTP. */
export const isSecure = globalThis.location?.protocol === 'https:'

// Each setting is named whole: the build then leaves out what isn't set. Scripts run without being built, and have no `env`.
const VITE_SVC_URL = import.meta.env?.VITE_SVC_URL
const env = import.meta.env?.VITE_ENV ?? 'prod'

/** What a path can follow: many copy an address with a "/" at its end. */
const base = (address: string) => address.replace(/\/+$/, '')

/** The local market's own staff would be strangers elsewhere. */
const ours = (set: string | undefined, local: string) => set ?? (VITE_SVC_URL ? '' : local)
const staff = (...ids: Parameters<typeof ours>) => ours(...ids).split(',').map(id => id.trim()).filter(Boolean)
const superAdminUserIds = staff(import.meta.env?.VITE_SUPER_ADMIN_USER_IDS, '1021')

export const config = {
  /** Base of every request. */
  svcUrl: base(VITE_SVC_URL ?? origin),
  /** Host of the chat socket. */
  chatHost: base(import.meta.env?.VITE_CHAT_HOST ?? host),
  /** Without a host of its own it is the one that serves the app: such addresses lead every phone to the right place. */
  mapUrl: base(import.meta.env?.VITE_MAP_URL ?? ''),
  mapApiKey: import.meta.env?.VITE_MAP_API_KEY ?? '',
  alipayAppId: import.meta.env?.VITE_ALIPAY_APP_ID ?? '',
  /** The WeChat account of the customer service. */
  serviceWechat: import.meta.env?.VITE_SERVICE_WECHAT ?? 'quelmar-service',
  /** Articles that tell how to reach the operator and answer common questions; without them the app's own pages do. */
  contactOurUrl: import.meta.env?.VITE_CONTACT_URL ?? '',
  seeQuestionUrl: import.meta.env?.VITE_QUESTIONS_URL ?? '',
  /** On a share card whose own picture can't be sent. */
  sharePicture: import.meta.env?.VITE_SHARE_PICTURE ?? `${origin}/pictures/banner-1.webp`,
  /** Above the discounted motorcycles. */
  discountBanner: import.meta.env?.VITE_DISCOUNT_BANNER ?? `${origin}/pictures/banner-4.webp`,
  /** Explains the long-rent discounts to owners. */
  longRentPicture: import.meta.env?.VITE_LONG_RENT_PICTURE ?? `${origin}/pictures/long-rent.webp`,
  /** Who has the operator's tools, whatever their profile says. */
  adminUserIds: [...staff(import.meta.env?.VITE_ADMIN_USER_IDS, '1020'), ...superAdminUserIds],
  /** Who of them chooses the other managers of reviews. */
  superAdminUserIds,
  /** Who answers buyers of the mall. */
  mallService: { id: ours(import.meta.env?.VITE_MALL_SERVICE_ID, '1022'), name: ours(import.meta.env?.VITE_MALL_SERVICE_NAME, '商城客服') },
  contextPath: import.meta.env?.VITE_CONTEXT_PATH ?? 'jeecg-boots',
  env,
  /** The article of `pageD/webview/webview`. */
  articleUrl: import.meta.env?.VITE_ARTICLE_URL ?? `${origin}/html/first_ride.html`,
  /** The app always runs as this user; never in a release. */
  testUserId: env === 'prod' ? null : import.meta.env?.VITE_TEST_USER_ID ?? null,
  isDev: () => env === 'dev',
  isTest: () => env === 'test',
  isProd: () => env === 'prod',
  envText: () => ({ dev: '开发环境', test: '测试环境' })[env] ?? '',
}
