/*
 * Checks the lists of one's own posts: their counts, what a return from a post keeps, and how each
 * kind is deleted. Rows are found by their text, and a deletion is judged by the request sent, the
 * message shown and whether the row is still there. Articles ask for a confirmation first, while
 * topics on the issue page go without one.
 */
import { expect, test } from 'vitest'
import { people } from '../../../server/seed'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap } from '../../../tests/support/app'
import { deleteArticleInfo, selectUserCircleArticle } from '../../api/circle'
import { deleteTopicInfo, userInfo } from '../../api/user'
import { confirm, toast } from '../../platform/dialogs'
import { openPage, pressBack } from '../../platform/pages'

const title = '妙峰山路书：四十二个弯，哪几个要小心'
/**
 * Climbs from the text to its article element, so that the button pressed belongs to that row and
 * not to the first one on the page.
 */
const removeOf = (text: string) => screen().getByText(text, { exact: false }).closest('article')!.querySelector<HTMLElement>('.post-delete')!
const articles = () => /(\d+) ?文章/.exec(front().textContent)![1]

test('one’s own home page shows the numbers of the lists, and a deletion is asked about first', async () => {
  await open('pageD/personal/personal', {}, { as: people.owner })
  await tap('文章')
  const before = Number(articles())
  expect([before, front().textContent]).toEqual([front().querySelectorAll('.post-row').length, expect.stringContaining('周末山路圈子')])

  // One answer for each of the three taps below: the first declines and sends nothing, the second
  // meets a refusal and keeps the row, the third deletes it.
  confirm.answers(false, true, true)
  await tap(removeOf(title))
  expect(sentTo(deleteArticleInfo)).toEqual([])
  fails(deleteArticleInfo, refusal('系统繁忙'))
  await tap(removeOf(title))
  expect([toast.asked, screen().queryByText(title)]).toEqual([[['系统繁忙']], expect.anything()])
  // Called without a reply, fails lifts the refusal set above, and the next request succeeds.
  fails(deleteArticleInfo)
  await tap(removeOf(title))
  expect([toast.asked.at(-1), screen().queryByText(title), Number(articles())]).toEqual([['操作成功'], null, before - 1])
})

test('whoever comes back from a post finds the tab and its rows again, with new counts', async () => {
  await open('pageD/personal/personal', {}, { as: people.owner })
  await tap('文章')
  await tap(title)
  expect(shownPage()).toBe('pageD/articleDetail/articleDetail')
  await pressBack()
  await calm()
  // Two requests each: one for the first visit and one for the return, which refreshes the numbers
  // while the tab stays chosen.
  expect([screen().queryByText(title), sentTo(selectUserCircleArticle).length, sentTo(userInfo).length]).toEqual([expect.anything(), 2, 2])
})

test('videos stay on the server until they are played', async () => {
  await open('pageD/personal/personal', {}, { as: people.photographer })
  await tap('视频')
  expect([...front().querySelectorAll('video')].map(video => video.getAttribute('preload'))).toEqual(['none', 'none'])
})

test('publications are deleted at once, topics by their own call', async () => {
  // The answer stands in for opening the topic, so the list stays in front for the deletion that
  // follows.
  openPage.answers(undefined)
  await open('pageD/issue/issue', {}, { as: people.rider })
  await tap('话题')
  const [text] = [...front().querySelectorAll('.topic-row p')].map(topic => topic.textContent)
  await tap('进入')
  expect(openPage.asked).toEqual([['pageB/topicDetail/topicDetail', { id: expect.any(String) as string }]])
  await tap(removeOf(text!))
  // No question was asked, although the row is gone.
  expect([confirm.asked, sentTo(deleteTopicInfo).length, toast.asked, screen().queryByText(text!)]).toEqual([[], 1, [['操作成功']], null])
})
