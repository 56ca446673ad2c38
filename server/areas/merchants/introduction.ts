/*
 * Tells riders about a merchant, given the id of any of its stores: the name and the introduction
 * come from the head store, pictures and grade from the owner.
 */
import { merchantIntroduce } from '../../../src/api/vehicle'
import { answer } from '../../answer'
import { storeBy } from '../../merchants'
import { figuresOf } from '../../merchants/figures'
import { introductionOf } from '../../merchants/promotion'
import { nameOfStore } from '../../merchants/staff'
import { refuse } from '../../refusal'
import { byId } from '../../rows'
import { users } from '../../tables'

/** Riders know one merchant, whichever of its stores they come from. */
answer(merchantIntroduce, ({ merchantId }) => {
  const store = storeBy(merchantId) ?? refuse('该商家不存在')
  const { lbWechatUrl, lbAlipayUrl, lbHeadUrl, lbMerchantGrade } = byId(users, store.ownerId)!
  // `||` passes over empty texts as well as null, so the first picture that is really set is used.
  return {
    ...figuresOf(store),
    merchant_name: nameOfStore(store.headId),
    lb_wechat_url: lbWechatUrl || lbAlipayUrl || lbHeadUrl,
    lb_merchant_grade: lbMerchantGrade,
    section: introductionOf(store.headId),
  }
})
