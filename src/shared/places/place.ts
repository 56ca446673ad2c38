import { config } from '../../config'
import { locate } from '../../platform/location'
import { useStore } from '../../store'
import type { Position } from './mercator'
import { isMunicipality } from './municipalities'

interface Address {
  province: string
  /** In a municipality the province's name. */
  city: string
  district: string
  township: string
  /** The whole address in one text. */
  formatted: string
}

/** Asks the map service; undefined when it doesn't answer. */
export async function askMap<Answer>(path: string, query: Record<string, string>): Promise<Partial<Answer> | undefined> {
  const texts = new URLSearchParams({ key: config.mapApiKey, ...query })
  try {
    const response = await fetch(`${config.mapUrl}/v3/${path}?${texts}`, { signal: AbortSignal.timeout(10_000) })
    return await response.json() as Partial<Answer>
  } catch (error) {
    console.warn('no answer from the map', error)
    return undefined
  }
}

/** What the map service doesn't know comes as an empty list. */
export const mapText = (value: unknown) => typeof value === 'string' ? value : ''

/** The address of a position; undefined when the map service knows none or doesn't answer. */
export async function addressOf({ longitude, latitude }: Position): Promise<Address | undefined> {
  const answer = await askMap<{ regeocode?: { formatted_address?: unknown; addressComponent?: Record<string, unknown> } }>(
    'geocode/regeo', { location: `${longitude},${latitude}` })
  const { province, city, district, township } = answer?.regeocode?.addressComponent ?? {}
  if (!mapText(province)) return undefined
  return {
    province: mapText(province),
    city: isMunicipality(mapText(province)) ? mapText(province) : mapText(city),
    district: mapText(district),
    township: mapText(township),
    formatted: mapText(answer?.regeocode?.formatted_address),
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
      ...address.city !== store.region.cityL && { count: undefined }, // of a city that was picked before
      provinceL: address.province,
      cityL: address.city,
      ...whole && { jD: position.longitude, wD: position.latitude },
      ...whole && isMunicipality(address.province) && { count: address.district },
    })
  }
  return { ...position, address }
}
