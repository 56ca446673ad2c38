/*
 * Follows one sale between two phones: the buyer filters the market, opens a motorcycle and asks,
 * the seller answers from a second phone, and the buyer goes back to the list and finds the answer
 * on opening the page again. The question is the thread between them, as both look for its exact
 * text. Reduced motion spares the taps from hitting what is still sliding.
 */
import { expect, test } from 'vitest'
import { at, front, go, newPhone, signIn, tap } from './support/browser'

test('a buyer finds a motorcycle, looks through its page, asks, and is answered by the seller', async () => {
  // The time makes the text unique, so a question from an earlier run can't be mistaken for this
  // one.
  const question = `${new Date().toISOString()} 能看车吗？`
  const buyer = await newPhone({ reducedMotion: 'reduce' })
  await signIn(buyer, '13800000001')
  await buyer.goto('/')
  await tap(buyer, '二手车')
  await at(buyer, 'pageE/homePage/homePage')
  const scroller = front(buyer).locator('.page-scroller')
  const place = () => scroller.evaluate(element => Math.round(element.scrollTop))

  await tap(buyer, '价格')
  await tap(buyer, '4-7w元')
  await tap(buyer, '确定')
  const name = front(buyer).getByText('苍隼 R600 曜石黑')
  // The wanted motorcycle may be on a page of the list that isn't loaded yet, so each try scrolls
  // 300 further until it shows.
  await expect.poll(async () => {
    await scroller.evaluate(element => element.scrollBy(0, 300))
    return name.isVisible()
  }).toBe(true)
  // Centred beforehand so that the tap needn't scroll; otherwise the place noted next would differ
  // from the one that is left.
  await name.evaluate(element => element.scrollIntoView({ block: 'center' }))
  const before = await place()
  await name.tap()
  await at(buyer, 'pageE/carDetail/carDetail')

  // The marks of the sections hold although pictures and messages have come after them.
  await front(buyer).getByText('展开更多').waitFor()
  const heading = front(buyer).getByText('推荐车辆')
  await scroller.evaluate(element => element.scrollTo(0, 200))
  // Goes there, away and there again, starting from 200, so that a jump is measured from different
  // places.
  for (const tab of ['推荐', '详情', '推荐']) await front(buyer).getByRole('button', { name: tab, exact: true }).tap()
  await expect.poll(() => front(buyer).locator('[aria-current=true]').textContent()).toBe('推荐')
  expect((await heading.boundingBox())!.y).toBeLessThan(80)

  await tap(buyer, '写留言')
  await front(buyer).getByPlaceholder('在这里输入您想说的吧！').fill(question)
  await tap(buyer, '确认发布')
  await front(buyer).getByText(question).waitFor()

  const seller = await newPhone({ reducedMotion: 'reduce' })
  await signIn(seller, '13800000007')
  await go(seller, 'pageA/noticeList/noticeList')
  await front(seller).getByText(question).waitFor()
  await go(seller, 'pageE/carDetail/carDetail', { vehicleId: '2025' })
  await front(seller).locator('article', { hasText: question }).getByText('回复').tap()
  await front(seller).getByPlaceholder('在这里输入您想说的吧！').fill(`回答 ${question}`)
  await tap(seller, '确认发布')
  await front(seller).getByText(`回答 ${question}`).waitFor()

  await buyer.goBack()
  await at(buyer, 'pageE/homePage/homePage')
  await expect.poll(place).toBe(before)
  // Opened anew, the page has to show the answer, which was written after the buyer's first visit.
  await name.tap()
  await front(buyer).getByText(`旧时光车房车主：回答 ${question}`).waitFor()
})
