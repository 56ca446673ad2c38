import { eq } from 'drizzle-orm'
import { giveLikeOrCancelGiveLikeProductCommentLike, queryProductComments } from '../../../src/api/mall'
import { answer } from '../../answer'
import { takesOpinions, toggleLike } from '../../opinions'
import { evaluationsOf } from '../../opinions/evaluations'
import { refuse } from '../../refusal'
import { byId } from '../../rows'
import { productReviews } from '../../tables'

takesOpinions('productReview', reviewId => {
  const { id, lbUserId: author } = byId(productReviews, reviewId) ?? refuse('该评价不存在')
  return { id, author }
})

answer(queryProductComments, ({ productId = '', type, status, pageNum: number, pageSize: size }, { user }) =>
  evaluationsOf(productReviews, 'productReview', eq(productReviews.lbProductId, productId), user?.id, { type, status, number, size }))

answer(giveLikeOrCancelGiveLikeProductCommentLike, ({ userId, lbVehicleEvaluateId }, asker) =>
  void toggleLike('productReview', lbVehicleEvaluateId, asker.sender(userId)))
