import { config } from '../config'
import { locate } from '../platform/location'
import { useStore } from '../store'
import { isMunicipality } from './regions'

export interface Address {
  province: string
  /** In a municipality the province's name. */
  city: string
  district: string
  /** The whole address in one text. */
  formatted: string
}

interface Regeo {
  regeocode?: { formatted_address?: unknown; addressComponent?: Record<string, unknown> }
}

/** What the map service doesn't know comes as an empty list. */
const text = (value: unknown) => typeof value === 'string' ? value : ''

/** The address of a position; undefined when the map service knows none or doesn't answer. */
export async function addressOf({ longitude, latitude }: { longitude: number; latitude: number }): Promise<Address | undefined> {
  const query = new URLSearchParams({ key: config.mapApiKey, location: `${longitude},${latitude}` })
  try {
    const response = await fetch(`${config.mapUrl}/v3/geocode/regeo?${query}`, { signal: AbortSignal.timeout(10_000) })
    const { regeocode } = await response.json() as Regeo
    const { province, city, district } = regeocode?.addressComponent ?? {}
    if (!text(province)) return undefined
    return {
      province: text(province),
      city: isMunicipality(text(province)) ? text(province) : text(city),
      district: text(district),
      formatted: text(regeocode?.formatted_address),
    }
  } catch (error) {
    console.warn('no address', error)
    return undefined
  }
}

/**
 * Finds the phone and puts its province and city into the store; `whole` adds the position and, in a municipality, the
 * district, as the pages with a feed need it. Undefined when the position can't be had, without an address when only
 * that is missing: then the store keeps what it has.
 */
export async function locateRegion({ whole = false } = {}) {
  // A feed shows another place meanwhile; a form waits for this one.
  const position = await locate(whole ? 60_000 : undefined)
  if (!position) return undefined
  const address = await addressOf(position)
  if (address) {
    const store = useStore()
    store.SET_REGION({
      ...store.region,
      provinceL: address.province,
      cityL: address.city,
      ...whole && { jD: position.longitude, wD: position.latitude },
      ...whole && isMunicipality(address.province) && { count: address.district },
    })
  }
  return { ...position, address }
}
