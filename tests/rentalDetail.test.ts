/*
 * Walks through the app as a rider who only looks around, and checks that going back restores what
 * was left. Four motorcycles are opened one from another, with the scroll position noted before
 * each step; the way back compares the positions in reverse order. The rest covers a double tap,
 * the identity check before an order, and a request that is never answered.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { front, go, newPhone, signIn } from './support/browser'

const scroller = (phone: Page) => front(phone).locator('.page-scroller')
/**
 * Asks for the front page anew at each call, so the same helper serves whichever page lies on top.
 */
const place = (phone: Page) => scroller(phone).evaluate(element => element.scrollTop)

test('from the feed to a motorcycle, on to others, back to each place, and to the check before the order', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000015') // her name is not verified, and for the moment she just wants to look
  await phone.goto('/')
  await phone.getByText('立即认证').waitFor()
  // A tap near the corner meets the overlay and not the dialog on it, and so closes the question
  // without an answer.
  await phone.locator('.van-overlay').tap({ position: { x: 20, y: 60 } })
  await phone.getByText('立即认证').waitFor({ state: 'hidden' })

  await front(phone).locator('.feed-card', { hasText: '元/天' }).first().tap()
  // The pattern wants two words, so the read waits until the heading has been filled with a name.
  const firstName = await front(phone).locator('h1', { hasText: /\S+ \S+/ }).textContent()

  const places: number[] = []
  for (let depth = 0; depth < 4; depth++) {
    const rows = front(phone).locator('.recommendations .vehicle-row')
    await rows.first().waitFor()
    // Reaching the end makes the page load more; only then is there a thirteenth row, number 12
    // counted from zero.
    await scroller(phone).evaluate(element => element.scrollTo(0, element.scrollHeight))
    await rows.nth(12).scrollIntoViewIfNeeded() // on the second page of recommendations
    places.push(await place(phone))
    const name = await rows.nth(12).locator('h3').textContent()
    await rows.nth(12).tap()
    // Without this wait the next round could still find the rows of the page being left.
    await front(phone).locator('h1', { hasText: name! }).waitFor()
  }
  // The page left last is the first to come back, hence the reverse order.
  for (const before of places.reverse()) {
    const answer = phone.waitForResponse('**/recommendVehicles') // asked for again, for whatever has changed meanwhile
    await phone.goBack()
    await (await answer).finished()
    // Compared after the fresh answer has arrived, because redrawing the list is what could move
    // the page.
    await expect.poll(() => place(phone)).toBe(before)
  }

  expect(await front(phone).locator('h1', { hasText: /\S+ \S+/ }).textContent()).toBe(firstName)
  const bargain = front(phone).getByText('申请砍价')
  const { x, y } = (await bargain.boundingBox())!
  // Raw touches at a fixed point do not wait for the button, so the second lands on whatever the
  // first has opened. If two dialogs came of it, the tap on '取消' would find two matches and fail.
  for (const _ of ['double', 'tap']) await phone.touchscreen.tap(x + 5, y + 5)
  await phone.getByText('取消').tap()
  await front(phone).getByText('立即租赁').tap()
  await phone.getByText('立即认证').tap()
  await front(phone).and(phone.locator('[data-page="pageA/map/attestationId"]')).waitFor()
})

test('what lies below riders’ opinions is seen even if those never come', async () => {
  const phone = await newPhone()
  // The handler neither answers nor aborts, so the request stays open for good instead of failing.
  await phone.route('**/selectOneCarEvaluate', () => {})
  await go(phone, 'pageA/carDetail/carDetail', { vehicleId: '2001' })
  await front(phone).locator('.recommendations').waitFor()
})
