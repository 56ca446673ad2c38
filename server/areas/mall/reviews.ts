import { eq } from 'drizzle-orm'
import { giveLikeOrCancelGiveLikeProductCommentLike, queryProductComments } from '../../../src/api/mall'
import { answer } from '../../answer'
import { db } from '../../database'
import { takesOpinions, toggleLike } from '../../opinions'
import { evaluationsOf } from '../../opinions/evaluations'
import { refuse } from '../../refusal'
import { productReviews } from '../../tables'

takesOpinions('productReview', (id = '') => {
  const review = db.select({ author: productReviews.lbUserId }).from(productReviews).where(eq(productReviews.id, id)).get() ?? refuse('该评价不存在')
  return { id, ...review }
})

answer(queryProductComments, ({ productId = '', type, status, pageNum: number, pageSize: size }, { user }) =>
  evaluationsOf(productReviews, 'productReview', eq(productReviews.lbProductId, productId), user?.id, { type, status, number, size }))

answer(giveLikeOrCancelGiveLikeProductCommentLike, ({ userId, lbVehicleEvaluateId }, asker) =>
  void toggleLike('productReview', lbVehicleEvaluateId, asker.sender(userId)))
