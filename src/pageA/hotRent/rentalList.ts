import { carList, type RentalRow } from '../../api/vehicleList'
import { toast } from '../../platform/dialogs'
import { onReachBottom, onShow, pageQuery } from '../../platform/pages'
import { filterBar } from '../../shared/filterBar'
import { endsByTotal, pagedList } from '../../shared/pagedList'
import { accepted } from '../../shared/reply'
import { rentalPanels, rentalStart } from '../../shared/vehicles/vehicleFilter'

type Codes = Partial<typeof rentalStart>

/** The motorcycles for rent around the place that the page was opened with. `search` is taken at each reload. */
export function rentalList(search: () => { type?: number; concentText?: string }) {
  const { currentCity, curremtProvince, currentCounty, lat, lng } =
    pageQuery<'currentCity' | 'curremtProvince' | 'currentCounty' | 'lat' | 'lng'>()
  const where = {
    lb_province: curremtProvince === '北京市' ? '' : curremtProvince,
    lb_city: currentCity,
    lb_county: currentCounty === '全部' ? '' : currentCounty,
    lat,
    lng,
  }

  // Each counts from its own "确定" on; of the sorts only the last.
  let sort: Codes = {}
  let filter: Codes = {}

  const bar = filterBar(rentalPanels, rentalStart, ({ kind, caption, sections }) => {
    const keys = sections.map(({ key }) => key as keyof Codes)
    const chosen: Codes = Object.fromEntries(keys.map(key => [key, bar.codes[key]]))
    if (kind === 'filter') {
      filter = chosen
    } else {
      sort = chosen
      for (const other of rentalPanels) if (other.kind === 'sort' && other.caption !== caption) bar.inForce[other.caption] = ''
    }
    void list.reload()
  })

  const list = pagedList<RentalRow, Codes & { concentText?: string; type?: number }>({
    first: 1,
    query: () => ({ ...sort, ...filter, ...search() }),
    // Nothing at all is no empty market, but one that is out of order.
    load: async (page, query) => (await accepted(carList({ ...where, page, size: 6, ...query })))?.result ?? undefined,
    ended: endsByTotal,
    key: ({ id }) => id,
  })

  void list.reload()
  onShow(bar.loadTypes)
  onReachBottom(() => { if (list.state.value === 'ended' && !bar.isFiltering.value) toast('没有更多了') })

  return { bar, list }
}
