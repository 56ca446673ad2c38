import { ref } from 'vue'
import type { Id } from '../../api/endpoint'
import { queryProducts } from '../../api/mall'
import { onReachBottom } from '../../platform/pages'
import { outlastReload } from '../forms/outlastReload'
import { pagedList } from '../pagedList'
import { accepted } from '../reply'

interface Shelf {
  /** Empty for any category. */
  stairclassifyId: Id
  twoclassifyId: Id
}

/**
 * The products of a shelf, page by page. What stands in the search field counts from the next question on, whatever has
 * led to it. An answer waits for `settled`: rows that are about to make way for others aren't shown.
 */
export function productList(shelf: () => Shelf, settled?: () => Promise<unknown>) {
  const productName = ref('')
  outlastReload({ productName })
  const list = pagedList({
    first: 0,
    query: () => ({ ...shelf(), productName: productName.value, pageSize: 10 }),
    async load(pageNum, query) {
      const reply = await accepted(queryProducts({ ...query, pageNum }), { quiet: true })
      await settled?.()
      return reply?.result
    },
    // Whether page 0 is one of those counted isn't sure: one more is asked for, and no product comes twice.
    ended: ({ page, result }) => page >= (result.pages ?? 0),
    key: ({ id }) => id,
  })
  onReachBottom(list.more)
  return { productName, list }
}
