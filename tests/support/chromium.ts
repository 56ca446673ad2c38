import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium, type Browser, type BrowserContextOptions, type Page } from 'playwright-core'
import type { Query } from '../../src/platform/stack/pageStack'
import type { PagePath } from '../../src/pageTable'

/** Phones with the app on them, for journeys and for `npm run screens`. */

const installed = () => ['chromium', 'chromium-browser', 'google-chrome']
  .flatMap(name => (process.env.PATH ?? '').split(delimiter).map(folder => join(folder, name)))

/** The one that is named, the machine's, Playwright's own, or a Chrome where Playwright knows to look. */
export function startChromium() {
  const executablePath = process.env.CHROMIUM || [...installed(), chromium.executablePath()].find(existsSync)
  return chromium.launch(executablePath ? { executablePath } : { channel: 'chrome' })
}

/** A phone of its own, that is, without anybody signed in. It stands in 北京 unless told otherwise. */
export async function phoneIn(browser: Browser, baseURL: string, options: BrowserContextOptions = {}) {
  const context = await browser.newContext({
    baseURL, locale: 'zh-CN', viewport: { width: 375, height: 812 }, hasTouch: true, isMobile: true,
    permissions: ['geolocation'], geolocation: { longitude: 116.46, latitude: 39.92 }, ...options,
  })
  context.setDefaultTimeout(20_000)
  return context.newPage()
}

/** Signs in without the form, which has its own journey. */
export async function signIn(phone: Page, mobile: string, password = 'motuo123') {
  const reply = await phone.request.post('/jeecg-boots/App/lbUser/selectUserAppLogin', { form: { mobile, password } })
  const { result } = await reply.json() as { result: { id: string } }
  await phone.addInitScript(user => {
    localStorage.setItem('userId', JSON.stringify(user.id))
    localStorage.setItem('userInfo', JSON.stringify(JSON.stringify(user)))
  }, result)
}

export const go = (phone: Page, path: PagePath, query: Query = {}) => phone.goto(`/#/${path}?${new URLSearchParams(query)}`)

/** The page in front. */
export const front = (phone: Page) => phone.locator('.page[data-front]')
