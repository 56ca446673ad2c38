/*
 * Checks how long lists behave: where they stand after filtering or changing tabs, when they fetch
 * more, and what they leave unfetched. Positions are measured in pixels from the top of the
 * window, so the tests scroll first, note a position and compare it after the action. Requests are
 * counted or recorded by listeners that are set before the page opens, since one set later would
 * miss the first of them. Two of the tests replace nothing on the server side and simply watch the
 * traffic; another answers two calls itself to get a list of any length.
 */
import { expect, test } from 'vitest'
import { at, front, go, newPhone, signIn, tap } from './support/browser'

/**
 * One page gets these as separate query values, two others as JSON in obj. The coordinates are
 * text, as they would be in an address.
 */
const place = { currentCity: '北京市', curremtProvince: '北京市', currentCounty: '全部', lat: '39.93', lng: '116.42' }

test('the filter opens over the list without moving it; what is found begins right below the bar', async () => {
  const phone = await newPhone({ reducedMotion: 'reduce' }) // a tap on what still slides scrolls it elsewhere
  await signIn(phone, '13800000001')
  await phone.goto('/')
  await front(phone).locator('.feed-card').first().waitFor()
  await front(phone).getByText('租车', { exact: true }).first().tap()
  const rows = front(phone).locator('.vehicle-row')
  const bar = front(phone).locator('.filter-bar')
  const filter = bar.getByText('筛选')
  // boundingBox() measures from the window, not from the start of the list, so scrolling changes
  // it too. That makes it fit to show that a row hasn't moved on the screen.
  const top = async (what: typeof rows) => Math.round((await what.boundingBox())!.y)

  await rows.nth(5).waitFor()
  await front(phone).locator('.page-scroller').evaluate(element => element.scrollTo(0, 600))
  const before = await top(rows.nth(3))
  const searchField = 44
  expect(await top(bar)).toBe(searchField)
  await filter.tap()
  const sure = front(phone).getByText('确定')
  expect(await top(sure)).toBeGreaterThan(700)
  // Closes the panel again without choosing anything; the fourth row must then be at the very
  // pixel where it was before.
  await filter.tap()
  expect(await top(rows.nth(3))).toBe(before)

  await filter.tap()
  await front(phone).locator('.filter-panel').getByText('越野车').tap()
  await sure.tap()
  await front(phone).getByText('没有更多了').waitFor()
  expect(await rows.count()).toBe(2)
  await expect.poll(() => top(bar)).toBe(searchField)
  // The list was scrolled by 600 and has shrunk to two rows. The first of them has to begin above
  // 144, so no gap may be left below the bar, which itself stays at 44.
  expect(await top(rows.first())).toBeLessThan(searchField + 100)
})

test('each jump to the end of a list brings its next page', async () => {
  const phone = await newPhone()
  await go(phone, 'pageA/hotRent/hotRent', place)
  const rows = front(phone).locator('.vehicle-row')
  await rows.first().waitFor()
  // The jump belongs inside the poll: whenever rows are added the end moves further down, and one
  // jump alone would stop at the former end.
  await expect.poll(async () => {
    await front(phone).locator('.page-scroller').evaluate(element => element.scrollTo(0, element.scrollHeight))
    return rows.count()
  }).toBeGreaterThan(18)
})

test('a long list rests while a short one is shown in its place', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  // Counts the requests and also goes into the names, so each answer brings ten new people: 粉丝0-0
  // to 粉丝0-9, then 粉丝1-0 and so on. With a total of 4000 the list is never complete, and would ask
  // again if it were awake.
  let asked = 0
  await phone.route('**/selectFocusMutually', route => {
    const list = Array.from({ length: 10 }, (_, n) => ({ userid: `${asked}-${n}`, lb_nickname: `粉丝${asked}-${n}` }))
    asked++
    return route.fulfill({ json: { code: 200, message: '', result: { list, total: 4000 } } })
  })
  // The other tab stays empty, so its end is in view at once: the situation in which a hidden list
  // could take itself for scrolled to the end.
  await phone.route('**/selectUserMutually', route => route.fulfill({ json: { code: 200, message: '', result: { list: [], total: 0 } } }))
  await go(phone, 'pageD/myinformation/follow')
  await front(phone).getByText('粉丝0-9').waitFor()
  await tap(phone, '我的关注')
  await front(phone).getByText('暂无数据~').waitFor()
  // Noted only when the empty tab is shown, because the long list may rightly have fetched several
  // pages by then. From here on, leaving and coming back must add none.
  const before = asked
  await go(phone, 'pageD/invoice/invoice')
  await at(phone, 'pageD/invoice/invoice')
  await phone.goBack()
  await at(phone, 'pageD/myinformation/follow')
  await phone.waitForTimeout(500)
  expect(asked).toBe(before)
})

test('the districts of China come when a region is chosen, not before', async () => {
  const phone = await newPhone()
  const loaded: string[] = []
  phone.on('request', request => loaded.push(request.url()))
  await go(phone, 'pageA/SpecialCarRental/SpecialCarRental', { obj: JSON.stringify(place) })
  await front(phone).locator('.vehicle-row').first().waitFor()
  // A row is waited for first, so that the page has done its own loading before the absence of
  // RegionPanel is checked.
  expect(loaded.filter(url => url.includes('RegionPanel'))).toEqual([])
  await front(phone).getByText('城市').tap()
  await front(phone).getByText('浙江省').tap()
  await front(phone).getByText('杭州市').tap()
  await front(phone).getByText('确定').tap()
  await front(phone).locator('.vehicle-row').getByText('杭州市').first().waitFor()
})

test('whatever ends the typing, it is searched once', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  const searches: string[] = []
  phone.on('request', request => {
    if (request.url().endsWith('insertUserPretialHistory')) searches.push(new URLSearchParams(request.postData()!).get('content')!)
  })
  // Tied to both the page's name and its being in front, so that results left over in a page
  // behind can't satisfy a wait.
  const results = phone.locator('.page[data-front][data-page="pageA/searchSpecialCarRental/searchSpecialCarRental"]')
  const field = front(phone).getByPlaceholder('搜索您想要的车辆、城市')
  await go(phone, 'pageA/search/search', { obj: JSON.stringify(place) })

  await field.fill('X500')
  await front(phone).getByText('搜索', { exact: true }).tap()
  await results.locator('.vehicle-row').waitFor()
  await phone.goBack()
  await field.fill('上海')
  await field.press('Enter')
  await results.getByText('上海市').first().waitFor()
  await phone.goBack()
  await front(phone).locator('.chip').getByText('上海').waitFor() // moves the others on
  // This X is typed but never sent. The tap on a chip ends the typing as well, and must search for
  // the chip's word alone: the list below has no X in it.
  await field.fill('X')
  await front(phone).locator('.chip').getByText('踏板').tap()
  await results.getByText('M300').waitFor()
  expect(searches).toEqual(['X500', '上海', '踏板'])
})

test.each([
  'pageA/interactionMessage/interactionMessage', 'pageD/collect/collect', 'pageD/myinformation/follow',
] as const)('%s: another tab begins at its top, and the one before is found where it was left', async path => {
  // A window only 300 high lets even a short list scroll by 90. The fourth picture is waited for
  // as the list needs some height before that.
  const phone = await newPhone({ viewport: { width: 375, height: 300 } })
  await signIn(phone, '13800000001')
  await go(phone, path)
  const tabs = front(phone).locator('.van-tab')
  const scroller = front(phone).locator('.page-scroller')
  const place = () => scroller.evaluate(element => element.scrollTop)
  await front(phone).locator('.van-tab__panel img').nth(3).waitFor()
  await scroller.evaluate(element => element.scrollTo(0, 90))
  await tabs.nth(1).tap()
  // Read once, without polling: the position must be right as soon as the tap is over, not after a
  // visible jump.
  expect(await place()).toBe(0)
  await tabs.nth(0).tap()
  expect(await place()).toBe(90)
})

test('below a circle’s picture each tab begins with its first post, right under the tabs', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  await go(phone, 'pageD/circle/circle', { id: '5001' })
  const tabs = front(phone).locator('.post-tabs')
  const posts = front(phone).locator('.post-tab')
  await posts.locator('.post-row').nth(1).waitFor()
  // Hides the first 40 or 400 pixels of the posts before each change. Both tabs come up twice, so
  // a tab is also opened again after it was left far down.
  for (const [title, hidden] of [['热门', 40], ['精华', 400], ['热门', 400], ['精华', 400]] as const) {
    await posts.evaluate((element, hidden) => {
      // Brings the start of the posts to the top edge first, so that the extra distance counts
      // from there and not from where the last round ended.
      element.scrollIntoView()
      element.closest('.page-scroller')!.scrollTop += hidden
    }, hidden)
    await tabs.getByText(title).tap()
    await posts.locator('.post-row').first().waitFor()
    // However much was hidden, the posts must begin at 88 again, where the tabs above them end.
    expect((await posts.boundingBox())!.y).toBe(88)
  }
})
