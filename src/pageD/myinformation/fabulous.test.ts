import { and, eq, ne } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { fails, front, open, refusal, screen, sentTo, tap, toEnd } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { likes, posts, users } from '../../../server/tables'
import { CommentLike, deleteArticleGlikeInfo, deleteFabulous, selectBeArticleLikeList } from '../../api/user'
import { toast } from '../../platform/dialogs'

const author = people.guide
const rows = () => [...front().querySelectorAll('article')].map(row => row.textContent)
const remove = (n: number) => screen().getAllByText('删除')[n]!

/** So many articles that one rider likes, numbered from the newest like. */
function likedArticles(count: number) {
  db.delete(likes).where(and(eq(likes.kind, 'article'), eq(likes.beuserid, author))).run()
  for (let n = 1; n <= count; n++) {
    const { id: recordId } = db.insert(posts).values({
      kind: 'article', userid: author, circleid: '5001', circletype: 1, content: `第${n}篇`, othertext: n === 1 ? '/a.webp,/b.webp' : null, location: '',
    }).returning().get()
    db.insert(likes).values({ kind: 'article', recordId, userid: people.student, beuserid: author, createTime: `2026-03-05 08:${59 - n}:00` }).run()
  }
}

test('likes of articles come page by page; a deleted one is gone from the first page, which shows again', async () => {
  likedArticles(21)
  db.update(users).set({ lbWechatNickname: null, lbAlipayNickname: '小林' }).where(eq(users.id, people.student)).run()
  await open('pageD/myinformation/fabulous', {}, { as: author })
  expect(sentTo(CommentLike)).toEqual([{ userid: author, pageNo: '0', pageSize: '10' }])
  await tap('文章')
  expect(rows()[0]).toContain('小林刚刚给你的文章点赞了2026-03-05 08:58:00第1篇')
  expect(front().querySelector('.liked img')!.getAttribute('src')).toMatch(/^\/a\.webp\?/)
  for (const _ of [1, 2, 3]) await toEnd()
  expect(rows()).toHaveLength(21)
  expect(sentTo(selectBeArticleLikeList).map(({ page }) => page)).toEqual(['0', '1', '2'])

  fails(deleteArticleGlikeInfo, refusal('请稍后再试'))
  await tap(remove(1))
  expect([rows().length, toast.asked.at(-1)]).toEqual([21, ['请稍后再试']])
  fails(deleteArticleGlikeInfo)
  await tap(remove(1))
  expect([rows().length, rows().join().includes('第2篇'), toast.asked.at(-1)]).toEqual([10, false, ['操作成功']])
})

test('a like of a review names the ride and what was said of it, and goes by its own call', async () => {
  const like = db.select().from(likes).where(and(eq(likes.kind, 'rideReview'), ne(likes.userid, likes.beuserid))).get()!
  await open('pageD/myinformation/fabulous', {}, { as: like.beuserid })
  const before = rows()
  expect(before[0]).toMatch(/刚刚给你的评价点赞了/)
  await tap(remove(0))
  expect([sentTo(deleteFabulous), rows()]).toEqual([[{ fabulous_id: expect.any(String) as string }], before.slice(1)])
})
