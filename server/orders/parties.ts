import type { Asker } from '../session'
import type { Order } from '../tables'
import { toMinute } from './periods'
import { orderBy } from './step'

/** An order for those who take part in it. */

export function orderOfTenant(id: string | undefined, asker: Asker) {
  const order = orderBy(id)
  asker.party(order.lbTenantId)
  return order
}

export function orderOfParty(id: string | undefined, asker: Asker) {
  const order = orderBy(id)
  asker.party(order.lbTenantId, order.lbOwnerId)
  return order
}

/** The record without what is the back end's own. */
export function shown({ orderKey: _, askedPeriod: _asked, ...order }: Order) {
  const none = { earned: undefined, earnedTime: undefined, publisherPartnerId: undefined, tenantPartnerId: undefined }
  return { ...order, ...none, lbCollectionTime: toMinute(order.lbCollectionTime), lbReturnTime: toMinute(order.lbReturnTime) }
}
