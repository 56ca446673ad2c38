import { Geolocation } from '@capacitor/geolocation'
import { facility } from './facility'
import type * as browser from './location.ts'

export * from './location.ts'

export const locate: typeof browser.locate = facility((patience = 10_000) => new Promise(resolve => {
  const givenUp = () => resolve(undefined)
  setTimeout(givenUp, patience)
  position().then(resolve, givenUp)
}))

async function position() {
  // Left to itself Android asks for the exact place only together with `enableHighAccuracy`, which is slow indoors. The
  // question fails where the phone's location is off: then the next call offers to switch it on.
  const permission = await Geolocation.requestPermissions({ permissions: ['location'] }).catch(() => undefined)
  if (permission && permission.coarseLocation !== 'granted') return undefined // it would be asked again at once
  const { coords: { longitude, latitude } } = await Geolocation.getCurrentPosition({ maximumAge: 60_000, timeout: 10_000 })
  return { longitude, latitude }
}
