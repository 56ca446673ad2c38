import { watch } from 'vue'
import { loadPage, pagesBelow } from './findPage'
import { topPage } from './pages'
import type { TabPath } from './tabs'

/** What is likely to be opened from each tab, the likeliest first. */
const next: Record<TabPath, string[]> = {
  'pages/index/index': ['pageA/carDetail', 'pageA/hotRent', 'pages/', 'pageE/carDetail', 'pageA/'],
  'pages/order/order': ['pageB/'],
  'pages/message/message': ['pageA/'],
  'pages/mine/mine': ['pageD/'],
}

/** Milliseconds without anything from the network after which the page in front has all that it needs. */
const quiet = 1300

/** Loads the code of those pages once the one in front is at rest. */
export function preloadNextPages() {
  let timer: ReturnType<typeof setTimeout>
  const wait = () => {
    clearTimeout(timer)
    timer = setTimeout(load, quiet)
  }
  new PerformanceObserver(wait).observe({ type: 'resource' })
  watch(topPage, wait)
}

// Not every browser tells when it is idle.
const idle = () => new Promise<unknown>(resolve => 'requestIdleCallback' in globalThis ? requestIdleCallback(resolve) : setTimeout(resolve, 50))

/** What any page may ask with. */
const sheets = [() => import('./sheets/ColumnPicker.vue'), () => import('./sheets/ConfirmDialog.vue')]

async function load() {
  const starts = next[topPage.value?.path as TabPath]?.splice(0)
  if (!starts?.length) return
  try {
    const pages = (await Promise.all(starts.map(pagesBelow))).flat()
    for (const loadNext of [...pages.map(path => () => loadPage(path)), ...sheets]) {
      await idle()
      await loadNext()
    }
  } catch (error) {
    console.warn('pages will be loaded when they are opened', error)
  }
}
