import { watch } from 'vue'
import { preloadPages, topPage, type TabPath } from './pages'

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

async function load() {
  const path = topPage.value?.path as TabPath
  const starts = next[path]?.splice(0) ?? []
  try {
    for (const start of starts) await preloadPages(start)
  } catch (error) {
    console.warn('pages will be loaded when they are opened', error)
  }
}
