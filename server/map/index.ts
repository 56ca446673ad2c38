import { Hono } from 'hono'
import { wordsIn } from '../rows'
import { drawTown } from './picture'
import { addressAt, known, near, type Address, type Found } from './town'

/** Stands in for the map service: pictures of the surroundings, the address of a position, and places by name or nearby. */
export const map = new Hono()

const position = (text = '') => {
  const [longitude = NaN, latitude = NaN] = text.split(',').map(Number)
  return Math.abs(longitude) <= 180 && Math.abs(latitude) <= 85 ? { longitude, latitude } : undefined
}

const wrong = { status: '0', info: 'INVALID_PARAMS' }

/** What the service doesn't know is an empty list there, not an empty text, and a municipality has no city. */
const region = ({ place: { province, city, district } }: Address) => ({ province, city: city === province ? [] : city, district })

map.get('/geocode/regeo', context => {
  const at = position(context.req.query('location'))
  if (!at) return context.json(wrong)
  const address = addressAt(at)
  const whole = address && [...new Set([address.place.province, address.place.city, address.place.district, address.house])].join('')
  return context.json({
    status: '1',
    info: 'OK',
    regeocode: {
      formatted_address: whole ?? [],
      addressComponent: { country: address ? '中国' : [], township: [], ...address ? region(address) : { province: [], city: [], district: [] } },
    },
  })
})

// ---------------------------------------------------------------- places

const answer = (found: Found[], size = '20') => {
  const shown = found.slice(0, Math.min(Math.max(Math.trunc(Number(size)) || 20, 1), 25))
  return {
    status: '1',
    info: 'OK',
    count: String(found.length),
    pois: shown.map(({ name, longitude, latitude, house, place }) => ({
      name,
      address: house,
      location: `${longitude.toFixed(6)},${latitude.toFixed(6)}`,
      pname: place.province,
      cityname: place.city,
      adname: place.district,
    })),
  }
}

map.get('/place/around', context => {
  const { location, radius = '1000', keywords = '', offset } = context.req.query()
  const at = position(location)
  return context.json(at ? answer(near(at, Number(radius) || 1000).filter(({ name }) => name.includes(keywords)), offset) : wrong)
})

map.get('/place/text', context => {
  const { keywords = '', city = '', offset } = context.req.query()
  const words = wordsIn(keywords)
  const found = known().filter(({ name, place, house }) =>
    words.every(word => `${place.province}${place.city}${place.district}${house} ${name}`.includes(word)))
  const here = (place: Found) => Number(Boolean(city) && place.place.city === city)
  const isNamed = (place: Found) => Number(place.name.includes(words.at(-1) ?? ''))
  return context.json(words.length ? answer(found.sort((a, b) => here(b) - here(a) || isNamed(b) - isNamed(a)), offset) : wrong)
})

// ---------------------------------------------------------------- pictures

map.get('/staticmap', context => {
  const { location, zoom, size = '', markers } = context.req.query()
  const at = position(location)
  if (!at) return context.notFound()
  const [width = 400, height = 400] = size.split('*').map(side => Math.min(Math.max(Math.trunc(Number(side)) || 400, 50), 1024))
  const marked = position(markers?.split(':')[1])
  const picture = drawTown(at, Math.min(Math.max(Math.round(Number(zoom)) || 14, 3), 17), width, height, marked && [marked])
  return context.body(picture, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'public, max-age=31536000' })
})
