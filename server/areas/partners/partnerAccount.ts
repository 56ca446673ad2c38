import { ifArePartner } from '../../../src/api/earnings'
import { answer } from '../../answer'
import { partnerOf } from '../../partners'
import { refuse } from '../../refusal'

answer(ifArePartner, ({ userId = '' }) => {
  if (!partnerOf(userId)) refuse('该用户不是区域合伙人')
  return { lbAppCode: null }
})
