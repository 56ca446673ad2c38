/*
 * Drives the built app in a phone browser whose plugin calls are answered from the `native`
 * object, under keys such as 'Geolocation.requestPermissions'. Tests put their own functions there
 * before the app starts or the button is tapped, so that the app's next call meets them; `emit`
 * sends events the other way, from the phone to the app. The build is shared, while a test takes
 * its own phone from newAndroidPhone. What the app did is then judged by the page shown, by the
 * recorded plugin calls and by what localStorage holds.
 */
import { randomBytes } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { version } from '../package.json'
import type { WeChatUser } from '../src/platform/signIn'
import { buildForPhones, newAndroidPhone } from './support/androidPhone'
import { at, front, register, signIn, tap } from './support/browser'
import { rightSettings } from './support/phoneSettings'

/**
 * Assigned only in beforeAll, so build.folder may be read inside a test's body but not while the
 * tests are being declared.
 */
let build: ReturnType<typeof buildForPhones>
beforeAll(() => { build = buildForPhones() })
afterAll(() => build.end())

test('nothing in it stands in for WeChat or Alipay', () => {
  // The recursive listing gives paths relative to the build folder, nested ones included; the join
  // below makes them readable again.
  const files = readdirSync(build.folder, { recursive: true, encoding: 'utf8' }).filter(file => file.endsWith('.js'))
  // Without this check an empty or misplaced build would pass, since the search below would find
  // nothing to complain of.
  expect(files.length).toBeGreaterThan(100)
  // The names are compared and not their number, so a failure tells which files are to blame.
  expect(files.filter(file => /本地模拟|\/provider\//.test(readFileSync(join(build.folder, file), 'utf8')))).toEqual([])
})

type Phone = Awaited<ReturnType<typeof newAndroidPhone>>['phone']
/**
 * The id is stored as JSON. A missing key is read as the text 'null' and parsed to null, which is
 * how the tests recognise that nobody is signed in.
 */
const userId = (phone: Phone) => phone.evaluate(() => JSON.parse(localStorage.getItem('userId') ?? 'null') as string | null)

test('whoever has too old a browser reads why nothing starts', async () => {
  const { phone, native, start } = await newAndroidPhone(build.folder)
  const hidden = native['SplashScreen.hide'] = vi.fn()
  // An init script runs before the page's own scripts, so the old browser version is already in
  // place when the app first looks. It has to be added before start().
  await phone.addInitScript(() => Object.defineProperty(navigator, 'userAgent', { value: 'Chrome/110.0.0.0 Mobile' }))
  await start()
  await phone.getByText('系统组件版本过低').waitFor()
  // The splash screen would cover the message, so hiding it is part of telling the user; the call
  // may come a little after the text, hence the poll.
  await expect.poll(() => hidden).toHaveBeenCalled()
})

test('a newcomer signs in, and an id of 19 digits stays whole', async () => {
  const { phone, start } = await newAndroidPhone(build.folder)
  await start()
  await at(phone, 'pages/login/APPlogin')
  // The last eight digits of the clock make a number of eleven digits that differs from run to
  // run; it comes round again only after 100,000,000 ms, about 28 hours.
  const mobile = `139${String(Date.now()).slice(-8)}`
  await register(phone, mobile, 'secret-88')
  const known = await phone.request.post('/jeecg-boots/App/lbUser/selectUserAppLogin', { form: { mobile, password: 'secret-88' } })
  const { result } = await known.json() as { result: { id: string } }
  // Nineteen digits are more than a JavaScript number holds exactly (9007199254740991 has
  // sixteen), so an id that passed through a number would end in wrong digits. The length check
  // also fails if the reply carries a number, which has no length.
  expect(result.id).toHaveLength(19)
  expect(await userId(phone)).toBe(result.id)
})

test('the exact place is asked for; the approximate one will do, and whoever refuses is left alone', async () => {
  const { phone, native, start } = await newAndroidPhone(build.folder)
  await signIn(phone, '13800000001')
  const asked = native['Geolocation.requestPermissions'] = vi.fn(() => ({ location: 'denied', coarseLocation: 'denied' }))
  // Wraps the answer that was there before, so the position is still delivered while the calls are
  // counted.
  const found = native['Geolocation.getCurrentPosition'] = vi.fn(native['Geolocation.getCurrentPosition'])
  await start()
  await expect.poll(() => asked).toHaveBeenCalledWith({ permissions: ['location'] })
  // That something does not happen cannot be polled for; half a second gives an unwanted call the
  // time to show.
  await phone.waitForTimeout(500)
  expect(found).not.toHaveBeenCalled()
  // The same spy now grants the approximate place only. It already has calls from the first start,
  // so it is `found` that proves the second one.
  asked.mockReturnValue({ location: 'denied', coarseLocation: 'granted' })
  await start()
  await expect.poll(() => found).toHaveBeenCalled()
})

test('a video is sent whole, however large', async () => {
  const { phone, open } = await newAndroidPhone(build.folder)
  await signIn(phone, '13800000001')
  await open('pageD/release/smallVideo')
  await front(phone).getByLabel('添加视频').tap()
  // The listener is set up before the tap and awaited after it, because a chooser that opens at
  // once would otherwise be missed.
  const chooser = phone.waitForEvent('filechooser')
  await phone.getByText('从相册选择', { exact: true }).tap()
  // A real clip followed by 2.5 × 2^20 = 2,621,440 random bytes. Random bytes do not repeat, so a
  // piece that is lost, doubled or out of order shows in the comparison.
  const video = Buffer.concat([readFileSync('server/files/clips/clip-1.webm'), randomBytes(2.5 * 2 ** 20)])
  await (await chooser).setFiles({ name: 'ride.webm', mimeType: 'video/webm', buffer: video })
  // Waits until the page shows a video, then takes its address to fetch the bytes back from the
  // server.
  const address = await front(phone).locator('video').getAttribute('src')
  expect((await (await phone.request.get(address!)).body()).equals(video)).toBe(true)
})

test('an order is paid by WeChat or Alipay, or not, or nobody knows yet', async () => {
  const { phone, native, open, emit } = await newAndroidPhone(build.folder)
  await signIn(phone, '13800000001')
  /** What WeChat and Alipay tell the back end. */
  const isPaid = (order: string) => phone.request.post('/provider/pay', { form: { order } })
  // Goes the whole way from the goods to the payment. Where an order is already waiting for its
  // money, the test calls pay alone.
  const order = async (way: string) => {
    await open('pageF/shopDetail/shopDetail', { id: '7001' })
    await tap(phone, '立即购买')
    await tap(phone, '确定')
    await at(phone, 'pageF/confirmOrder/confirmOrder')
    await front(phone).getByText('望京西园').waitFor() // nothing is sent to an address that has not been shown
    await tap(phone, '结算')
    await pay(way)
  }
  const pay = async (way: string) => {
    await front(phone).getByLabel(way).check()
    // The button's name contains the sum, so the pattern fixes only its beginning and its end.
    await front(phone).getByRole('button', { name: /^支付.*元$/ }).tap()
  }

  // The payment is reported to the back end before the plugin call resolves, so the order is
  // already paid when the app goes on. If the signature does not match, the expectation throws
  // first and nothing is reported.
  native['CapacitorWechat.sendPaymentRequest'] = async ({ prepayId, sign }: Record<'prepayId' | 'sign', string>) => {
    expect(sign).toMatch(/^[\w-]{43}$/)
    await isPaid(prepayId)
  }
  await order('微信付款')
  await at(phone, 'pageF/paySuccess/paySuccess')
  await front(phone).getByText('等待发货').waitFor()

  // The phone asks whether WeChat may open, and the user says no: WeChat will never answer.
  native['CapacitorWechat.sendPaymentRequest'] = () => new Promise(() => {
    // The promise never settles; the only sign the app gets is that it is active again half a
    // second later, and from that it must move on to the result page.
    setTimeout(() => void emit('App', 'appStateChange', { isActive: true }), 500)
  })
  await order('微信付款')
  await at(phone, 'pageF/paySuccess/paySuccess')
  await front(phone).getByText('支付确认中').waitFor()
  // While the outcome is unknown there must be no button to pay again, or the user could pay
  // twice.
  expect(await front(phone).getByText('立即支付').count()).toBe(0)
  // Moves the page's clock a minute ahead. Still without news of a payment, the order must then go
  // back to waiting for one.
  await phone.clock.setSystemTime(Date.now() + 60_000)
  await front(phone).getByText('等待付款').first().waitFor()

  // Both refusals are thrown errors that differ only in their message. After the cancelled one the
  // same page must still let the user pay; the other must end in a notice that WeChat is missing.
  const refusing = native['CapacitorWechat.sendPaymentRequest'] = vi.fn(() => { throw new Error('User cancelled') })
  await tap(phone, '立即支付')
  await pay('微信付款')
  await expect.poll(() => refusing).toHaveBeenCalled()
  refusing.mockImplementation(() => { throw new Error('WeChat is not installed on this device.') })
  await pay('微信付款')
  await phone.getByText('未安装微信').waitFor()
  await front(phone).getByText('立即支付').waitFor() // what was not paid can be paid at once

  // The phone ends the app while the user pays.
  let paid = ''
  native['Phone.pay'] = ({ order }: { order: string }) => {
    paid = order
    return new Promise(() => {})
  }
  await pay('支付宝付款')
  await expect.poll(() => paid).not.toBe('')
  // The reload drops the pending promise and whatever the page held in memory, so '支付确认中' can come
  // only from something that outlives the page.
  await phone.reload()
  await front(phone).getByText('支付确认中').waitFor()
  await isPaid(paid)
  await front(phone).getByText('等待发货').first().waitFor()

  // Here too the back end knows of the payment before the app receives its result.
  native['Phone.pay'] = async ({ order }: { order: string }) => {
    await isPaid(order)
    return { resultStatus: '9000' }
  }
  await order('支付宝付款')
  await front(phone).getByText('等待发货').first().waitFor()
})

/** Where Alipay leads whoever has agreed there. */
async function linkFor(phone: Phone, nickName: string) {
  const response = await phone.request.post('/provider/alipay', { form: { nickName, address: '?type=2' } })
  return { url: (await response.json() as { result: string }).result }
}

test('WeChat signs in, and gets a card once more only when it could not take the first', async () => {
  const { phone, native, start, open } = await newAndroidPhone(build.folder)
  // The former handler is kept, because only the request for the WeChat code is answered here and
  // the others are passed on to it.
  const request = native['Phone.request']!
  native['Phone.request'] = async (options: { url: string }) => {
    if (options.url !== rightSettings.VITE_WECHAT_CODE_URL) return request(options as never)
    const reply = await phone.request.post('/provider/wechat', { form: { nickName: '老陈的车库' } })
    const { result: { openId, unionId, nickName, avatarUrl } } = await reply.json() as { result: WeChatUser }
    // Renames the fields to the lower-case names of WeChat's own reply and sends them as text,
    // since `text` carries the body unparsed.
    return { status: 200, text: JSON.stringify({ openid: openId, unionid: unionId, nickname: nickName, headimgurl: avatarUrl }) }
  }
  native['CapacitorWechat.auth'] = ({ state }: { state: string }) => ({ code: '7', state })
  await start()
  await front(phone).getByLabel('微信登录').tap()
  await at(phone, 'pages/index/index')
  expect(await userId(phone)).toBe('1002')

  // Each call starts with an empty list and refuses every attempt with the same reason, so the
  // list shows how often the app tried and with which picture.
  const refused = async (reason: string, pictures: string[]) => {
    const sent: string[] = []
    native['CapacitorWechat.share'] = ({ imageUrl }: { imageUrl: string }) => {
      // The query is cut off so that only the picture's path is compared; it is recorded before
      // the throw, so refused attempts count as well.
      sent.push(imageUrl.replace(/\?.*/, ''))
      throw new Error(reason)
    }
    await front(phone).getByLabel('分享').first().tap()
    await expect.poll(() => sent).toEqual(pictures)
  }
  await open('pageA/carDetail/carDetail', { vehicleId: '2001' })
  const own = '/pictures/moto-sport-red-1.webp'
  await refused('User cancelled', [own])
  // Only this reason calls for a second attempt, now with the general share picture. After 'User
  // cancelled' the list holds the motorcycle's own picture alone.
  await refused('Unable to load media content for sharing.', [own, rightSettings.VITE_SHARE_PICTURE])
})

test('the link by which Alipay comes back signs in once, and only whoever has asked for it', async () => {
  const { phone, native, start, emit } = await newAndroidPhone(build.folder)
  const opened = native['AppLauncher.openUrl'] = vi.fn(() => ({ completed: true }))
  // Reads `link` at the moment of the call, so assigning a new link below changes what the next
  // start is given.
  const launched = native['App.getLaunchUrl'] = vi.fn(() => link)
  const answer = () => linkFor(phone, '陈家树')
  let link = await answer()
  const signOut = () => phone.evaluate(() => localStorage.removeItem('userId'))
  // Starts the app with the current link and expects no sign-in. The spy is cleared first, so the
  // poll waits for the call of this start; the half second after it leaves time for a wrongful
  // sign-in to appear.
  const staysOut = async () => {
    launched.mockClear()
    await start()
    await at(phone, 'pages/login/APPlogin')
    await expect.poll(() => launched).toHaveBeenCalled()
    await phone.waitForTimeout(500)
    expect(await userId(phone)).toBeNull()
  }
  // Asks for a sign-in by tapping the button, and is done once the app has tried to open Alipay.
  const ask = async () => {
    opened.mockClear()
    await front(phone).getByLabel('支付宝登录').tap()
    await expect.poll(() => opened).toHaveBeenCalledWith({ url: expect.stringMatching(/^alipays:/) })
  }

  // The first start brings a link nobody has asked for. After the tap the same link comes again
  // and still must not count; a fresh one, arriving as an event, does.
  await staysOut()
  await ask()
  await staysOut() // what the phone gives again is no answer
  await emit('App', 'appUrlOpen', await answer())
  await at(phone, 'pages/index/index')
  expect(await userId(phone)).toBe('1002')

  await signOut()
  // Signed out again, the app is still launched with the first link, which must not sign anybody
  // in.
  await staysOut()
  await ask()
  link = await answer()
  // The new link now comes as the launch address instead of an event, so the app must remember
  // across a restart that it has asked.
  await start() // the phone has ended the app meanwhile
  await expect.poll(() => userId(phone)).toBe('1002')
})

test('a newer version is fetched with its signature and started; a refused one leaves the app as it was', async () => {
  const { phone, native, start } = await newAndroidPhone(build.folder)
  await signIn(phone, '13800000001')
  const url = 'https://updates.example/99.0.0.zip'
  const request = native['Phone.request']!
  // Only the question about updates is answered with version 99.0.0; other requests go to the
  // former handler.
  native['Phone.request'] = (options: { url: string }) => options.url.endsWith('/selectAppUpdateInfo')
    ? { status: 200, text: JSON.stringify({ code: 200, result: { versionnumber: '99.0.0', updateaddress: url } }) } : request(options as never)
  // The address of the signature appears percent-encoded at the end of the requested one. The body
  // ends in a line break, which must be gone from the signature expected further down.
  await phone.route(`**/*${encodeURIComponent(`${url}.sig`)}`, route => route.fulfill({ body: 'c2lnbmVk\n' }))
  // With both lists empty, the new version is neither blocked nor already on the phone.
  native['LiveUpdate.getBlockedBundles'] = native['LiveUpdate.getDownloadedBundles'] = () => ({ bundleIds: [] })
  const ready = native['LiveUpdate.ready'] = vi.fn(() => ({}))
  const chosen = native['LiveUpdate.setNextBundle'] = vi.fn(() => ({}))
  const restarted = native['LiveUpdate.reload'] = vi.fn()

  native['LiveUpdate.downloadBundle'] = () => { throw new Error('Signature verification failed.') }
  await start()
  await phone.getByText('更新失败').waitFor()
  // A failed update must not keep the running version from reporting that it works, and the
  // refused bundle must not be chosen for the next start.
  expect(ready).toHaveBeenCalled()
  expect(chosen).not.toHaveBeenCalled()

  const download = native['LiveUpdate.downloadBundle'] = vi.fn(() => ({}))
  await start()
  await phone.getByText('更新完成').waitFor()
  expect(download).toHaveBeenCalledWith({ url, bundleId: '99.0.0', signature: 'c2lnbmVk' })
  expect(chosen).toHaveBeenCalledWith({ bundleId: '99.0.0' })
  await expect.poll(() => restarted).toHaveBeenCalled()

  // What runs now is not what its name says.
  ready.mockClear()
  // The phone names 99.0.0 as the running bundle, while the code that runs has the version from
  // package.json. The app must then not report itself ready; once the two agree, below, it must.
  const asked = native['LiveUpdate.getCurrentBundle'] = vi.fn(() => ({ bundleId: '99.0.0' }))
  await start()
  await expect.poll(() => asked).toHaveBeenCalled()
  await phone.waitForTimeout(500)
  expect(ready).not.toHaveBeenCalled()
  asked.mockReturnValue({ bundleId: version })
  // Frame callbacks never run from here on, so a report that waited for a drawn frame would never
  // come.
  await phone.addInitScript(() => { window.requestAnimationFrame = () => 0 }) // as on a phone that is put away at once
  await start()
  await expect.poll(() => ready).toHaveBeenCalled()
})
