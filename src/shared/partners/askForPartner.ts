import type { Id, Reply } from '../../api/endpoint'
import { selectPartnerById } from '../../api/partner'
import { stored } from '../../platform/storage'
import { useStore } from '../../store'
import { accepted } from '../reply'

/** For what goes by the partner's user id. The console has left it in the store, unless its own answer is still on its way. */
export async function askForPartner<Query extends object, Result>(ask: (params: Query & { id: Id }) => Promise<Reply<Result>>, query: Query) {
  const store = useStore()
  if (!store.partnerId) {
    const reply = await accepted(selectPartnerById({ id: stored('partnerId') ?? '' }))
    store.SET_PARTNERID(reply?.result?.lbAreaPartner?.lbUserId ?? '')
  }
  const { partnerId: id } = store
  return id ? (await accepted(ask({ ...query, id })))?.result : undefined
}
