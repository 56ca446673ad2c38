import { Hono } from 'hono'
import sharp from 'sharp'
import { placeAt, addressAt } from './places'

/** Stands in for the map service: the address of a position, and a small picture of its surroundings. */
export const map = new Hono()

const position = (text = '') => {
  const [lng = NaN, lat = NaN] = text.split(',').map(Number)
  return Math.abs(lng) <= 180 && Math.abs(lat) <= 85 ? { lng, lat } : undefined
}

map.get('/geocode/regeo', context => {
  const at = position(context.req.query('location'))
  if (!at) return context.json({ status: '0', info: 'INVALID_PARAMS' })
  const place = placeAt(at.lng, at.lat)
  const address = addressAt(at.lng, at.lat)
  // What the service doesn't know is an empty list there, not an empty text.
  return context.json({
    status: '1',
    info: 'OK',
    regeocode: {
      formatted_address: place ? [...new Set([place.province, place.city, place.district])].join('') : [],
      addressComponent: { country: place ? '中国' : [], province: [], city: [], district: [], ...address, township: [] },
    },
  })
})

const block = 76
const colours = ['#d3e9c4', '#bcdff3', '#e9e5dc', '#efece4', '#f1eee7', '#ece9e0', '#efece4', '#f1eee7', '#e9e5dc', '#ece9e0']

/** Streets in the same places for everybody: neighbouring pictures fit together. */
function drawn({ lng, lat }: { lng: number; lat: number }, width: number, height: number) {
  const pixels = 2 ** 23 / 360
  const left = Math.round((lng + 180) * pixels - width / 2)
  const top = Math.round((90 - lat) * pixels * 1.3 - height / 2)
  const shapes: string[] = []
  for (let column = Math.floor(left / block); column * block < left + width; column++) {
    for (let row = Math.floor(top / block); row * block < top + height; row++) {
      const chance = Math.abs(Math.sin(column * 127.1 + row * 311.7) * 43758.5) % 1
      const colour = colours[Math.floor(chance * colours.length)]
      shapes.push(`<rect x="${column * block - left}" y="${row * block - top}" width="${block - 7}" height="${block - 7}" rx="4" fill="${colour}"/>`)
    }
    if (column % 3 === 0) shapes.push(`<path stroke="#fbd774" stroke-width="9" d="M${column * block - left - 3.5} 0v${height}"/>`)
  }
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><path fill="#fff" d="M0 0h${width}v${height}H0z"/>
    ${shapes.join('')}<g transform="translate(${width / 2} ${height / 2})"><ellipse rx="9" ry="3.5" fill-opacity=".25"/>
    <path fill="#e5403c" stroke="#fff" stroke-width="2" d="M0 0C-4-11-15-17-15-30a15 15 0 0 1 30 0C15-17 4-11 0 0z"/>
    <circle cy="-30" r="5.5" fill="#fff"/></g></svg>`
}

map.get('/staticmap', async context => {
  const at = position(context.req.query('location'))
  if (!at) return context.notFound()
  const [width = 400, height = 400] = (context.req.query('size') ?? '').split('*').map(side => Math.min(Math.max(Math.trunc(Number(side)) || 400, 50), 1024))
  const picture = await sharp(Buffer.from(drawn(at, width, height))).png({ palette: true }).toBuffer()
  return context.body(new Uint8Array(picture), 200, { 'Content-Type': 'image/png', 'Cache-Control': 'public, max-age=31536000' })
})
