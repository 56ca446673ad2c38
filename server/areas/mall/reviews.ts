import { and, count, desc, eq, getTableColumns, isNotNull, isNull, sql } from 'drizzle-orm'
import { giveLikeOrCancelGiveLikeProductCommentLike, queryProductComments } from '../../../src/api/mall'
import { answer } from '../../answer'
import { db, together } from '../../database'
import { about, like, likedBy, likesOf, takesOpinions, unlike } from '../../opinions'
import { facesOf } from '../../people/faces'
import { refuse } from '../../refusal'
import { page } from '../../rows'
import { likes, productReviews as reviews } from '../../tables'
import { scoresOf } from '../../vehicles/scores'

takesOpinions('productReview', (id = '') => {
  const review = db.select({ author: reviews.lbUserId }).from(reviews).where(eq(reviews.id, id)).get() ?? refuse('该评价不存在')
  return { id, ...review }
})

const countOf = (type: number) => sql<number>`count(*) FILTER (WHERE ${reviews.type} = ${type})`
const byBuyers = isNotNull(reviews.orderId)

// What the staff write for the platform has no part in any score, and stands below all that buyers say.
answer(queryProductComments, ({ productId = '', type, status, pageNum, pageSize }, { user }) => {
  const ofProduct = eq(reviews.lbProductId, productId)
  const shown = and(ofProduct, status === '1' ? byBuyers : undefined)
  const grade = [1, 2, 3].find(grade => grade === Number(type))
  const summary = db.select({ ...scoresOf(reviews), goodNum: countOf(1), middleNum: countOf(2), poorNum: countOf(3) })
    .from(reviews).where(and(ofProduct, byBuyers)).get()!
  const { list, ...counts } = page(
    db.select({
      ...getTableColumns(reviews),
      likeTotalNum: likesOf('productReview', reviews.id),
      giveLikeNum: likedBy(user?.id, 'productReview', reviews.id),
    }).from(reviews).where(and(shown, grade ? eq(reviews.type, grade) : undefined))
      .orderBy(isNull(reviews.orderId), desc(reviews.lbEvaluateTime), desc(reviews.id)),
    pageNum, pageSize, 0)
  const faceOf = facesOf(list.map(({ lbUserId }) => lbUserId))
  return {
    ...summary,
    totalNum: db.select({ total: count() }).from(reviews).where(shown).get()!.total,
    pageInfo: {
      ...counts,
      list: list.map(({ id, lbUserId, lbUserName, lbUserHeadportrait, lbCount, lbEvaluateUrl, lbEvaluateTime, giveLikeNum, likeTotalNum }) => {
        const { username, headportrait } = faceOf(lbUserId)
        return {
          id, giveLikeNum, likeTotalNum,
          lb_user_name: lbUserName ?? username,
          lb_user_headportrait: lbUserName ? lbUserHeadportrait : headportrait,
          lb_count: lbCount,
          lb_evaluate_url: lbEvaluateUrl,
          lb_evaluate_time: lbEvaluateTime,
          createTime: lbEvaluateTime,
        }
      }),
    },
  }
})

answer(giveLikeOrCancelGiveLikeProductCommentLike, ({ userId, lbVehicleEvaluateId: id = '' }, asker) => together(() => {
  const user = asker.sender(userId)
  if (db.select().from(likes).where(and(about(likes, 'productReview', id), eq(likes.userid, user.id))).get()) unlike('productReview', id, user)
  else like('productReview', id, user)
}))
