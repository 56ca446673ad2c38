import { onScopeDispose } from 'vue'
import { usePage } from '../../platform/pages'
import { isInFront, type Page } from '../../platform/pageStack'

/** Pictures that a page shows but that could not be uploaded yet. What is sent meanwhile would lack them. */
const lists = new Set<{ page: Page; count: () => number }>()

export function holdsUp(count: () => number) {
  const list = { page: usePage(), count }
  lists.add(list)
  onScopeDispose(() => lists.delete(list))
}

export const hasWaitingPictures = () => [...lists].some(({ page, count }) => isInFront(page) && count() > 0)
