import { openSheet } from './dialogs'
import { facility } from './facility'

/**
 * The phone's position; undefined when it is refused, or when it takes longer than the caller can wait. The time in which
 * the user thinks about the browser's question counts, too.
 */
export const locate = facility((patience: number = 10_000) => new Promise<{ longitude: number; latitude: number } | undefined>(resolve => {
  const givenUp = () => resolve(undefined)
  setTimeout(givenUp, patience)
  if (!navigator.geolocation) return givenUp() // a page without HTTPS has none
  navigator.geolocation.getCurrentPosition(
    ({ coords: { longitude, latitude } }) => resolve({ longitude, latitude }),
    givenUp,
    { maximumAge: 60_000, timeout: 10_000 },
  )
}))

export interface Place {
  longitude: number
  latitude: number
  name: string
  address: string
}

/** Shows a place, with the way there by the phone's map app. */
export const openLocation = facility((place: Place) => openSheet(() => import('./sheets/PlaceView.vue'), place))
