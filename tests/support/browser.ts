import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Browser, BrowserContextOptions, Locator, Page } from 'playwright-core'
import { afterAll, beforeAll, inject } from 'vitest'
import type { PagePath } from '../../src/pageTable'
import { isIdCard } from '../../src/shared/people/accountRules'
import { front, phoneIn, startChromium } from './chromium'

export { front, go, signIn } from './chromium'

/** A phone with the app on it. */

let browser: Browser

beforeAll(async () => { browser = await startChromium() })
afterAll(async () => {
  // A reply that is still on its way to a phone put away has nowhere to go.
  for (const page of browser.contexts().flatMap(context => context.pages())) await page.unrouteAll({ behavior: 'ignoreErrors' })
  await browser.close()
})

let tapNow: Locator['tap'] | undefined

/** Like a finger that looks first: a quicker tap at one spot would belong to the last one, and one on a row that has just moved counts for none. */
async function lookAndTap(this: Locator, options?: Parameters<Locator['tap']>[0]) {
  await this.waitFor(options)
  await this.page().waitForTimeout(500)
  await tapNow!.call(this, options)
}

/** One more phone: see `phoneIn`. */
export async function newPhone(options?: BrowserContextOptions) {
  const phone = await phoneIn(browser, inject('address'), options)
  const locators = Object.getPrototypeOf(phone.locator('body')) as Pick<Locator, 'tap'>
  tapNow ??= Reflect.get(locators, 'tap')
  locators.tap = lookAndTap
  return phone
}

/** Writes each number as a text and each text of digits as a number: the operator's back end may answer with either. */
export const otherForm = (json: string) => json.replace(/"(?:[^"\\]|\\.)*":?|-?\d+(?:\.\d+)?/g, token =>
  /^"([1-9]\d*|0)"$/.test(token) ? token.slice(1, -1) : token.startsWith('"') ? token : `"${token.includes('.') ? token : `${token}.00`}"`)

/** From now on all that the back end says to this phone comes in the other form. */
export async function rewriteReplies(phone: Page) {
  // Files would get lost on this way.
  await phone.route(/App\/(?!UploadFile)|\/v2\/|KvtChatServer/, async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: otherForm(await response.text()) })
  })
  await phone.routeWebSocket(/KvtChatServer/, socket => {
    const server = socket.connectToServer()
    server.onMessage(frame => socket.send(otherForm(String(frame))))
  })
}

export const tap = (phone: Page, text: string) => front(phone).getByText(text, { exact: true }).tap()
/** Waits until a page is in front. */
export const at = (phone: Page, path: PagePath) => front(phone).and(phone.locator(`[data-page="${path}"]`)).waitFor()

/** Turns the wheels of the picker that opens for a time. */
export async function pick(phone: Page, which: string, ...wheels: string[]) {
  await tap(phone, which)
  for (const text of wheels) {
    await phone.locator('.van-picker-column__item', { hasText: text }).dispatchEvent('click')
    await phone.locator('.van-picker-column__item--selected', { hasText: text }).waitFor()
  }
  await phone.getByText('确认', { exact: true }).tap()
  await phone.locator('.van-picker').waitFor({ state: 'hidden' })
}

/** Adds pictures to the part of a form that has this heading. */
export async function addPhotos(phone: Page, heading: string, count = 1) {
  const section = front(phone).locator('section', { hasText: heading })
  const chooser = phone.waitForEvent('filechooser')
  await section.getByLabel('添加照片').tap()
  await (await chooser).setFiles(Array<string>(count).fill('src/assets/night-ride.webp'))
  await section.getByLabel(`查看第${count}张`).waitFor()
}

export const lastCode = (mobile: string) =>
  readFileSync(join(inject('dataFolder'), 'sms-outbox.txt'), 'utf8').split(`${mobile} 验证码`).at(-1)!.slice(0, 6)

/** A newcomer's first minute, from the sign-in page to the home page. */
export async function register(phone: Page, mobile: string, password: string) {
  const page = front(phone)
  await page.getByText('注册', { exact: true }).tap()
  await page.and(phone.locator('[data-page="pages/login/APPregister"]')).waitFor()
  await page.getByPlaceholder('请输入您的手机号').fill(mobile)
  await page.getByText('获取验证码').tap()
  await phone.getByText('发送成功,请查看手机').waitFor()
  await page.getByPlaceholder('请输入短信验证码').fill(lastCode(mobile))
  await page.getByPlaceholder('请输入新密码').fill(password)
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '注册' }).tap()
  await page.and(phone.locator('[data-page="pages/index/index"]')).waitFor()
}

/** For names and numbers that nobody has had before. */
export const random = (digits: number) => Math.random().toFixed(digits).slice(2)
export function newIdCard() {
  const start = `11${random(4)}19900307${random(3)}`
  return [...'0123456789X'].map(last => start + last).find(isIdCard)!
}

/** Fills in the form that proves a real name, which is in front. */
export async function proveName(phone: Page, idCard: string) {
  const fill = (placeholder: string, text: string) => front(phone).getByPlaceholder(placeholder).fill(text)
  await fill('请输入您的姓名', '张三')
  await fill('请输入您的身份证号码', idCard)
  await fill('请输入您的身高', '175')
  await front(phone).getByText('提交认证').tap()
  await front(phone).getByText('去租车').tap()
}

/** What a newcomer is asked for on a motorcycle's page before the first order: the name, papers and a signature. */
export async function becomeTenant(phone: Page) {
  await tap(phone, '立即租赁')
  await phone.getByText('立即认证').tap()
  await proveName(phone, newIdCard())
  await at(phone, 'pageA/carDetail/carDetail')

  await tap(phone, '立即租赁')
  await at(phone, 'pageB/order/uploadIdCard')
  for (const paper of ['请上传身份证正面', '请上传驾驶证照片']) {
    const chooser = phone.waitForEvent('filechooser')
    await front(phone).getByRole('button', { name: paper }).tap()
    await (await chooser).setFiles('src/assets/example-idcard.webp')
    await front(phone).getByAltText(paper).waitFor()
  }
  await tap(phone, '确认提交')
  await at(phone, 'pageA/carDetail/carDetail')

  await tap(phone, '立即租赁')
  await at(phone, 'pageB/signature/signature')
  // Some storages don't say that it is a picture.
  await phone.route('**/uploads/**', async route => route.fulfill({ response: await route.fetch(), contentType: 'application/octet-stream' }))
  const { x, y } = (await front(phone).locator('canvas').boundingBox())!
  await phone.mouse.move(x + 60, y + 60)
  await phone.mouse.down()
  await phone.mouse.move(x + 200, y + 160, { steps: 5 })
  await phone.mouse.up()
  await tap(phone, '确认授权')
  await at(phone, 'pageA/carDetail/carDetail')
}
