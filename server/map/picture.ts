import type { Position } from '../../src/shared/places/mercator'
import { places } from '../places'
import { bend, chance, inBlock, isPark, isRiver, pointAt, rank, spotsIn, streetName, type Point } from './town'

/** Colour and width of the streets, by rank */
const looks = [['#fff', 4], ['#fff', 7], ['#fde293', 9]] as const

const pin = `<ellipse rx="9" ry="3.5" fill-opacity=".25"/><path fill="#e5403c" stroke="#fff" stroke-width="2"
  d="M0 0C-4-11-15-17-15-30a15 15 0 0 1 30 0C15-17 4-11 0 0z"/><circle cy="-30" r="5.5" fill="#fff"/>`

/**
 * A picture of the town, as SVG: whoever looks at it has the fonts for its names. What reaches over an edge is drawn in
 * both pictures there.
 */
export function drawTown(centre: Position, zoom: number, width: number, height: number, markers: Position[] = []) {
  const block = 2 ** (zoom - 8)
  const middle = pointAt(centre)
  const left = middle.x - width / 2 / block
  const top = middle.y - height / 2 / block
  const at = ({ x, y }: Point) => `${((x - left) * block).toFixed(1)} ${((y - top) * block).toFixed(1)}`
  /** From far away only every fourth street, sixteenth … is there. */
  let lowest = 0
  while (block * 4 ** lowest < 30) lowest++
  const step = 4 ** lowest

  /** The numbers of those streets, or of the blocks between them, that an edge-to-edge distance touches. */
  const numbers = (from: number, length: number, margin = 2) => {
    const first = Math.floor(from / step) - margin
    return Array.from({ length: Math.ceil(length / block / step) + 2 * margin }, (_, n) => (first + n) * step)
  }
  const columns = numbers(left, width)
  const rows = numbers(top, height)
  const blocks = step === 1 ? columns.flatMap(column => rows.map(row => [column, row] as const)) : []

  const area = (column: number, row: number, corners: [number, number][]) =>
    `M${corners.map(([across, down]) => at(inBlock(column, row, across, down))).join('L')}z`
  const whole = ([column, row]: readonly [number, number]) => area(column, row, [[0, 0], [1, 0], [1, 1], [0, 1]])
  const parks = blocks.filter(([column, row]) => isPark(column, row)).map(whole)
  const busy = blocks.filter(([column, row]) => chance(column, row) < 0.3).map(whole)
  const houses = zoom < 16 ? [] : blocks.filter(([column, row]) => !isPark(column, row)).flatMap(([column, row]) =>
    Array.from({ length: 20 }, (_, n) => {
      const [x, y] = [0.1 + n % 5 * 0.17, 0.1 + Math.floor(n / 5) * 0.21]
      const [right, bottom] = [x + 0.07 + 0.06 * chance(column, row, n), y + 0.08 + 0.08 * chance(row, column, n)]
      return area(column, row, [[x, y], [right, y], [right, bottom], [x, bottom]])
    }))

  const way = (n: number, toNorth: boolean) => `M${(toNorth ? rows : columns).flatMap(from => [from, from + step / 2])
    .map(along => at(toNorth ? { x: bend(n, along), y: along } : { x: along, y: bend(n, along) })).join('L')}`
  const streets = [...columns.map(n => ({ n, toNorth: true })), ...rows.map(n => ({ n, toNorth: false }))]
  const rivers = zoom < 10 ? [] : Array.from({ length: Math.ceil(width / block) + 4 }, (_, n) => Math.floor(left) - 2 + n).filter(isRiver).map(n => way(n, true))
  const widen = Math.sqrt(block * step / 64)
  const ways = looks.map(([colour, wide], look) => {
    const those = streets.filter(({ n, toNorth }) => Math.min(rank(n) - lowest, 2) === look && !(toNorth && isRiver(n)))
    return { colour, wide: wide * widen, d: those.map(({ n, toNorth }) => way(n, toNorth)).join('') }
  })

  /** A street tells its name again after about 400 pixels. */
  const apart = 2 ** Math.max(Math.round(Math.log2(400 / block / step)), 0)
  const streetNames = streets.filter(({ n, toNorth }) => (zoom > 15 || rank(n) > lowest) && !(toNorth && isRiver(n))).flatMap(({ n, toNorth }) =>
    (toNorth ? rows : columns).filter(along => (along + n) / step % apart === (toNorth ? apart >> 1 : 0)).map(from => {
      const along = from + step / 2
      const turned = Math.atan(bend(n, along + 0.5) - bend(n, along - 0.5)) * 180 / Math.PI
      return `<text transform="translate(${at(toNorth ? { x: bend(n, along), y: along } : { x: along, y: bend(n, along) })}) rotate(${
        (toNorth ? -turned : turned).toFixed(1)})"${toNorth ? ' class="down"' : ''}>${streetName(n, toNorth)}</text>`
    }))

  const spots = blocks.flatMap(([column, row]) => spotsIn(column, row)).filter(spot => spot.zoom <= zoom).map(spot =>
    `<g transform="translate(${at(spot)})"><circle r="3.5"/><text x="7">${spot.name}</text></g>`)
  const districts = zoom > 13 || zoom < 9 ? [] : places.map(({ lng, lat, district }) => ({ at: at(pointAt({ longitude: lng, latitude: lat })), district }))
    .map(place => `<text transform="translate(${place.at})">${place.district}</text>`)

  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><style>
    text{font:11px system-ui,"PingFang SC","Noto Sans SC","Microsoft YaHei",sans-serif;dominant-baseline:central;paint-order:stroke;stroke:#fff;stroke-width:3px;stroke-linejoin:round}
    .streets{fill:#8a8678;text-anchor:middle}.down{writing-mode:vertical-rl}.spots{fill:#5f6f8c}.districts text{font-size:15px;fill:#555;text-anchor:middle}
    </style><path fill="#f4f2ec" d="M0 0h${width}v${height}H0z"/>
    <path fill="#efeadf" d="${busy.join('')}"/><path fill="#cfe8c3" d="${parks.join('')}"/><path fill="#e6e2d8" d="${houses.join('')}"/>
    <g fill="none" stroke-linejoin="round"><path stroke="#b3daf2" stroke-width="${Math.max(block * 0.28, 3)}" d="${rivers.join('')}"/>
    ${ways.map(({ wide, d }) => `<path stroke="#dedacd" stroke-width="${wide + 1.5}" d="${d}"/>`).join('')}
    ${ways.map(({ colour, wide, d }) => `<path stroke="${colour}" stroke-width="${wide}" d="${d}"/>`).join('')}</g>
    <g class="streets">${streetNames.join('')}</g><g class="spots">${spots.join('')}</g><g class="districts">${districts.join('')}</g>
    ${markers.map(marker => `<g transform="translate(${at(pointAt(marker))})">${pin}</g>`).join('')}</svg>`
}
