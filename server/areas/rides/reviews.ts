import { and, avg, count, desc, eq, getTableColumns, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { selectcount, selectevaluation, selectevaluationreply, type ActivityReview } from '../../../src/api/activity'
import { answer } from '../../answer'
import { db } from '../../database'
import { likedBy, likesOf, takesOpinions } from '../../opinions'
import { personInRow } from '../../people/accounts'
import { refuse } from '../../refusal'
import { isOneOf, wire } from '../../rows'
import { comments, rideReviews, users } from '../../tables'

/** What riders say about a ride. Whoever reviews it without a name has none in the replies either. */

const kind = 'rideReview'

takesOpinions(kind, (id = '') => {
  const review = db.select({ id: rideReviews.id, author: rideReviews.lbUserId }).from(rideReviews).where(eq(rideReviews.id, id)).get()
  return review ?? refuse('该评价已被删除')
})

const nobody = {
  lb_wechat_nickname: null, lb_alipay_nickname: null, lb_nickname: null, lb_wechat_url: null, lb_alipay_url: null, lb_head_url: null,
}
/** Nobody's, so that the app can tell who has written the review and who only answers it. */
const madeUpId = '0'

const answered = alias(users, 'answered')

function repliesTo(reviewIds: string[]) {
  const { lb_wechat_nickname, lb_alipay_nickname, lb_nickname } = personInRow
  return db.select({
    recordId: comments.recordId,
    reply: {
      id: comments.id, user_id: comments.userid, lb_wechat_nickname, lb_alipay_nickname, lb_nickname,
      bei_user_id: comments.beuserid, bei_lb_wechat_nickname: answered.lbWechatNickname, bei_lb_alipay_nickname: answered.lbAlipayNickname,
      bei_lb_nickname: answered.lbNickname, comdetails: comments.comdetails, create_time: comments.createTime,
    },
  }).from(comments).innerJoin(users, eq(users.id, comments.userid)).innerJoin(answered, eq(answered.id, comments.beuserid))
    .where(and(eq(comments.kind, kind), isOneOf(comments.recordId, reviewIds))).orderBy(comments.createTime, comments.id).all()
}

function withoutName(review: ActivityReview): ActivityReview {
  const { lb_user_id: author, pnglunjihe: replies } = review
  return {
    ...review, ...nobody, lb_user_id: madeUpId, anonymous_name: '匿名骑友',
    pnglunjihe: replies.map(reply => ({
      ...reply,
      ...reply.user_id === author && { user_id: madeUpId, lb_wechat_nickname: null, lb_alipay_nickname: null, lb_nickname: null },
      ...reply.bei_user_id === author && { bei_user_id: madeUpId, bei_lb_wechat_nickname: null, bei_lb_alipay_nickname: null, bei_lb_nickname: null },
    })),
  }
}

answer(selectevaluationreply, ({ evaluationId = '', type }, { user }) => {
  const rows = db.select({
    ...getTableColumns(rideReviews), ...personInRow, likecount: likesOf(kind, rideReviews.id), count1: likedBy(user?.id, kind, rideReviews.id),
  }).from(rideReviews).innerJoin(users, eq(users.id, rideReviews.lbUserId))
    .where(and(eq(rideReviews.lbCyclingActivitiesId, evaluationId), type ? eq(rideReviews.type, Number(type)) : undefined))
    .orderBy(desc(rideReviews.createTime), desc(rideReviews.id)).all()
  const replies = repliesTo(rows.map(({ id }) => id))
  return rows.map(row => {
    const pnglunjihe = replies.filter(({ recordId }) => recordId === row.id).map(({ reply }) => reply)
    const review = { ...wire(rideReviews, row), time: row.createTime, anonymous_name: null, pnglunjihe }
    return review.lb_evaluate_type === 2 ? withoutName(review) : review
  })
})

const isAbout = (rideId = '') => eq(rideReviews.lbCyclingActivitiesId, rideId)

answer(selectcount, ({ evaluationId }) => db.select({
  whole: count(), praise: sql<number>`total(${rideReviews.type} = 1)`, negative: sql<number>`total(${rideReviews.type} = 2)`,
}).from(rideReviews).where(isAbout(evaluationId)).get()!)

answer(selectevaluation, ({ cyclingactivities }) => {
  const { whole, ...averages } = db.select({
    whole: count(),
    lb_activity_experience: avg(rideReviews.lbActivityExperience).mapWith(Number),
    lb_interaction: avg(rideReviews.lbInteraction).mapWith(Number),
    lb_fraction: avg(rideReviews.lbFraction).mapWith(Number),
  }).from(rideReviews).where(isAbout(cyclingactivities)).get()!
  return whole ? averages : null
})
