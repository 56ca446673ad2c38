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

async function load() {
  const path = topPage.value?.path as TabPath
  const starts = next[path]?.splice(0) ?? []
  try {
    const { pageFiles } = await import('../pageTable')
    for (const start of starts) {
      for (const [file, loadPage] of Object.entries(pageFiles)) {
        if (!file.startsWith(`./${start}`)) continue
        await idle()
        await loadPage()
      }
    }
  } catch (error) {
    console.warn('pages will be loaded when they are opened', error)
  }
}
