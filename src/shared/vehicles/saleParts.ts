import { onScopeDispose, watch } from 'vue'
import type { Id } from '../../api/endpoint'
import { usePage } from '../../platform/pages'
import { stack } from '../../platform/stack/pageStack'
import { useStore } from '../../store'

/** What the sale form leaves to pages of their own: it and they find it in the store. */

const none = () => ({ secondCarInfo: {}, CarRentalInfo: {}, serviceCommitmentList: [], carSetList: [], customCarSetList: [] })
export type SaleParts = Pick<ReturnType<typeof useStore>, keyof ReturnType<typeof none>>

export function saleParts(): SaleParts {
  const { secondCarInfo, CarRentalInfo, serviceCommitmentList, carSetList, customCarSetList } = useStore()
  return { secondCarInfo, CarRentalInfo, serviceCommitmentList, carSetList, customCarSetList }
}

export const setSaleParts = (parts: Partial<SaleParts>) => Object.assign(useStore(), parts)

const clear = () => Object.assign(useStore(), none(), { salePartsOf: undefined })

interface Start {
  ofDraft?: Partial<SaleParts>
  isWhole?: () => boolean
}

/**
 * For the form of the vehicle `id`, which is empty for a new one: it starts with the parts of its draft and leaves none. True
 * when the app was reloaded on it or on a page above it: then they are as they were.
 */
export function useSaleParts(id: Id, { ofDraft = {}, isWhole = () => true }: Start) {
  const store = useStore()
  const { path, isReopened } = usePage()
  const isSame = isReopened && store.salePartsOf === id
  if (!isSame) {
    clear()
    setSaleParts(ofDraft)
  }
  watch(isWhole, whole => { if (whole) store.salePartsOf = id }, { immediate: true })
  onScopeDispose(() => {
    // The page slides out while the next one may have begun.
    if (!stack.some(page => page.path === path)) clear()
  })
  return isSame
}
