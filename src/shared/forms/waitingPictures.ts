import { onScopeDispose } from 'vue'
import { isInFront, usePage, type Page } from '../../platform/pages'

/** Files that a page shows but that have not been stored yet. What is sent meanwhile would lack them. */
const lists = new Set<{ page: Page; reason: () => string | undefined }>()

/** Nothing is sent from this page while there is a reason, which the user reads. */
export function holdsUp(reason: () => string | undefined) {
  const list = { page: usePage(), reason }
  lists.add(list)
  onScopeDispose(() => lists.delete(list))
}

export const whatHoldsUp = () => [...lists].filter(({ page }) => isInFront(page)).map(({ reason }) => reason()).find(Boolean)
