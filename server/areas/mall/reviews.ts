import { and, eq } from 'drizzle-orm'
import { giveLikeOrCancelGiveLikeProductCommentLike, queryProductComments } from '../../../src/api/mall'
import { answer } from '../../answer'
import { db, together } from '../../database'
import { about, like, takesOpinions, unlike } from '../../opinions'
import { evaluationsOf } from '../../opinions/evaluations'
import { refuse } from '../../refusal'
import { likes, productReviews } from '../../tables'

takesOpinions('productReview', (id = '') => {
  const review = db.select({ author: productReviews.lbUserId }).from(productReviews).where(eq(productReviews.id, id)).get() ?? refuse('该评价不存在')
  return { id, ...review }
})

answer(queryProductComments, ({ productId = '', type, status, pageNum: number, pageSize: size }, { user }) =>
  evaluationsOf(productReviews, 'productReview', eq(productReviews.lbProductId, productId), user?.id, { type, status, number, size }))

answer(giveLikeOrCancelGiveLikeProductCommentLike, ({ userId, lbVehicleEvaluateId: id = '' }, asker) => together(() => {
  const user = asker.sender(userId)
  if (db.select().from(likes).where(and(about(likes, 'productReview', id), eq(likes.userid, user.id))).get()) unlike('productReview', id, user)
  else like('productReview', id, user)
}))
