import { computed, reactive, ref } from 'vue'
import { usePage } from '../../platform/pages'
import { store, stored, type VisitedPlace } from '../../platform/storage'
import { atRest } from '../../platform/touch'
import { locateRegion } from '../../shared/places/place'
import { isMunicipality } from '../../shared/places/municipalities'
import type { RegionNode } from '../../shared/places/regions'
import { useStore } from '../../store'

/** Where the feed looks when the phone's position is refused or late. */
export const beijing: VisitedPlace = { currentProvince: '北京市', currentCity: '北京市', longitude: 116.46104, latitude: 39.00407 }

/** The next visit begins there. */
const keep = ({ currentProvince, currentCity, longitude, latitude }: VisitedPlace) =>
  store('place', { currentProvince, currentCity, longitude, latitude })

/** Milliseconds after which the feed no longer waits for a slow position; that still counts when it comes. */
const patience = 3000

/** Where the home tab looks for motorcycles: where the last visit was, until the phone has been found or the user has picked a city. */
export function useHere() {
  const place = reactive({ ...beijing, currentProvince: '', currentCity: '', ...stored('place'), currentCounty: '' })
  const shared = useStore()
  const { cityL: lastCity } = shared.region
  // The last run may have ended elsewhere, and narrowed the partner's lists.
  if (usePage().isReopened) Object.assign(shared, { region: {}, timeCity: {} })
  const isLocating = ref(true)
  /** The position is known, but not its address: the feed waits for the user. */
  const isPlaceless = computed(() => !isLocating.value && !place.currentCity)
  let isFound = false
  let picked: RegionNode[] | undefined

  async function findPlace() {
    isLocating.value = true
    const waiting = setTimeout(assumeBeijing, patience)
    const found = await locateRegion({ whole: true })
    clearTimeout(waiting)
    isLocating.value = false
    if (!found) return assumeBeijing()
    const { longitude, latitude, address } = found
    Object.assign(place, { longitude, latitude })
    if (!address) return recall()
    // Some places belong to no city.
    if (place.currentCity && !address.city) return
    const { province: currentProvince, city: currentCity, district } = address
    isFound = true
    keep({ currentProvince, currentCity, longitude, latitude })
    if (place.currentCity && place.currentCity !== currentCity) await atRest()
    if (picked) return getRegion(picked)
    Object.assign(place, { currentProvince, currentCity })
    if (!isMunicipality(currentProvince)) place.currentCounty = district
  }

  function assumeBeijing() {
    if (!place.currentCity) Object.assign(place, beijing)
    keep(place)
    recall()
  }

  /** The phone can't be found this time: other pages look where the tab does. */
  function recall() { if (lastCity && !shared.region.cityL) share() }

  const share = () => Object.assign(shared.region, { provinceL: place.currentProvince, cityL: place.currentCity, count: place.currentCounty })

  function getRegion(nodes: RegionNode[]) {
    picked = nodes
    const [currentProvince = '', currentCity = '', currentCounty = ''] = nodes.map(({ name }) => name)
    Object.assign(place, { currentProvince, currentCity, currentCounty })
    share()
    // Where the phone was found, it is no use to begin with a city that was only looked at.
    if (!isFound) keep(place)
  }

  return { place, isPlaceless, findPlace, getRegion }
}
