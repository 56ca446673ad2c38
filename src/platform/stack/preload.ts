import { watch } from 'vue'
import type { PagePath } from '../../pageTable'
import { loadPage } from './findPage'
import { topPage } from '../pages'

/** Where users go from a page as a rule, the likeliest first. */
const next: Partial<Record<PagePath, PagePath[]>> = {
  'pages/index/index': [
    'pageA/carDetail/carDetail', 'pages/order/order', 'pages/message/message', 'pages/mine/mine',
    'pageA/hotRent/hotRent', 'pageE/homePage/homePage', 'pages/index/search', 'pageE/carDetail/carDetail',
  ],
  'pages/order/order': ['pageB/order/orderInfo', 'pageB/order/user-information', 'pageE/success/success'],
  'pages/message/message': ['pageA/talk/talk', 'pageA/orderMessage/orderMessage', 'pageA/noticeList/noticeList'],
  'pages/mine/mine': ['pageD/myGarage/myGarage', 'pageD/collect/collect', 'pageD/mySet/mySet', 'pageA/uploadCar/uploadCar'],
  'pageA/carDetail/carDetail': ['pageB/order/confirmOrder', 'pageB/order/uploadIdCard', 'pageA/talk/talk'],
  'pageE/homePage/homePage': ['pageE/carDetail/carDetail'],
  'pageE/carDetail/carDetail': ['pageE/confirmOrder/confirmOrder', 'pageE/rent/rent', 'pageA/talk/talk'],
  'pageE/confirmOrder/confirmOrder': ['pageE/success/success'],
  'pageD/timeoutApply/timeoutApply': ['pageD/myApplyActivity/myApplyActivity'],
  'pageD/invoice/invoice': ['pageD/invoice/success'],
  'pageD/addActiveInfo/addActiveInfo': ['pageD/myAddActivity/myAddActivity'],
  'pageB/hotCircle/hotCircle': ['pageD/circle/circle', 'pageA/circleList/circleList'],
  'pageB/myCircle/myCircle': ['pageD/circle/circle'],
  'pageD/circle/circle': ['pageD/circle/member'],
  'pageF/home/home': ['pageF/shopDetail/shopDetail', 'pageF/classify/classify'],
  'pageF/shopDetail/shopDetail': ['pageF/confirmOrder/confirmOrder', 'pageF/carComment/index', 'pageA/talk/talk'],
  'pageF/confirmOrder/confirmOrder': ['pageF/paySuccess/paySuccess', 'pageF/addressManagement/addressManagement', 'pageF/addAddress/addAddress'],
  'pageB/order/confirmOrder': ['pageB/RidingEquipment/RidingEquipment', 'pageB/order/orderInfo'],
}

/** What any page may ask with. */
const sheets = [
  () => import('../sheets/ColumnPicker.vue'), () => import('../sheets/ConfirmDialog.vue'), () => import('../sheets/ItemSheet.vue'),
  () => import('../../components/order/PaymentWays.vue'),
]

// Not every browser tells when it is idle.
const idle = () => new Promise<unknown>(resolve => 'requestIdleCallback' in globalThis ? requestIdleCallback(resolve) : setTimeout(resolve, 50))

/**
 * Loads the code of those pages, so that a tap finds it: a few at a time, and only when the page in front has asked for
 * nothing for a moment. Does `first` before.
 */
export function preloadNextPages(first: () => Promise<unknown>) {
  let waiting: (() => Promise<unknown>)[] = [...sheets]
  let timer: ReturnType<typeof setTimeout>
  const wait = () => {
    clearTimeout(timer)
    timer = setTimeout(loadNext, 300)
  }
  new PerformanceObserver(wait).observe({ type: 'resource' })
  watch(topPage, page => {
    const pages = next[page?.path as PagePath]?.splice(0) ?? []
    waiting = [...pages.map(path => () => loadPage(path)), ...waiting]
    wait()
  }, { immediate: true })
  waiting.unshift(first)

  async function loadNext() {
    const loads = waiting.splice(0, 3)
    if (!loads.length) return
    await idle()
    try {
      await Promise.all(loads.map(load => load()))
      wait()
    } catch (error) {
      console.warn('pages will be loaded when they are opened', error)
    }
  }
}
