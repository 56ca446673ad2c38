import type { Locator } from 'playwright-core'
import { afterAll, expect, test } from 'vitest'
import type { PagePath } from '../src/pageTable'
import { at, front, go, newPhone, signIn } from './support/browser'
import { newServer } from './support/server'

test('tabs, pages on the stack and the browser go back and forth together', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  await phone.goto('/')
  const tab = (text: string) => front(phone).locator('.tab-bar').getByText(text)
  for (const [text, path] of [['订单', 'order/order'], ['消息', 'message/message'], ['我的', 'mine/mine'], ['首页', 'index/index']]) {
    await tab(text!).tap()
    await front(phone).and(phone.locator(`[data-page="pages/${path}"]`)).waitFor()
    expect(phone.url()).toContain(`#/pages/${path}`)
  }

  const scroller = front(phone).locator('.page-scroller')
  const scrolled = () => scroller.evaluate(element => element.scrollTop)
  const card = front(phone).locator('.feed-card').nth(3)
  await card.scrollIntoViewIfNeeded()
  const before = await scrolled()
  expect(before).toBeGreaterThan(0)
  await card.tap()
  await front(phone).and(phone.locator('[data-page="pageA/carDetail/carDetail"]')).waitFor()
  await phone.goBack()
  await front(phone).and(phone.locator('[data-page="pages/index/index"]')).waitFor()
  expect(await scrolled()).toBe(before)

  // An address of its own: the page opens alone, and "back" leads home.
  await go(phone, 'pageA/sellDetail/sellDetail', { id: '2001' })
  await phone.reload()
  await front(phone).getByText('售卖详情').waitFor()
  await front(phone).getByLabel('返回').tap()
  await front(phone).and(phone.locator('[data-page="pages/index/index"]')).waitFor()
})

test('each launch takes the unread mark off the launcher icon', async () => {
  const phone = await newPhone()
  await phone.addInitScript(() => {
    navigator.setAppBadge = async count => { document.title = `badge ${count}` }
  })
  await phone.goto('/')
  await expect.poll(() => phone.title()).toBe('badge 0')
})

test('page and address agree, wherever the browser is sent and however slowly pages come', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  const isAt = (path: PagePath) => expect.poll(async () => [await front(phone).getAttribute('data-page'), new URL(phone.url()).hash])
    .toEqual([path, expect.stringMatching(`^#/${path}(\\?|$)`)])
  const travel = (steps: number) => phone.evaluate(count => history.go(count), steps)
  const type = (hash: string) => phone.evaluate(text => { location.hash = text }, hash)
  const arrival = (file: string) => phone.waitForResponse(response => response.url().includes(`/${file}-`))

  await go(phone, 'pages/mine/mine')
  for (const text of ['设置中心', '账号安全', '更换登陆密码']) await front(phone).getByText(text).tap()
  await isAt('pageA/updatePwd/updatePwd')

  await type('#/pageX/none')
  await isAt('pageA/updatePwd/updatePwd')
  await travel(-3)
  await isAt('pages/mine/mine')
  await travel(2)
  await isAt('pageD/mySet/security')
  await travel(-1)
  await isAt('pageD/mySet/mySet')
  await travel(2)
  await isAt('pageA/updatePwd/updatePwd')

  // After a reload the pages below have to be loaded again.
  await phone.reload()
  await isAt('pageA/updatePwd/updatePwd')
  await phone.route(/security-/, route => route.abort())
  await travel(-1)
  await front(phone).page().getByText('网络连接失败').waitFor()
  await isAt('pageA/updatePwd/updatePwd')
  await phone.unroute(/security-/)
  await phone.route(/security-/, async route => {
    await new Promise(resolve => setTimeout(resolve, 2000))
    await route.continue()
  })
  const late = arrival('security')
  await travel(-1)
  const sign = phone.locator('.notice.loading')
  await sign.waitFor()
  await travel(-1)
  await isAt('pageD/mySet/mySet')
  await sign.waitFor({ state: 'hidden', timeout: 1000 })
  await late
  await isAt('pageD/mySet/mySet')
  await travel(-1)
  await isAt('pages/mine/mine')
})

test('after a reload the arrow and the page itself go back as before', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  const isAt = (path: PagePath) => front(phone).and(phone.locator(`[data-page="${path}"]`)).waitFor()
  await go(phone, 'pages/mine/mine')
  for (const text of ['设置中心', '账号安全', '更换登陆密码']) await front(phone).getByText(text).tap()
  await isAt('pageA/updatePwd/updatePwd')
  await phone.reload()
  await front(phone).getByLabel('返回').tap()
  await isAt('pageD/mySet/security')
  await phone.reload()
  await front(phone).getByLabel('返回').tap()
  await isAt('pageD/mySet/mySet')
  await phone.goBack()
  await isAt('pages/mine/mine')
})

test('on the first page "back" closes what is open; "forward" opens nothing that the app closed when it started again', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  await go(phone, 'pageD/mySet/mySet')
  const question = phone.getByText('是否确定注销账户!')
  for (const answer of [() => phone.goBack(), () => phone.getByText('取消', { exact: true }).tap()]) {
    await front(phone).getByText('注销账户').tap()
    await question.waitFor()
    await answer()
    await question.waitFor({ state: 'hidden' })
  }
  await front(phone).getByText('账号安全').tap()
  await front(phone).getByText('更换登陆密码').waitFor()
  await front(phone).getByLabel('返回').tap()
  await front(phone).getByText('退出登录').tap()
  const login = front(phone).and(phone.locator('[data-page="pages/login/APPlogin"]'))
  await login.waitFor()
  await phone.evaluate(() => history.forward())
  await new Promise(resolve => setTimeout(resolve, 500))
  await login.waitFor()
  await phone.goBack()
  expect(phone.url()).toBe('about:blank')
})

test('a finger from the left edge drags the page away, unless it scrolls or a second one joins', async () => {
  const phone = await newPhone({ reducedMotion: 'reduce' })
  await signIn(phone, '13800000001')
  await go(phone, 'pages/mine/mine')
  await front(phone).getByText('设置中心').tap()
  const settings = phone.locator('[data-page="pageD/mySet/mySet"]')
  await front(phone).and(settings).waitFor()
  const screen = await phone.context().newCDPSession(phone)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints })
  const left = async () => (await settings.boundingBox())!.x

  await touch('touchStart', { x: 5, y: 400 })
  await touch('touchMove', { x: 9, y: 300 })
  await touch('touchMove', { x: 200, y: 300 })
  expect(await left()).toBe(0)
  await touch('touchEnd')

  await touch('touchStart', { x: 5, y: 400 })
  await touch('touchMove', { x: 200, y: 400 })
  expect(await left()).toBe(195)
  await touch('touchStart', { x: 200, y: 400 }, { x: 300, y: 500 })
  await touch('touchEnd')
  expect(await left()).toBe(0)

  await phone.reload()
  await front(phone).and(settings).waitFor()
  await touch('touchStart', { x: 5, y: 400 })
  await touch('touchMove', { x: 200, y: 400 })
  await touch('touchEnd')
  await front(phone).and(phone.locator('[data-page="pages/mine/mine"]')).waitFor()
})

const server = await newServer()
afterAll(server.end)

test('a frame raises the badge; after a restart nothing is lost and the socket comes back', async () => {
  const [rider, owner] = [await newPhone({ baseURL: server.address }), await newPhone({ baseURL: server.address })]
  await signIn(rider, '13800000001')
  await signIn(owner, '13800000002')
  await rider.goto('/')
  await owner.goto('/')
  const badge = rider.locator('.tab-bar .count-badge').first()
  const before = Number(await badge.textContent())
  expect(before).toBeGreaterThan(0)

  const greet = () => owner.evaluate(async () => {
    const post = async (path: string, form: Record<string, string>) =>
      (await fetch(`/KvtChatServer/api/${path}`, { method: 'POST', body: new URLSearchParams(form) })).json() as Promise<{ data: string }>
    const { data: chatRoomId } = await post('chatRoom/createChatRoom/sing', { UUID: 'mt1002', memberuuid: 'mt1001' })
    await post('chatRoomMessage/addSingMessasge', {
      UUID: 'mt1002', chatRoomId, chatRoomMessageSingFrom: 'mt1002', chatRoomMessageSingTo: 'mt1001',
      chatRoomMessageSingContent: JSON.stringify({ type: 'text', content: '车还在' }),
    })
  })
  await greet()
  await expect.poll(() => badge.textContent()).toBe(String(before + 1))

  await server.stop()
  await server.startAgain()
  await new Promise(resolve => setTimeout(resolve, 3000)) // the app knocks every two seconds
  await greet()
  await expect.poll(() => badge.textContent()).toBe(String(before + 2))
})

test('after a start without network, and taps in vain, one "重试" brings home back, and everything opens', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  const tab = (text: string) => front(phone).locator('.tab-bar').getByText(text).tap()
  const isDown = (url: URL) => !/^\/(assets\/index-.*)?$/.test(url.pathname)
  await phone.route(isDown, route => route.abort())
  await phone.goto('/')
  const again = front(phone).getByText(/^(重新定位|加载失败，点击重试)$/)
  await again.waitFor()
  await tab('我的')
  await phone.getByText('网络连接失败').waitFor()
  await phone.unroute(isDown)

  await again.tap()
  await front(phone).locator('.tab-bar .count-badge').first().waitFor()
  await front(phone).locator('.feed-card:not(.empty)').nth(3).tap()
  await front(phone).and(phone.locator('[data-page="pageA/carDetail/carDetail"]')).waitFor()
  await phone.goBack()
  await tab('我的')
  await front(phone).getByText('设置中心').tap()
  await front(phone).getByText('注销账户').tap()
  await phone.getByText('是否确定注销账户!').waitFor()
})

test('"重试" on the launch picture leads to the page that was asked for', async () => {
  const phone = await newPhone()
  await phone.route(/index-/, route => route.abort())
  await go(phone, 'pageA/sellDetail/sellDetail', { id: '2001' })
  await phone.unroute(/index-/)
  await phone.getByText('重试').dispatchEvent('click') // ten seconds before it is seen
  await at(phone, 'pageA/sellDetail/sellDetail')
})

test('a picture that fails leaves its place empty, an avatar shows the drawn head, and both come when the network is back', async () => {
  const phone = await newPhone()
  const pictures = /\.webp/
  await phone.route(pictures, route => route.abort())
  await go(phone, 'pageA/carComment/index', { carId: '2001' })
  /** What stands in a picture's place. */
  const inPlaceOf = (picture: Locator) => () => picture.evaluate((element: HTMLImageElement) => {
    const { content } = getComputedStyle(element)
    return content === 'normal' ? element.complete && (element.naturalWidth ? 'itself' : 'sign of a broken one') : content.includes('path') ? 'head' : 'nothing'
  })
  const picture = inPlaceOf(front(phone).getByAltText('评价图片').first())
  const avatar = inPlaceOf(front(phone).locator('.avatar-picture').first())
  await expect.poll(picture).toBe('nothing')
  await expect.poll(avatar).toBe('head')
  await phone.context().setOffline(true)
  await phone.unroute(pictures)
  await phone.context().setOffline(false)
  await expect.poll(picture).toBe('itself')
  await expect.poll(avatar).toBe('itself')
})
