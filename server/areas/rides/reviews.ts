import { and, avg, count, desc, eq, getTableColumns, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import {
  evaluation, fabulousevaluation, lbEvaluationReplyReplyevaluationreply, report as reportReview, selectcount, selectevaluation, selectevaluationreply,
  type ActivityReview,
} from '../../../src/api/activity'
import { delActivityEvaluation, getActivityEvaluation } from '../../../src/api/comment'
import { CommentLike, deleteFabulous } from '../../../src/api/user'
import { answer } from '../../answer'
import { db, together } from '../../database'
import { storedPictures, storedVideos } from '../../files/uploads'
import { countsAsPraise, likedBy, likesOf, praiseOf, reasons, removeLike, removeOpinions, report, takesOpinions, toggleLike } from '../../opinions'
import { comment, reply } from '../../opinions/comments'
import { nobody, personInRow } from '../../people/accounts'
import { checkPublished } from '../../published'
import { refuse } from '../../refusal'
import { rideBy } from '../../rides'
import { byId, isOneOf, paging, wire } from '../../rows'
import { comments, likes, reviewClass, rideReviews, rides, users } from '../../tables'

/** What riders say about a ride. Whoever reviews it without a name has none in the replies either. */

const kind = 'rideReview'

takesOpinions(kind, reviewId => {
  const { id, lbUserId: author } = byId(rideReviews, reviewId) ?? refuse('该评价已被删除')
  return { id, author }
})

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

const starsIn = (text = '') => /^[1-5]$/.test(text) ? Number(text) : null

answer(evaluation, (sent, asker) => {
  const user = asker.sender(sent.lbUserId)
  const { id } = rideBy(sent.lbCyclingActivitiesId)
  const lbEvaluationContent = sent.lbEvaluationContent?.trim() || refuse('请填写评价内容')
  checkPublished(user, lbEvaluationContent)
  const stars = [starsIn(sent.lbActivityExperience), starsIn(sent.lbInteraction), starsIn(sent.lbFraction)] as const
  const isVideo = sent.lbEvaluationContentType === '2'
  const shown = sent.lbEvaluationContentImag
  db.insert(rideReviews).values({
    lbCyclingActivitiesId: id, lbUserId: user.id, lbEvaluationContent, lbEvaluateType: sent.lbEvaluateType === '2' ? 2 : 1,
    lbEvaluationContentType: isVideo ? 2 : 1, lbEvaluationContentImag: (isVideo ? storedVideos(shown).slice(0, 1) : storedPictures(shown).slice(0, 3)).join(),
    lbActivityExperience: stars[0], lbInteraction: stars[1], lbFraction: stars[2], type: reviewClass(...stars),
  }).run()
})

answer(lbEvaluationReplyReplyevaluationreply, ({ commentbackid, commentbackstatus, comdetails = '', userId }, asker) => {
  const user = asker.sender(userId)
  if (commentbackstatus === '1') reply(commentbackid, user, comdetails)
  else comment(kind, commentbackid, user, comdetails)
  return '回复成功'
})

answer(fabulousevaluation, ({ evaluationid, userid }, asker) => toggleLike(kind, evaluationid, asker.sender(userid)) ? '点赞成功' : '已取消点赞')

answer(reportReview, ({ evaluationType, evaluationId, reportContent, userId }, asker) => {
  const reason = reasons.find(({ reportname }) => reportname === reportContent)
  report(evaluationType === '1' ? 'comment' : kind, evaluationId, asker.sender(userId), reason?.id)
  return '举报成功，我们会尽快处理'
})

// --- what somebody has written, and who likes it ---------------------------------------------------

const ofRide = { cover_photo: rides.coverPhoto, lb_release_theme: rides.lbReleaseTheme }

answer(getActivityEvaluation, ({ userid, pageNo, pageSize }, asker) => {
  const { limit, offset } = paging(pageNo, pageSize)
  return db.select({
    id: rideReviews.id, create_time: rideReviews.createTime, lb_evaluation_content: rideReviews.lbEvaluationContent,
    lb_evaluation_content_type: rideReviews.lbEvaluationContentType, lb_evaluation_content_imag: rideReviews.lbEvaluationContentImag, ...ofRide,
  }).from(rideReviews).innerJoin(rides, eq(rides.id, rideReviews.lbCyclingActivitiesId)).where(eq(rideReviews.lbUserId, asker.sender(userid).id))
    .orderBy(desc(rideReviews.createTime), desc(rideReviews.id)).limit(limit).offset(offset).all()
})

answer(delActivityEvaluation, ({ id = '' }, asker) => together(() => {
  const { changes } = db.delete(rideReviews).where(and(eq(rideReviews.id, id), eq(rideReviews.lbUserId, asker.sender().id))).run()
  if (!changes) refuse('该评价不存在')
  removeOpinions(kind, [id])
}))

countsAsPraise(kind)
answer(CommentLike, ({ userid, pageNo, pageSize }, asker) => {
  const { limit, offset } = paging(pageNo, pageSize)
  return db.select({
    fabulous_id: likes.id, ...personInRow, create_time: likes.createTime, lb_evaluation_content: rideReviews.lbEvaluationContent, ...ofRide,
  }).from(likes).innerJoin(users, eq(users.id, likes.userid)).innerJoin(rideReviews, eq(rideReviews.id, likes.recordId))
    .innerJoin(rides, eq(rides.id, rideReviews.lbCyclingActivitiesId))
    .where(praiseOf(kind, asker.sender(userid).id))
    .orderBy(desc(likes.createTime), desc(likes.id)).limit(limit).offset(offset).all()
})

answer(deleteFabulous, ({ fabulous_id }, asker) => removeLike(kind, fabulous_id, asker.sender()))
