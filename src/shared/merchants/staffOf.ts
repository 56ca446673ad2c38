import { selectByMerchantId, type Employee } from '../../api/merchant'
import { endsByTotal, pagedList } from '../pagedList'
import { isFilled } from '../people/person'
import { accepted } from '../reply'

export const pictureOfStaff = ({ wechat_url, alipay_url, head_url }: Employee) => [wechat_url, alipay_url, head_url].find(isFilled)

/** Who works in one store, page by page, with their number. */
export const staffOf = (merchantId: string) => pagedList({
  async load(pageNo) {
    const result = (await accepted(selectByMerchantId({ merchantId, pageNo, pageSize: 10 })))?.result
    return result && { ...result.employeeList, employeeCount: result.employeeCount }
  },
  ended: endsByTotal,
  key: ({ id }) => id,
})
