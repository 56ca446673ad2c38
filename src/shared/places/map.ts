import { config } from '../../config'
import { locate } from '../../platform/location'
import type { Position } from './mercator'
import { askMap, mapText } from './place'

/** What the map service shows and finds; addresses of positions are in `place.ts`. */

/** What `pageE/choose` hands back: `openPage<ChosenPlace>('pageE/choose')`. */
export interface ChosenPlace {
  point: Position
  address: string
  /** Of a place out of the list. */
  name?: string
}

/** The address of a picture of the map. Readers find the place between "location=" and "&zoom". */
export function mapPicture({ longitude, latitude }: Position, { zoom, size, marked = false }: { zoom: number; size: string; marked?: boolean }) {
  const point = `${longitude},${latitude}`
  return `${config.mapUrl}/v3/staticmap?key=${config.mapApiKey}&location=${point}&zoom=${zoom}${marked ? `&markers=mid,,A:${point}` : ''}&size=${size}`
}

type Poi = Record<'name' | 'address' | 'location' | 'pname' | 'cityname' | 'adname', unknown>

/** Places near a point, or everywhere by a text: then those of `city` first. Undefined when the search has failed. */
export async function findPlaces(what: { near: Position } | { text: string; city?: string }): Promise<Required<ChosenPlace>[] | undefined> {
  const answer = 'near' in what
    ? await askMap<{ status: string; pois: Poi[] }>('place/around', { location: `${what.near.longitude},${what.near.latitude}`, radius: '1000' })
    : await askMap<{ status: string; pois: Poi[] }>('place/text', { keywords: what.text, city: what.city ?? '' })
  if (answer?.status !== '1' || !answer.pois) return undefined
  return answer.pois.flatMap(({ name, address, location, pname, cityname, adname }) => {
    const [longitude, latitude] = mapText(location).split(',').map(Number)
    // In a municipality province and city are the same.
    const region = [...new Set([pname, cityname, adname].map(mapText))].join('')
    return longitude && latitude ? [{ point: { longitude, latitude }, name: mapText(name), address: region + mapText(address) }] : []
  })
}

/** Chinese maps are shifted against what a phone's position means, by some hundred metres (GCJ-02 against WGS-84). */
export function shifted({ longitude, latitude }: Position): Position {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271) return { longitude, latitude }
  const { PI, sin, cos, sqrt, abs } = Math
  const x = longitude - 105
  const y = latitude - 35
  const waves = (of: number, parts: [number, number][]) => parts.reduce((sum, [height, length]) => sum + height * sin(of * PI / length), 0) * 2 / 3
  const common = waves(x, [[20, 1 / 6], [20, 1 / 2]])
  const north = -100 + 2 * x + 3 * y + 0.2 * y * y + 0.1 * x * y + 0.2 * sqrt(abs(x)) + common + waves(y, [[20, 1], [40, 3], [160, 12], [320, 30]])
  const east = 300 + x + 2 * y + 0.1 * x * x + 0.1 * x * y + 0.1 * sqrt(abs(x)) + common + waves(x, [[20, 1], [40, 3], [150, 12], [300, 30]])
  // Metres on the ellipsoid that this shift is reckoned on.
  const flatness = 0.00669342162296594323
  const curve = 1 - flatness * sin(latitude * PI / 180) ** 2
  const radius = 6378245 / sqrt(curve)
  return {
    longitude: longitude + east * 180 / (radius * cos(latitude * PI / 180) * PI),
    latitude: latitude + north * 180 / (radius * (1 - flatness) / curve * PI),
  }
}

/** Where the phone is on the map. */
export async function locateOnMap() {
  const position = await locate(60_000)
  return position && shifted(position)
}
