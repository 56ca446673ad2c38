import type { Id } from '../../api/endpoint'

/** Who is to run a branch, as the pages that choose somebody hand it back. */
export interface Principal {
  userId: Id
  ownerName: string
}
