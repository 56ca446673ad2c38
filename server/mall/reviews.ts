import type { Given } from '../moves'
import { db } from '../database'
import { storedPictures } from '../files/uploads'
import { checkWords } from '../published'
import { refuse } from '../refusal'
import { evaluationClass, productReviews, type ProductOrder } from '../tables'

/** Stars that somebody has given, or none. */
function starsIn(text = '') {
  if (!text) return null
  return /^[1-5]$/.test(text) ? Number(text) : refuse('评分须为1到5星')
}

/** The buyer tells how the goods are: once, and only what has arrived. */
export function review({ id: orderId, lbProductId, lbUserId, receivedTime, lbIfEvaluate }: ProductOrder,
  { lbCount = '', lbEvaluateUrl, lbBasicsCarCondition, lbDriveExperience, lbOwnerAttitude }: Given) {
  if (lbIfEvaluate === 2) refuse('您已评价')
  if (!receivedTime) refuse('收货后才能评价')
  if (!lbCount.trim()) refuse('请填写评价内容')
  if (lbCount.length > 200) refuse('评价内容不能超过200字')
  checkWords(lbCount)
  const stars = [lbBasicsCarCondition, lbDriveExperience, lbOwnerAttitude].map(starsIn)
  const [goods, packing, delivery] = stars
  db.insert(productReviews).values({
    lbProductId, orderId, lbUserId, lbCount, lbEvaluateUrl: storedPictures(lbEvaluateUrl).slice(0, 3).join() || null,
    lbBasicsCarCondition: goods, lbDriveExperience: packing, lbOwnerAttitude: delivery,
    type: stars.some(Boolean) ? evaluationClass(...stars) : null,
  }).run()
  return { lbIfEvaluate: 2 }
}
