import { Geolocation } from '@capacitor/geolocation'
import { facility } from './facility'
import type * as browser from './location.ts'

export { openLocation } from './location.ts'

export const locate: typeof browser.locate = facility((patience = 10_000) => new Promise(resolve => {
  const givenUp = () => resolve(undefined)
  setTimeout(givenUp, patience)
  Geolocation.getCurrentPosition({ maximumAge: 60_000, timeout: 10_000 })
    .then(({ coords: { longitude, latitude } }) => resolve({ longitude, latitude }), givenUp)
}))
