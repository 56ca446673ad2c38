/*
 * Uses the app as somebody at a desk would, with a mouse and a keyboard in a window of 1280 by
 * 900, and checks that what is made for fingers can be done there too. The tests cover dragging,
 * the path and return of the focus, what a screen reader is given while something lies over the
 * page, and two tabs that share one login. Most waits are for something visible; fixed pauses
 * stand where a movement has to settle, or where the point is that nothing happens.
 */
import { expect, test } from 'vitest'
import { at, front, go, newPhone, signIn } from './support/browser'

/**
 * Playwright refuses tap() in a context without touch, so the tests here use click(), the mouse or
 * keys.
 */
const newComputer = () => newPhone({ hasTouch: false, isMobile: false, viewport: { width: 1280, height: 900 } })

test('a mouse and keys turn the pictures that a click has opened, and close them', async () => {
  const computer = await newComputer()
  await go(computer, 'pageA/carComment/index', { carId: '2001' })
  const picture = front(computer).getByAltText('评价图片').first()
  const viewer = computer.locator('.picture-viewer')
  const shows = (text: string) => viewer.getByText(text, { exact: true }).waitFor()
  const { mouse, keyboard } = computer

  await picture.click()
  await shows('1 / 3')
  await computer.waitForTimeout(500)
  await mouse.move(700, 450)
  await mouse.down()
  // Goes 200 pixels to the left in five moves, so that the page gets a series of mouse events as
  // from a real drag, not a single jump.
  await mouse.move(500, 450, { steps: 5 })
  await mouse.up()
  await shows('2 / 3')
  await keyboard.press('ArrowRight')
  await shows('3 / 3')
  // The same button pressed and released in one spot closes the viewer, whereas the drag above
  // must not: it has to end on 2 / 3.
  await mouse.click(640, 450)
  await viewer.waitFor({ state: 'hidden' })

  await picture.click()
  await shows('1 / 3')
  await mouse.click(640, 450, { button: 'right' })
  const offer = computer.getByText('保存图片')
  await offer.waitFor()
  // Escape gives up the Chinese word that is being typed; Safari says that it is over by then.
  await offer.evaluate(button => button.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', keyCode: 229, bubbles: true })))
  // The offer would still be visible right after the event even if it were about to close, so the
  // check comes after a pause.
  await computer.waitForTimeout(300)
  expect(await offer.isVisible()).toBe(true)
  // Each real Escape closes one layer: first the offer alone, with the viewer still there, then
  // the viewer.
  await keyboard.press('Escape')
  await offer.waitFor({ state: 'hidden' })
  await viewer.waitFor()
  await keyboard.press('Escape')
  await viewer.waitFor({ state: 'hidden' })
})

test('a mouse drags the banner on, and on again while it comes to rest', async () => {
  const computer = await newComputer()
  await signIn(computer, '13800000001')
  await computer.goto('/')
  const { mouse } = computer
  const strip = front(computer).locator('.home-banner-row')
  // The position in widths of the strip: 0 is the first picture, 1 the second. As the test
  // compares with toBe, a strip that stops between two pictures, say at 0.98, doesn't pass.
  const shown = () => strip.evaluate(({ scrollLeft, clientWidth }) => scrollLeft / clientWidth)
  const { x, y, width } = (await strip.boundingBox())!
  // Begun before the mouse moves, since waitForResponse doesn't see what has already arrived. The
  // drag has to wait for this script, which the first movement brings.
  const keys = computer.waitForResponse(/keys-.*js/)
  await mouse.move(x + 60, y + 60)
  await keys
  await computer.waitForTimeout(500)
  for (const picture of [1, 2]) {
    await mouse.move(x + width / 2, y + 60)
    await mouse.down()
    await mouse.move(x + width / 4, y + 60, { steps: 5 })
    // Held still before the release, so the pointer has no speed left and the quarter of a width
    // that it has gone must be enough. The next round presses again as soon as the position is
    // reached, with no pause between.
    await computer.waitForTimeout(600)
    await mouse.up()
    await expect.poll(shown).toBe(picture)
  }
})

test('whoever has only keys sees where they are, reads a notice and sets a time', async () => {
  const computer = await newComputer()
  await signIn(computer, '13800000002')
  const press = async (...keys: string[]) => { for (const key of keys) await computer.keyboard.press(key) }
  const focused = computer.locator(':focus')

  await go(computer, 'pageA/noticeList/noticeList')
  await front(computer).getByText('祝您早日开单').waitFor()
  await press('Tab', 'Tab')
  // An outline style of auto is the focus ring that the browser draws itself; where styles have
  // taken it away this would be none.
  await expect.poll(() => focused.evaluate(control => getComputedStyle(control).outlineStyle)).toBe('auto')
  await press('Enter')
  await at(computer, 'pageA/detail/detail')

  await go(computer, 'pageD/addActiveInfo/addActiveInfo')
  const app = computer.locator('#app')
  // Leaves a mark if the root element scrolls at any moment from here on, even if it scrolls back.
  // The title must still be missing after the picker has closed.
  await app.evaluate(element => { element.addEventListener('scroll', () => { element.setAttribute('title', 'pushed up') }) })
  await front(computer).getByRole('button', { name: '出发时间' }).focus()
  await press('Enter')
  await computer.getByText('确认', { exact: true }).waitFor()
  // ArrowDown moves the year on by one, which the text of the button confirms below; Tab then
  // leads to the months, whose text ends in 月.
  await press('ArrowDown', 'Tab')
  await expect.poll(() => focused.textContent()).toMatch(/月$/)
  await press('Enter')
  await front(computer).getByText(`${new Date().getFullYear() + 1}-`).waitFor()
  await computer.locator('.van-picker').waitFor({ state: 'hidden' })
  expect(await app.getAttribute('title')).toBeNull()
  // One Tab reaches the field for the days only if closing the picker has given the focus back to
  // the button before it.
  await press('Tab')
  expect(await focused.getAttribute('placeholder')).toBe('请输入天数')
})

test('Tab leads from the first field of an order to its last button', async () => {
  const computer = await newComputer()
  await signIn(computer, '13800000001')
  await go(computer, 'pageB/order/confirmOrder', { vehicleId: '2001' })
  await front(computer).getByRole('button', { name: '开始时间' }).focus()
  const focused = () => computer.evaluate(() => document.activeElement!.textContent)
  // The limit of 40 lets a focus that goes in circles end in a failed expectation instead of an
  // endless loop.
  for (let n = 0; n < 40 && await focused() !== '提交订单'; n++) await computer.keyboard.press('Tab')
  expect(await focused()).toBe('提交订单')
})

// Each row has a title, a page with its query, the text of the button that opens something, and
// two texts: one from the page below and one from what then lies above it.
test.each([
  ['a question over all pages', 'pageD/mySet/mySet', {}, '注销账户', ['账号安全', '是否确定注销账户!']],
  ['a popup of the page', 'pageF/shopDetail/shopDetail', { id: '7001' }, '立即购买', ['推荐', '确定']],
] as const)('%s is all that is read aloud until it closes, and its button has the focus again', async (_, path, query, name, [below, above]) => {
  const computer = await newComputer()
  await signIn(computer, '13800000002')
  await go(computer, path, query)
  const button = front(computer).getByText(name, { exact: true })
  // The accessibility tree comes through the DevTools protocol, so this test needs a Chromium
  // browser.
  const reader = await computer.context().newCDPSession(computer)
  const heard = async () => {
    const { nodes } = await reader.send('Accessibility.getFullAXTree')
    // Keeps those of the two texts that the tree contains. [above] alone means that the page below
    // is hidden from screen readers; both together would mean that it can still be read behind the
    // popup.
    return [below, above].filter(words => nodes.some(node => node.role?.value === 'StaticText' && node.name?.value === words))
  }
  await button.focus()
  // The key stays down on purpose. Playwright sends another down of the same key as a repeat, as a
  // held key does, and that must not confirm what has just opened.
  await computer.keyboard.down('Enter')
  await expect.poll(heard).toEqual([above])
  await computer.keyboard.down('Enter') // still held: no answer
  await computer.keyboard.up('Enter')
  expect(await heard()).toEqual([above])
  await computer.keyboard.press('Escape')
  await expect.poll(heard).toEqual([below])
  expect(await button.evaluate(control => control === document.activeElement)).toBe(true)

  await computer.keyboard.press('Enter')
  await expect.poll(() => computer.evaluate(() => document.activeElement?.matches('.van-popup'))).toBe(true)
})

test('when somebody else signs in beside it, a tab follows, and keeps nothing of the user before', async () => {
  const tab = await newComputer()
  // A second page in the same context shares its localStorage, as two tabs of one browser do.
  const other = await tab.context().newPage()
  const signInAs = async (mobile: string) => {
    await go(other, 'pages/login/APPlogin')
    await front(other).getByPlaceholder('请输入您的手机号').fill(mobile)
    await front(other).getByPlaceholder('请输入密码').fill('motuo123')
    await front(other).getByRole('checkbox').check()
    await front(other).getByText('立即登录').click()
    await at(other, 'pages/index/index')
  }
  await tab.goto('/')
  await at(tab, 'pages/login/APPlogin')
  await signInAs('13800000001')
  await at(tab, 'pages/index/index')
  await go(tab, 'pages/mine/mine')
  await front(tab).getByText('远方有风').waitFor()
  // The same user signing in again must leave the first tab on its page; the pause gives it time
  // to move if it were going to. Only another user sends it to the start page.
  await signInAs('13800000001')
  await tab.waitForTimeout(500)
  expect(await front(tab).getAttribute('data-page')).toBe('pages/mine/mine')
  await signInAs('13800000002')
  await at(tab, 'pages/index/index')
  expect(await tab.evaluate(() => localStorage.getItem('own') ?? '')).not.toContain('远方有风')
})
