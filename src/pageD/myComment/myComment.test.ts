import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { fails, front, open, refusal, screen, sentTo, tap, toEnd } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { comments, posts, type PostKind } from '../../../server/tables'
import { delCircleArticleComment, getCircleArticle, getVehicleEvaluate, selectUserDynamicComList } from '../../api/comment'
import { toast } from '../../platform/dialogs'

const rows = () => [...front().querySelectorAll('article')].map(row => row.textContent)
const openPage = () => open('pageD/myComment/myComment', {}, { as: people.unverified })

/** So many comments, numbered from the newest, on one post that has nothing else. */
function write(kind: PostKind, count: number, text = '评论') {
  const recordId = db.select().from(posts).where(eq(posts.kind, kind)).get()!.id
  db.insert(comments).values(Array.from({ length: count }, (_, n) => ({
    kind, recordId, userid: people.unverified, beuserid: people.owner, comdetails: `${text}${n + 1}。`, createTime: `2026-03-05 08:${59 - n}:00`,
  }))).run()
}
const texts = () => rows().map(row => /评论\d+/.exec(row)?.[0])
const numbered = (...numbers: number[]) => numbers.map(n => `评论${n}`)
const upTo = (count: number) => Array.from({ length: count }, (_, n) => n + 1)

test('each tab begins anew; an empty one says so', async () => {
  write('dynamic', 21)
  await openPage()
  expect([rows(), toast.asked]).toEqual([[], [['已经到底了！']]])
  await tap('车辆')
  expect(sentTo(getVehicleEvaluate)).toEqual([{ userid: people.unverified, pageNo: '0', pageSize: '10' }])

  await tap('动态')
  for (const _ of [1, 2, 3]) await toEnd()
  expect(texts()).toEqual(numbered(...upTo(21)))
  expect(toast.asked).toHaveLength(2)
  await tap('视频')
  await tap('动态')
  expect(texts()).toEqual(numbered(...upTo(10)))
  expect(sentTo(selectUserDynamicComList).map(({ page }) => page)).toEqual(['0', '1', '2', '3', '0'])
})

test('exactly the tapped row goes, once the back end has accepted it, and the next page skips none', async () => {
  write('article', 12)
  await openPage()
  await tap('文章')
  const remove = (n: number) => screen().getAllByText('删除')[n]!
  fails(delCircleArticleComment, refusal('请稍后再试'))
  await tap(remove(1))
  expect([texts(), toast.asked.at(-1)]).toEqual([numbered(...upTo(10)), ['请稍后再试']])
  fails(delCircleArticleComment)

  remove(1).click()
  await tap(remove(1))
  expect(texts()).toEqual(numbered(1, 3, 4, 5, 6, 7, 8, 9, 10, 11))
  await toEnd()
  expect(texts()).toEqual(numbered(1, ...upTo(12).slice(2)))
  expect(sentTo(getCircleArticle).map(({ page }) => page)).toEqual(['0', '0', '1'])
})

test('a long text is folded, a short one whole', async () => {
  write('video', 1, '很'.repeat(49))
  write('article', 1, '很'.repeat(48))
  await openPage()
  await tap('文章')
  expect([rows()[0], front().querySelector('.cut')]).toEqual([expect.not.stringContaining('显示全部'), null])
  await tap('视频')
  expect(front().querySelector('.cut')).toBeTruthy()
  await tap('显示全部')
  expect([screen().getByText('收起').tagName, front().querySelector('.cut')]).toEqual(['BUTTON', null])
})
