import { ref, shallowRef, watch } from 'vue'
import { getAdList, getHotList, getRentList, getSaleList, type Advertisement, type Advertisements } from '../../api/home'
import { onRetry, openPage } from '../../platform/pages'
import { afterPaint } from '../../platform/stack/pageStack'
import { stored, type VisitedPlace } from '../../platform/storage'
import { endsByShortPage, pagedList } from '../../shared/pagedList'
import { question } from '../../shared/question'
import { acceptedTalk } from '../../shared/reply'
import { beijing } from './here'
import { noColumns, place, type FeedItem } from './waterfall'

export const tabList = [
  { caption: '热门', value: 'home_hot_list', list: getHotList },
  { caption: '租车', value: 'home_rent_list', list: getRentList },
  { caption: '二手', value: 'home_sale_list', list: getSaleList },
] as const

const size = 20

const advertisements = question(getAdList, () => {})
const cards = (here: VisitedPlace, page = 1, tab = 0) => question(tabList[tab]!.list, () => ({
  lb_province: here.currentProvince, lb_city: here.currentCity, lng: here.longitude, lat: here.latitude, page, size,
}))

/** What the tab begins with, for the app's start: the answers arrive while everything is being built. */
export async function askAhead() {
  const [answer] = await Promise.all([advertisements.ahead(), cards(stored('place') ?? beijing).ahead()])
  const { home_banner: banner, home_hot_list: posters } = answer?.data?.result ?? {}
  // The largest pictures, which then come meanwhile, too.
  for (const first of [banner?.[0], posters?.[0]]) if (first) new Image().src = first.ad_img_url
}

export function openAdvertisement({ ad_open_url: url }: Advertisement) {
  if (url) void openPage('pages/webview', { url })
}

/** The advertisements and the motorcycles of a place, three tabs in two columns. Loads when the place has a city. */
export function useFeed(here: Readonly<VisitedPlace>) {
  /** Nothing until the reply has come. */
  const ad = shallowRef<Advertisements>()
  const tabCurrent = ref(0)

  let haveAdsFailed = false
  let adsSettled = g318_getAdList()
  onRetry(() => { if (haveAdsFailed) adsSettled = g318_getAdList() })

  async function g318_getAdList() {
    haveAdsFailed = false
    const reply = await acceptedTalk(advertisements(), { quiet: true })
    haveAdsFailed = !reply
    ad.value = reply?.result ?? {}
  }

  const flow = pagedList<FeedItem, { tab: number; here: VisitedPlace }>({
    first: 1,
    // With the position: a list by distance would come apart if it moved from page to page.
    query: () => ({ tab: tabCurrent.value, here: { ...here } }),
    async load(page, { tab, here }) {
      const { value } = tabList[tab]!
      const found = (await acceptedTalk(cards(here, page, tab)()))?.result
      if (!found) return undefined
      const vehicles = found.list.map((vehicle): FeedItem => ({ ...vehicle, __type: value }))
      if (page > 1 || !vehicles.length) return { list: vehicles }
      // Asked for before the vehicles, so it is here by now, or is late and does without its place.
      await Promise.race([adsSettled, new Promise(resolve => setTimeout(resolve, 500))])
      return { list: [...(ad.value?.[value] ?? []).map((entry): FeedItem => ({ ...entry, __type: 'ad' })), ...vehicles] }
    },
    ended: endsByShortPage(size),
    key: item => 'id' in item ? item.id : item,
  })

  watch(() => here.currentCity, city => { if (city) void flow.reload() }, { immediate: true })

  function g318_tabChange(tab: number) {
    if (tab === tabCurrent.value) return
    tabCurrent.value = tab
    if (here.currentCity) void flow.reload()
  }

  const columns = shallowRef(noColumns)
  let placed = 0
  function placeUpTo(count: number) {
    const more = flow.rows.value.slice(placed, count)
    columns.value = place(columns.value, more)
    placed += more.length
  }
  // What the screen holds, then the rest at once: each step, however small, lays out and paints the whole list again.
  watch(flow.rows, ([first], [before]) => {
    if (first !== before) {
      columns.value = noColumns
      placed = 0
      placeUpTo(6)
    }
    afterPaint(() => placeUpTo(flow.rows.value.length))
  })

  return { ad, tabCurrent, flow, columns, g318_tabChange }
}
