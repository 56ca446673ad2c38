import { and, eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { fabulousevaluation } from '../../../src/api/activity'
import {
  delActivityEvaluation, delCircleArticleComment, deleteUserDynamicComment, deleteUserVideoComment, delVehicleEvaluate, getActivityEvaluation,
  getCircleArticle, getVehicleEvaluate, selectUserDynamicComList, selectUserVideoComList,
} from '../../../src/api/comment'
import { CommentLike, deleteArticleGlikeInfo, deleteFabulous, selectBeArticleLikeList, userInfo } from '../../../src/api/user'
import { db } from '../../database'
import { like } from '../../opinions'
import { people, seed } from '../../seed'
import { comments, likes, orders, posts, rideReviews, users, vehicleEvaluations, type PostKind } from '../../tables'

seed()
type Phone = Awaited<ReturnType<typeof phone>>
let [writer, stranger, visitor] = [] as unknown as [Phone, Phone, Phone]
beforeAll(async () => { [writer, stranger, visitor] = [await phone(people.rider), await phone(people.student), await phone()] })
const userid = people.rider
const ids = (rows: { id: string }[]) => rows.map(({ id }) => id)

const firstPage = { userid, page: 0, size: 10 }
const everything = { userid, pageNo: 0, pageSize: 100 }

test.each([
  ['article', (by: Phone) => by(getCircleArticle, firstPage), delCircleArticleComment, deleteUserVideoComment],
  ['dynamic', (by: Phone) => by(selectUserDynamicComList, firstPage), deleteUserDynamicComment, delCircleArticleComment],
  ['video', (by: Phone) => by(selectUserVideoComList, firstPage), deleteUserVideoComment, deleteUserDynamicComment],
] as const)('comments on posts of the kind "%s" are listed for their writer, who alone deletes them, with their replies', async (kind, read, remove, other) => {
  const post = db.select().from(posts).where(eq(posts.kind, kind satisfies PostKind)).get()!
  const write = (commentbackid?: string) => db.insert(comments).values({
    kind, recordId: post.id, userid, beuserid: post.userid, commentbackid, comdetails: '说得好', createTime: '2099-01-01 08:00:00',
  }).returning().get().id
  const id = write()
  write(id)
  const { result: { list: before, total } } = await read(writer)
  expect(before[0]).toMatchObject({ id, comdetails: '说得好', [{ article: 'title', dynamic: 'dynamiccontent', video: 'videocontent' }[kind]]: post.content })

  expect([(await read(stranger)).code, (await read(visitor)).code]).not.toContain(200)
  for (const [by, endpoint] of [[stranger, remove], [visitor, remove], [writer, other]] as const) expect((await by(endpoint, { id })).code).not.toBe(200)
  expect((await writer(remove, { id })).code).toBe(200)
  const { result: after } = await read(writer)
  expect([after.total, ids(after.list)]).toEqual([total - 1, expect.not.arrayContaining([id])])
  expect(db.select().from(comments).where(eq(comments.commentbackid, id)).all()).toEqual([])
})

test.each([
  ['evaluation', () => writer(getVehicleEvaluate, everything), delVehicleEvaluate],
  ['rideReview', () => writer(getActivityEvaluation, everything), delActivityEvaluation],
] as const)('an "%s" goes with the likes of it, and for its writer alone', async (kind, list, remove) => {
  const read = async () => ids((await list()).result)
  const [id = '', ...others] = await read()
  like(kind, id, db.select().from(users).where(eq(users.id, people.student)).get()!)
  const [evaluation] = db.select({ orderId: vehicleEvaluations.orderId }).from(vehicleEvaluations).where(eq(vehicleEvaluations.id, id)).all()
  const order = () => db.select().from(orders).where(eq(orders.id, evaluation?.orderId ?? '')).get()
  const before = order()
  for (const by of [stranger, visitor]) expect((await by(remove, { id })).code).not.toBe(200)
  expect((await writer(remove, { id })).code).toBe(200)
  expect([await read(), order()]).toEqual([others, before])
  expect(db.select().from(likes).where(and(eq(likes.kind, kind), eq(likes.recordId, id))).all()).toEqual([])
})

test('the profile counts the likes that are listed: those by others, of articles and of reviews of rides', async () => {
  const author = people.guide
  const own = await phone(author)
  const article = db.insert(posts).values({ kind: 'article', userid: author, circleid: '5001', circletype: 1, content: '川西', location: '' }).returning().get()
  const review = db.select().from(rideReviews).get()!
  db.update(rideReviews).set({ lbUserId: author }).where(eq(rideReviews.id, review.id)).run()
  db.delete(likes).where(eq(likes.recordId, review.id)).run()
  const listed = async () => {
    const articles = (await own(selectBeArticleLikeList, { userid: author, page: 0, size: 100 })).result
    const reviews = (await own(CommentLike, { userid: author, pageNo: 0, pageSize: 100 })).result
    expect((await stranger(userInfo, { userId: author })).result.praise).toBe(articles.total + reviews.length)
    return [articles.list, reviews] as const
  }
  const before = (await listed()).map(({ length }) => length)
  for (const user of db.select().from(users).all().filter(({ id }) => id === author || id === people.student)) like('article', article.id, user)
  for (const [by, id] of [[own, author], [stranger, people.student]] as const) await by(fabulousevaluation, { userid: id, evaluationid: review.id })

  const [articles, reviews] = await listed()
  expect([articles.length, reviews.length]).toEqual(before.map(length => length + 1))
  expect(articles[0]).toMatchObject({ title: '川西' })
  const [id, fabulous_id] = [articles[0]!.id, reviews[0]!.fabulous_id]
  expect([(await stranger(deleteArticleGlikeInfo, { id })).code, (await stranger(deleteFabulous, { fabulous_id })).code]).not.toContain(200)
  expect([(await own(deleteArticleGlikeInfo, { id })).code, (await own(deleteFabulous, { fabulous_id })).code]).toEqual([200, 200])
  expect((await listed()).map(({ length }) => length)).toEqual(before)
  expect(db.select().from(posts).where(eq(posts.id, article.id)).get()!.likenum).toBe(1)
})
