import { nextTick, type Ref } from 'vue'
import { usePage } from '../platform/pages'

/** Shows another tab of the page, where it was left: `await toTab(2)`. */
export function tabPlaces(tab: Ref<number>) {
  const page = usePage()
  const places: number[] = []
  return async (to: number) => {
    places[tab.value] = page.scroller!.scrollTop
    tab.value = to
    await nextTick()
    page.scroller!.scrollTop = places[to] ?? 0
  }
}
