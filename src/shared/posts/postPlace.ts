import { ref } from 'vue'
import { locate } from '../../platform/location'
import { openPage } from '../../platform/pages'
import type { ChosenPlace } from '../places/map'
import { addressOf } from '../places/place'

/** Where a post comes from: the city that the phone is in, until its author says it better. */
export function postPlace(unknown = '你在哪里？') {
  const location = ref(unknown)

  async function find() {
    const before = location.value
    const position = await locate()
    const city = position && (await addressOf(position))?.city
    if (city && location.value === before) location.value = city
  }

  async function choose() {
    const place = await openPage<ChosenPlace>('pageE/choose')
    if (place) location.value = place.name && place.name !== '地图当前位置' ? place.name : place.address
  }
  return { location, find, choose }
}
