import { watch } from 'vue'
import { loadPage, pagesBelow } from './findPage'
import { topPage } from './pages'
import type { PagePath } from '../pageTable'

/** What is opened from a tab or on the way to an order: the likeliest page, and whatever else the user may go to. */
const next: Partial<Record<PagePath, [soon: string[], later: string[]]>> = {
  'pages/index/index': [['pageA/carDetail'], ['pageA/hotRent', 'pageE/homePage', 'pages/', 'pageE/carDetail', 'pageA/']],
  'pages/order/order': [[], ['pageB/']],
  'pages/message/message': [[], ['pageA/']],
  'pages/mine/mine': [[], ['pageD/']],
  'pageA/carDetail/carDetail': [['pageB/order/confirmOrder', 'pageB/order/uploadIdCard', 'pageB/signature/'], []],
  'pageE/homePage/homePage': [['pageE/carDetail'], []],
  'pageE/carDetail/carDetail': [['pageE/confirmOrder', 'pageE/rent/', 'pageE/leaveMessage'], []],
  'pageB/order/confirmOrder': [['pageB/order/orderInfo', 'pageB/RidingEquipment/'], []],
}

/**
 * Loads the code of those pages while the network has nothing else to do: the likeliest as soon as the page in front has
 * all that it needs, so that the first tap finds it; the others when the user has come to rest, too.
 */
export function preloadNextPages() {
  let timers: ReturnType<typeof setTimeout>[] = []
  const wait = () => {
    timers.forEach(clearTimeout)
    timers = [setTimeout(load, 300, 0), setTimeout(load, 3000, 1)]
  }
  new PerformanceObserver(wait).observe({ type: 'resource' })
  watch(topPage, wait)
}

// Not every browser tells when it is idle.
const idle = () => new Promise<unknown>(resolve => 'requestIdleCallback' in globalThis ? requestIdleCallback(resolve) : setTimeout(resolve, 50))

/** What any page may ask with. */
const sheets = [() => import('./sheets/ColumnPicker.vue'), () => import('./sheets/ConfirmDialog.vue'), () => import('../components/order/PaymentWays.vue')]

async function load(turn: 0 | 1) {
  const starts = next[topPage.value?.path as PagePath]?.[turn].splice(0)
  if (!starts?.length) return
  try {
    const pages = (await Promise.all(starts.map(pagesBelow))).flat()
    for (const loadNext of [...pages.map(path => () => loadPage(path)), ...turn ? sheets : []]) {
      await idle()
      await loadNext()
    }
  } catch (error) {
    console.warn('pages will be loaded when they are opened', error)
  }
}
