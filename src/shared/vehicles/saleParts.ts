import { onScopeDispose, watch } from 'vue'
import type { Id } from '../../api/endpoint'
import { usePage } from '../../platform/pages'
import { stack } from '../../platform/pageStack'
import { forget, store as keep, stored } from '../../platform/storage'
import { useStore } from '../../store'

/** What the sale form leaves to pages of their own: it and they find it in the store. */

const none = () => ({ secondCarInfo: {}, CarRentalInfo: {}, serviceCommitmentList: [], carSetList: [], customCarSetList: [] })
export type SaleParts = Pick<ReturnType<typeof useStore>, keyof ReturnType<typeof none>>

export function saleParts(): SaleParts {
  const { secondCarInfo, CarRentalInfo, serviceCommitmentList, carSetList, customCarSetList } = useStore()
  return { secondCarInfo, CarRentalInfo, serviceCommitmentList, carSetList, customCarSetList }
}

export const setSaleParts = (parts: Partial<SaleParts>) => Object.assign(useStore(), parts)

/** What the form of this vehicle held before the app was reloaded. */
function heldBefore() {
  const held = usePage().isReopened ? stored('saleParts') : undefined
  return held?.userId === stored('userId') ? held : undefined
}

/** Nothing is held before it is whole: it would take the place of what has not been read yet. */
const hold = (id: Id, isWhole = () => true) => watch(() => isWhole() ? saleParts() : undefined, parts => {
  if (parts) keep('saleParts', { userId: stored('userId'), id, parts })
  else forget('saleParts')
}, { deep: true, immediate: true })

interface Start {
  ofDraft?: Partial<SaleParts>
  isWhole?: () => boolean
}

/**
 * For the form of the vehicle `id`, which is empty for a new one: it starts with the parts of its draft and leaves none. True
 * when the app was reloaded on it or on a page above it: then they are as they were.
 */
export function useSaleParts(id: Id, { ofDraft, isWhole }: Start) {
  const held = heldBefore()
  const isSame = held?.id === id
  setSaleParts({ ...none(), ...isSame ? held.parts : ofDraft })
  hold(id, isWhole)
  const { path } = usePage()
  onScopeDispose(() => {
    // The page slides out while the next one may have begun.
    if (stack.some(page => page.path === path)) return
    setSaleParts(none())
    forget('saleParts')
  })
  return isSame
}

/** For the pages above the form: after a reload they come back without it, and it will look for what they leave. */
export function resumeSaleParts() {
  const held = heldBefore()
  if (!held) return
  setSaleParts(held.parts)
  hold(held.id)
}
