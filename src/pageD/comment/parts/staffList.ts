import type { Id, Page, Reply } from '../../../api/endpoint'
import { pagedList } from '../../../shared/pagedList'
import { accepted } from '../../../shared/reply'

/** A list of the staff's review tools, ten rows at a time. */
export const staffList = <Row extends { id: Id }>(ask: (paging: { page: number; size: number }) => Promise<Reply<Page<Row>>>) => pagedList({
  load: async page => (await accepted(ask({ page, size: 10 })))?.result,
  ended: ({ page, result }) => page >= (result.total ?? 0) / 10,
  key: ({ id }) => id,
})
