/*
 * Looks at a rider's home page as another rider and follows its links, the follow button and the
 * like buttons. The number of fans and the pressed hearts are read from the page before and after
 * each tap, then compared with the requests sent. A refused follow must leave both the label and
 * the number alone. The last cases check how long names are cut.
 */
import { expect, test } from 'vitest'
import { people } from '../../../server/seed'
import { fails, front, open, refusal, screen, sentTo, tap } from '../../../tests/support/app'
import {
  deleteCircleMutually, insertArticleGiveLike, insertCircleMutually, selectCircleMutually, selectUserCircleArticle, selectUserCircleDynamic,
} from '../../api/circle'
import { myJoinCircle } from '../../api/publish'
import { userInfo } from '../../api/user'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { shortened } from '../../shared/shortened'

const look = (id: string = people.owner, as: string | undefined = people.courier) => open('pageD/personalHome/personalHome', { id }, { as })
const followButton = () => front().querySelector<HTMLElement>('.rider-head .small-button')!
/**
 * Whitespace is removed first, so that a number and its label match even when the markup puts
 * space between them.
 */
const fans = () => Number(/(\d+)粉丝/.exec(front().textContent.replaceAll(/\s/g, ''))![1])

test('a rider’s home page comes with one question each, and leads to all that it shows', async () => {
  // An answer for each page that may be opened. The taps on 文章 and 话题 only change the tab, which
  // leaves four paths in the list below.
  openPage.answers(...Array.from({ length: 5 }))
  await look()
  // A second request to one of these endpoints would mean that the page loads the same data twice.
  expect([userInfo, myJoinCircle, selectCircleMutually, selectUserCircleDynamic].map(endpoint => sentTo(endpoint).length)).toEqual([1, 1, 1, 1])
  expect(screen().getByRole('heading', { name: '老陈的车库的主页' })).toBeTruthy()
  await tap('他的圈子')
  await tap('头像')
  await tap('文章')
  await tap('妙峰山路书：四十二个弯，哪几个要小心')
  await tap('话题')
  await tap('进入')
  expect(openPage.asked.map(([path]) => path)).toEqual([
    'pageD/hisCircle/hisCircle', 'pageD/personal/personal', 'pageD/articleDetail/articleDetail', 'pageB/topicDetail/topicDetail',
  ])
  expect(openPage.asked[0]![1]).toEqual({ id: people.owner })
})

test('following shows once it is accepted, with the new number of fans', async () => {
  await look(people.teacher)
  const before = fans()
  fails(insertCircleMutually, refusal('系统繁忙'))
  await tap(followButton())
  expect([toast.asked, screen().queryByText('已关注'), fans()]).toEqual([[['系统繁忙']], null, before])
  fails(insertCircleMutually)
  await tap(followButton())
  expect([toast.asked.at(-1), fans()]).toEqual([['关注成功'], before + 1])
  await tap(followButton())
  // Unfollowing brings the number back to where it began, and names the follower as userid and the
  // one followed as focusid.
  expect([toast.asked.at(-1), fans(), sentTo(deleteCircleMutually)]).toEqual([['取消成功'], before, [{ userid: people.courier, focusid: people.teacher }]])
})

test('several articles are liked one right after the other, and the list says how many do', async () => {
  await look()
  await tap('文章')
  const hearts = () => [...front().querySelectorAll<HTMLElement>('.like-button')]
  // Both hearts are taken before the first like, so the second tap also shows that the row's
  // element outlives the reload in between.
  const [first, second] = hearts()
  await tap(first!)
  await tap(second!)
  // Two likes and three readings of the list: one when the tab opens and one after each like.
  expect([sentTo(insertArticleGiveLike).length, sentTo(selectUserCircleArticle).length, hearts().slice(0, 2).map(heart => heart.getAttribute('aria-pressed'))])
    .toEqual([2, 3, ['true', 'true']])
})

test('one doesn’t follow oneself, and finds no way to', async () => {
  await look(people.courier)
  expect([followButton(), front().textContent]).toEqual([null, expect.stringContaining('他的圈子')])
})

// With room for six, a name of six characters stays whole and one of seven loses its last to the
// dots. The family emoji is built from several code points but counts as one, so it must not be
// cut apart.
test.each([['老陈的车库们', '老陈的车库们'], ['老陈的车库和他', '老陈的车库和...'], ['一二三四五👨‍👩‍👧六', '一二三四五👨‍👩‍👧...']])('the name %s is shown as %s', (name, shown) => {
  expect(shortened(name, 6)).toBe(shown)
})
