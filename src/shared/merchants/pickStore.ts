import type { Id } from '../../api/endpoint'
import { selectBranchNoPage } from '../../api/merchant'
import { pickColumns } from '../../platform/pickers'
import { learnt } from '../reply'

/** Lets the user choose among the stores that a merchant has now; `headId` is its head store. */
export async function pickStore(headId: Id) {
  const stores = await learnt(selectBranchNoPage({ merchantId: headId }))
  if (!stores?.length) return undefined
  const [row = -1] = await pickColumns({ title: '选择分店', columns: [stores.map(({ merchant_name }) => merchant_name)] }) ?? []
  return stores[row]
}
