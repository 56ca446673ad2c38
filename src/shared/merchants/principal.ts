import type { Id } from '../../api/endpoint'

/** Who is to run a branch, as the pages that choose somebody leave it in the store. */
export interface Principal {
  userId: Id
  ownerName: string
}
