import { watch } from 'vue'
import { topPage } from './pages'
import type { TabPath } from './tabs'

/** What is likely to be opened from each tab, the likeliest first. */
const next: Record<TabPath, string[]> = {
  'pages/index/index': ['pageA/carDetail', 'pageA/hotRent', 'pages/', 'pageE/carDetail', 'pageA/'],
  'pages/order/order': ['pageB/'],
  'pages/message/message': ['pageA/'],
  'pages/mine/mine': ['pageD/'],
}

/** Loads the code of those pages once nothing has come over the network for a second. */
export function preloadNextPages() {
  let timer: ReturnType<typeof setTimeout>
  const wait = () => {
    clearTimeout(timer)
    timer = setTimeout(load, 1000)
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
    const files = Object.entries((await import('../pageTable')).pageFiles)
    const pages = starts.flatMap(start => files.filter(([file]) => file.startsWith(`./${start}`)).map(([, loadPage]) => loadPage))
    for (const loadNext of [...pages, ...sheets]) {
      await idle()
      await loadNext()
    }
  } catch (error) {
    console.warn('pages will be loaded when they are opened', error)
  }
}
