/*
 * Runs two phones side by side against the app, one for the rider who writes and one for the rider
 * who reads, and checks that what one does reaches the other. The first test passes a post, a
 * comment and an answer back and forth; the second passes on a follow, a heart and a deletion. The
 * order of steps matters, as each phone looks for what the other has just stored. Numbers read on
 * the reader's phone are later expected on the author's.
 */
import { expect, test } from 'vitest'
import { addPhotos, at, front, go, newPhone, rewriteReplies, signIn, tap } from './support/browser'

test('a rider posts a picture; another finds it and says something, and the first hears of it and answers', async () => {
  const [author, reader] = [await newPhone(), await newPhone()]
  await Promise.all([author, reader].map(rewriteReplies))
  await signIn(author, '13800000011')
  await signIn(reader, '13800000001')

  await go(author, 'pages/circle/index')
  await front(author).getByLabel('发布').tap()
  await tap(author, '写动态')
  await at(author, 'pageD/writedynamic/writedynamic')
  await front(author).getByPlaceholder('分享这一刻途中的快乐...').fill('下班路上的晚霞，停下来看了十分钟')
  await addPhotos(author, '')
  await tap(author, '圈子')
  await author.getByText('确认', { exact: true }).tap()
  await tap(author, '发布')
  await at(author, 'pageD/release/release')

  await go(reader, 'pages/circle/index')
  await tap(reader, '摩友圈')
  await tap(reader, '下班路上的晚霞，停下来看了十分钟')
  await at(reader, 'pageB/DynamicDetail/DynamicDetail')
  await tap(reader, '聊点啥吧...')
  await reader.getByPlaceholder('聊点什么吧').fill('这是哪条路？')
  await tap(reader, '确定')
  await front(reader).locator('.comment-thread').getByText('这是哪条路？').waitFor()

  await go(author, 'pages/message/message')
  await tap(author, '互动消息')
  await tap(author, '评论消息')
  const message = front(author).locator('.comment', { hasText: '这是哪条路？' })
  await message.getByRole('button').tap()
  await author.getByPlaceholder(/^回复/).fill('滨江，往南第三个路口')
  await tap(author, '确定')
  // The answer is taken as sent once its field has gone. Reloading the reader's page earlier could
  // fetch the replies without it.
  await author.getByPlaceholder(/^回复/).waitFor({ state: 'hidden' })

  await reader.reload()
  await front(reader).locator('.replies').getByText('滨江，往南第三个路口').waitFor()
})

test('from a post a rider gets to know its author and finds back; the author sees the follower and the heart, and takes the post back', async () => {
  const [author, reader] = [await newPhone(), await newPhone()]
  await Promise.all([author, reader].map(rewriteReplies))
  await signIn(author, '13800000002')
  await signIn(reader, '13800000011')
  const title = '圈子规矩：集合、队形、手势'
  const post = (phone: typeof author) => front(phone).locator('.post-row', { hasText: title })
  // Takes the first digits from the text with 粉丝, so "12 粉丝" gives 12. Without any digits it
  // throws, rather than compare NaN.
  const fans = async (phone: typeof author) => Number((await front(phone).locator('.rider-head').getByText('粉丝').innerText()).match(/\d+/)![0])

  await go(reader, 'pageD/circle/circle', { id: '5001' })
  await tap(reader, '精华')
  await front(reader).locator('.post-author', { hasText: '老陈的车库' }).first().tap()
  await at(reader, 'pageD/personalHome/personalHome')
  const follow = front(reader).locator('.rider-head .small-button')
  // Read before the tap to keep the check relative: 12 fans must become 13, whatever the account
  // starts with.
  const before = await fans(reader)
  await follow.tap()
  await front(reader).locator('.rider-head').getByText('已关注').waitFor()
  await expect.poll(() => fans(reader)).toBe(before + 1)
  await tap(reader, '文章')
  const hearts = () => post(reader).locator('.like-button').innerText()
  const old = await hearts()
  await post(reader).locator('.like-button').tap()
  // Whether the heart was given before is left open; its text just has to change. The new text is
  // what the author must see as well.
  await expect.poll(hearts).not.toBe(old)
  const shown = await hearts()
  await reader.goBack()
  await at(reader, 'pageD/circle/circle')

  await go(author, 'pageD/personal/personal')
  await tap(author, '文章')
  await expect.poll(() => fans(author)).toBe(before + 1)
  await expect.poll(() => post(author).locator('.like-button').innerText()).toBe(shown)
  await post(author).getByText('删除').tap()
  await author.locator('.van-dialog__confirm').tap()
  await post(author).waitFor({ state: 'hidden' })

  await go(reader, 'pageD/personalHome/personalHome', { id: '1002' })
  await tap(reader, '文章')
  // Some other post must be there first: a list that is still loading would also count 0.
  await front(reader).locator('.post-row').first().waitFor()
  expect(await post(reader).count()).toBe(0)
})
