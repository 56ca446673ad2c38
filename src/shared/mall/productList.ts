import { ref } from 'vue'
import type { Id } from '../../api/endpoint'
import { queryProducts } from '../../api/mall'
import { outlastReload } from '../forms/outlastReload'
import { pagedList } from '../pagedList'
import { accepted } from '../reply'

interface Shelf {
  /** Empty for any category. */
  stairclassifyId: Id
  twoclassifyId: Id
}

/** Whether page 0 is one of those counted isn't sure: one more is asked for. With a `key` no product comes twice. */
export const endsAfterPages = ({ page, result }: { page: number; result: { pages?: number } }) => page >= (result.pages ?? 0)

/**
 * The products of a shelf, page by page. What stands in the search field counts from the next question on, whatever has
 * led to it. `besides` is asked at the same time, and the rows wait for it: it may want others in their place.
 */
export function productList(shelf: () => Shelf, besides?: () => Promise<unknown>) {
  const productName = ref('')
  outlastReload({ productName })
  const list = pagedList({
    query: () => ({ ...shelf(), productName: productName.value, pageSize: 10 }),
    async load(pageNum, query) {
      const [reply] = await Promise.all([accepted(queryProducts({ ...query, pageNum }), { quiet: true }), besides?.()])
      return reply?.result
    },
    ended: endsAfterPages,
    key: ({ id }) => id,
  })
  return { productName, list }
}
