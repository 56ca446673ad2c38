import { expect, test } from 'vitest'
import { shifted } from './map'

test.each([
  ['北京', { longitude: 116.404, latitude: 39.915 }, { longitude: 116.410244, latitude: 39.916404 }],
  ['abroad, where maps are not shifted', { longitude: 2.35, latitude: 48.86 }, { longitude: 2.35, latitude: 48.86 }],
])('a phone’s position lands on the right spot of the map: %s', (_, phone, map) => {
  const place = shifted(phone)
  expect(place.longitude).toBeCloseTo(map.longitude, 5)
  expect(place.latitude).toBeCloseTo(map.latitude, 5)
})
