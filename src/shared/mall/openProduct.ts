import type { Id } from '../../api/endpoint'
import { queryProductDetails, type ProductRow } from '../../api/mall'
import { openPage } from '../../platform/pages'
import { ownId } from '../../platform/storage'
import { question } from '../question'

/** A row of whatever list. */
type Row = Partial<ProductRow> & { id: Id }

let last: Row | undefined

export const productOf = (productId: Id) => question(queryProductDetails, () => ({ productId, userId: ownId() }))

/** Opens a product. Its page begins with what the list shows already, before the record has come. */
export function openProduct(row: Row) {
  last = row
  void productOf(row.id).ahead()
  void openPage('pageF/shopDetail/shopDetail', { id: row.id, twoId: row.lbTwoclassifyId ?? '' })
}

export const productGlimpse = (id: Id) => last?.id === id ? last : undefined
