import { selectPreferentialCar } from '../../api/vehicle'
import type { VehicleRow } from '../../api/vehicleList'
import { filterBar } from '../../shared/filterBar'
import { endsByPages, pagedList } from '../../shared/pagedList'
import { accepted } from '../../shared/reply'
import { anyVehicle, type Codes, type Panel } from '../../shared/vehicles/vehicleFilter'

/** The place that the discounted list and its search hand on to each other, as JSON text. */
type Opening = Partial<Record<'currentCity' | 'curremtProvince' | 'currentCounty' | 'lat' | 'lng' | 'contentText', string>>

export function openingOf(obj = ''): Opening {
  try {
    return Object(JSON.parse(obj)) as Opening
  } catch {
    return {} // an address typed by hand
  }
}

type AllCodes = Codes & { carState: number | '' }

/** Discounted motorcycles. Whatever is tapped counts from the next reload on; the pages of one list stay together. */
export function discountedList(
  panels: Panel<keyof AllCodes>[], unsorted: 4 | '', opening: Opening, search?: () => { concentText: string },
) {
  const { curremtProvince = '', currentCity = '', currentCounty = '', lat, lng } = opening
  const start: AllCodes = {
    ...anyVehicle,
    type: unsorted,
    lb_vehicle_daily_rent_type: unsorted,
    carState: '',
    lb_province: curremtProvince,
    lb_city: currentCity,
    lb_county: currentCounty,
  }
  const bar = filterBar(panels, start, () => { void list.reload() })
  const list = pagedList<VehicleRow, AllCodes & { concentText?: string }>({
    query: () => ({ ...bar.codes, ...search?.() }),
    load: async (page, query) => (await accepted(selectPreferentialCar({ page, size: 6, lat, lng, ...query })))?.result,
    ended: endsByPages(0),
    key: ({ id }) => id,
  })
  return { bar, list }
}
