/*
 * Checks the ride page from both sides: a rider who only reads it, and the organiser who changes
 * its pictures. A change sends the whole set of media, so the tests count the pictures in each
 * request and then ask the server what it kept. Refused changes must disappear from the page
 * again. The last cases compare which date two pages give a review.
 */
import { expect, test } from 'vitest'
import { calm, fails, front, open, refusal, sentTo, tap } from '../../../tests/support/app'
import { people, trips } from '../../../server/seed'
import { editmyactivity, eventdetails, selectevaluationreply } from '../../api/activity'
import { choosePictures, chooseVideo } from '../../platform/media'
import { toast } from '../../platform/dialogs'

/**
 * atob yields one character per byte, and the char codes turn them back into bytes, so the file
 * holds real binary content.
 */
const picture = (name: string) => new File([Uint8Array.from(atob('R0lGODlhAQABAAAAACwAAAAAAQABAAACAkQBADs='), char => char.charCodeAt(0))], name, { type: 'image/gif' })
const headings = () => [...front().querySelectorAll('h2')].map(({ textContent }) => textContent)
const add = (heading: string) => [...front().querySelectorAll('section')].find(section => section.querySelector('h2')?.textContent === heading)!.querySelector<HTMLElement>('.add')!
/**
 * One pair of counts per save. An empty text would split into one empty entry, so it is counted as
 * 0 separately.
 */
const sets = () => sentTo(editmyactivity).map(({ beautifulScenery, charmingPhoto }) => [beautifulScenery, charmingPhoto].map(list => list ? list.split(',').length : 0))

test('a rider sees what the ride is about and who comes, and changes nothing, whatever the link says', async () => {
  // The link carries types '1', as the organiser's does below, but the rider of this account gets
  // no picture grid from it.
  await open('pageD/publisher/publisher', { id: trips.underWay, types: '1', statuse: '进行中' }, { as: people.rider })
  expect(headings()).toEqual(['发布者联系方式', '活动详情', '保险要求', '装备要求', '活动内容', '沿途美照', '宣传视频'])
  expect([front().querySelector('.ride-cover')!.textContent, front().querySelector('.picture-grid')]).toEqual(['报名截止', null])
  await tap('活动名单')
  expect([...front().querySelectorAll('.rider-row')].map(row => row.textContent)).toHaveLength(2)
})

test('the organiser\'s pictures are saved as a whole, one change after the other', async () => {
  await open('pageD/publisher/publisher', { id: trips.own, types: '1' }, { as: people.rider })
  expect(headings().slice(-3)).toEqual(['沿途美照', '往期靓照', '宣传视频'])
  choosePictures.answers([picture('1.gif'), picture('2.gif')], [picture('3.gif')])
  // click() doesn't wait as tap does, so the second change is made without waiting for the first.
  // Each save sends the complete set, and would drop the other's pictures if it started from an
  // old one.
  add('沿途美照').click()
  add('往期靓照').click()
  await calm()
  // The first such button on the page belongs to 沿途美照, which goes from two pictures to one. 往期靓照
  // keeps its single one.
  await tap(front().querySelector<HTMLElement>('[aria-label="删除第1张"]')!)
  // The reviews are read four times, which fits the opening and the three saves.
  expect([choosePictures.asked, sets().at(-1), sentTo(selectevaluationreply).length]).toEqual([[[{ count: 9 }], [{ count: 9 }]], [1, 1], 4])
  const { result } = await eventdetails({ id: trips.own })
  expect([result.beautiful_scenery, result.charming_photo].map(list => String(list).split(',').length)).toEqual([1, 1])
})

test('a change that is refused is taken back', async () => {
  await open('pageD/publisher/publisher', { id: trips.own, types: '1' }, { as: people.rider })
  fails(editmyactivity, refusal('稍后再试'))
  chooseVideo.answers(new File(['1'], 'a.mp4', { type: 'video/mp4' }))
  choosePictures.answers([picture('1.gif')])
  await tap(add('沿途美照'))
  // No picture is left, and the ride is read twice: on opening, and again after the refusal to
  // show what the server has.
  expect([toast.asked.at(-1), front().querySelectorAll('.picture').length, sentTo(eventdetails).length]).toEqual([['稍后再试'], 0, 2])
})

// The publisher page prefers time and falls back to create_time when it is null. The evaluation
// page shows create_time even when time is set.
test.each([
  ['pageD/publisher/publisher', '2026-12-01 08:30:00', '2026-12-01 08:30:00'],
  ['pageD/publisher/publisher', '2026-12-02 09:00:00', null],
  ['pageD/userEvaluation/userEvaluation', '2026-12-02 09:00:00', '2026-12-01 08:30:00'],
] as const)('%s shows that a review is of %s', async (page, expected, time) => {
  const review = { id: '1', lb_evaluate_type: 2, time, create_time: '2026-12-02 09:00:00' }
  fails(selectevaluationreply, { body: { code: 200, message: '', result: [review] } })
  await open(page, { id: trips.own }, { as: people.rider })
  expect(front().querySelector('.review-row time')!.textContent).toBe(expected)
})
