import { ref, shallowRef, watch } from 'vue'
import { getAdList, getHotList, getRentList, getSaleList, type Advertisement, type Advertisements } from '../../api/home'
import { openPage } from '../../platform/pages'
import { endsByShortPage, pagedList } from '../../shared/pagedList'
import { acceptedTalk } from '../../shared/reply'
import { noColumns, place, type FeedItem } from './waterfall'

export const tabList = [
  { caption: '热门', value: 'home_hot_list', list: getHotList },
  { caption: '租车', value: 'home_rent_list', list: getRentList },
  { caption: '二手', value: 'home_sale_list', list: getSaleList },
] as const

const size = 20

interface Here {
  currentProvince: string
  currentCity: string
  longitude: number
  latitude: number
}

export function openAdvertisement({ ad_open_url: url }: Advertisement) {
  if (url) void openPage('pages/webview', { url })
}

/** The advertisements and the motorcycles of a place, three tabs in two columns. Loads when the place has a city. */
export function useFeed(here: Readonly<Here>) {
  /** Nothing until the reply has come. */
  const ad = shallowRef<Advertisements>()
  const tabCurrent = ref(0)

  const adsSettled = g318_getAdList()

  async function g318_getAdList() {
    ad.value = (await acceptedTalk(getAdList(), { quiet: true }))?.result ?? {}
  }

  const flow = pagedList<FeedItem, { tab: number; lb_province: string; lb_city: string }>({
    first: 1,
    query: () => ({ tab: tabCurrent.value, lb_province: here.currentProvince, lb_city: here.currentCity }),
    async load(page, { tab, ...where }) {
      const { value, list } = tabList[tab]!
      const found = (await acceptedTalk(list({ ...where, lng: here.longitude, lat: here.latitude, page, size })))?.result
      if (!found) return undefined
      const vehicles = (found.list ?? []).map((vehicle): FeedItem => ({ ...vehicle, __type: value }))
      if (page > 1 || !vehicles.length) return { list: vehicles }
      // Asked for before the vehicles, so it is here by now, or is late and does without its place.
      await Promise.race([adsSettled, new Promise(resolve => setTimeout(resolve, 500))])
      const advertisements = ad.value?.[value] ?? []
      return { list: [...advertisements.map((entry): FeedItem => ({ ...entry, __type: 'ad' })), ...vehicles] }
    },
    ended: endsByShortPage(size),
  })

  watch(() => here.currentCity, city => { if (city) void flow.reload() }, { immediate: true })

  function g318_tabChange(tab: number) {
    if (tab === tabCurrent.value) return
    tabCurrent.value = tab
    if (here.currentCity) void flow.reload()
  }

  // A page at once: each step, however small, lays out and paints the whole list again.
  const columns = shallowRef(noColumns)
  watch(flow.rows, (rows, before) => {
    const isMore = before.length > 0 && rows[0] === before[0]
    columns.value = isMore ? place(columns.value, rows.slice(before.length)) : place(noColumns, rows)
  })

  return { ad, tabCurrent, flow, columns, g318_tabChange }
}
