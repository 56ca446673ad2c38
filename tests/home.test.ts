/*
 * Checks the start page and what leads away from it: the feed of a city and the place kept in it,
 * pictures that load ahead of scrolling, and the way back out of a web page shown in a frame.
 * These tests sign in on a new phone and go through the page itself. The last one needs no
 * browser: it fetches the built files from the address that the test setup provides.
 */
import { expect, inject, test } from 'vitest'
import { front, newPhone, signIn } from './support/browser'

test('a rider sees what can be ridden here, looks elsewhere, and comes back to the same place in the feed', async () => {
  const phone = await newPhone({ geolocation: { longitude: 120.13, latitude: 30.26 } })
  await signIn(phone, '13800000001')
  await phone.goto('/')
  const page = front(phone)
  const cards = page.locator('.feed-card h3')
  await page.getByText('杭州市').waitFor()
  await cards.first().waitFor()
  const here = await cards.allTextContents()

  await page.getByText('杭州市').tap()
  await phone.getByText('确认').tap() // the first province: 北京市
  await page.getByText('北京市').waitFor()
  await cards.nth(15).waitFor()
  expect(await cards.allTextContents()).not.toEqual(here)

  // Found by its own name rather than through front(), so that its position can still be read
  // while the page of the card lies over it.
  const scroller = phone.locator('[data-page="pages/index/index"] .page-scroller')
  await scroller.evaluate(element => element.scrollTo(0, 1500))
  await cards.nth(20).waitFor() // the next page has come by itself
  const place = () => scroller.evaluate(element => element.scrollTop)
  const card = cards.nth(7)
  const name = await card.textContent()
  await card.tap() // scrolls there first
  await page.locator('h1, h2').getByText(name!).first().waitFor()
  // Read after the tap, because Playwright first scrolls the card into view and so leaves the 1500
  // from above. More than 500 makes sure that a list thrown back to 0 can't pass for the same
  // place.
  const before = await place()
  expect(before).toBeGreaterThan(500)
  await phone.goBack()
  await cards.first().waitFor()
  expect(await place()).toBe(before)
})

test('pictures come before one has scrolled to them', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  await phone.goto('/')
  // A picture that hasn't loaded has a naturalWidth of 0 and counts as 0; a loaded one counts with
  // its distance from the top of the window. The highest value thus passes 1000 only when a
  // picture that far down has loaded.
  await expect.poll(() => phone.evaluate(() => Math.max(...[...document.querySelectorAll<HTMLImageElement>('.feed-card img')]
    .map(picture => picture.naturalWidth && picture.getBoundingClientRect().top)))).toBeGreaterThan(1000)
})

test('links that were followed in a web page don\'t hold up the way back', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  await phone.goto('/')
  const at = (path: string) => phone.waitForFunction(wanted =>
    document.querySelector<HTMLElement>('.page[data-front]')?.dataset.page === wanted, path)
  await front(phone).locator('.home-banner img').first().tap()
  await at('pages/webview')
  await phone.frameLocator('iframe').getByRole('heading').first().waitFor()
  // Following a link inside the frame adds an entry to the history of the whole tab. One tap on 返回
  // must still reach the start page, not the frame's former document.
  const entries = await phone.evaluate(() => history.length)
  await phone.frames()[1]!.evaluate(() => {
    const link = Object.assign(document.createElement('a'), { href: '/html/long_ride.html', textContent: 'next' })
    document.body.prepend(link)
  })
  await phone.frameLocator('iframe').getByText('next').tap()
  await phone.waitForFunction(before => history.length > before, entries)
  await front(phone).getByLabel('返回').tap()
  await at('pages/index/index')
  await front(phone).getByPlaceholder('寻找心仪的好车').tap()
  await at('pages/index/search')
  // The address must have followed as well before going back, as goBack() works on the history and
  // not on what is shown.
  await phone.waitForFunction(() => location.hash === '#/pages/index/search')
  await phone.goBack()
  await at('pages/index/index')
})

test('the built files ask in their very first line to be compiled when they arrive: anywhere else that does nothing', async () => {
  const address = inject('address')
  const read = async (path: string) => await (await fetch(new URL(path, address))).text()
  // Takes the file of the first script tag with a src; of its text only the part before the first
  // line break counts.
  const [, first = ''] = /<script[^>]* src="([^"]+)"/.exec(await read('/'))!
  expect((await read(first)).split('\n')[0]).toBe('//# allFunctionsCalledOnLoad')
})
