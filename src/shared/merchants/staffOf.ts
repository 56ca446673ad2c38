import { ref } from 'vue'
import { selectByMerchantId, type Employee } from '../../api/merchant'
import { endsByTotal, pagedList } from '../pagedList'
import { accepted } from '../reply'

/** Who works in one store, page by page, with their number. */
export function staffOf(merchantId: string) {
  const employeeCount = ref(0)
  const list = pagedList<Employee, void>({
    first: 0,
    query: () => {},
    async load(pageNo) {
      const result = (await accepted(selectByMerchantId({ merchantId, pageNo, pageSize: 10 })))?.result
      if (result) employeeCount.value = result.employeeCount
      return result?.employeeList
    },
    ended: endsByTotal,
    key: ({ id }) => id,
  })
  return { employeeCount, list }
}
