import { fromMap, onMap, type Position } from '../../src/shared/places/mercator'
import { placeAt, places, type Place } from '../places'

/**
 * The streets and places of the stand-in map. They are worked out from the position alone, so that pictures, search and
 * addresses agree everywhere, and pictures side by side fit together.
 */

/** Blocks along the whole world: where the market is, each is some 500 m wide. A point counts in blocks. */
const world = 2 ** 16

export interface Point { x: number; y: number }

export const pointAt = (position: Position): Point => {
  const { x, y } = onMap(position)
  return { x: x * world, y: y * world }
}
const positionOf = ({ x, y }: Point) => fromMap({ x: x / world, y: y / world })

/** Between 0 and 1, always the same for the same numbers. */
export const chance = (a: number, b = 0, c = 0) => Math.abs(Math.sin(a * 127.1 + b * 311.7 + c * 74.7) * 43758.5) % 1

// ---------------------------------------------------------------- streets

const stems = ['建设', '和平', '文化', '滨河', '青年', '朝晖', '长安', '解放', '学院', '迎宾', '槐树', '金鱼', '丁香', '霞光', '红星', '东风', '望江',
  '竹林', '白鹭', '工人', '友谊', '胜利', '翠屏', '银杏', '南湖', '科技', '桃源', '永安', '光明', '团结', '石桥', '月坛', '新华', '百花', '清泉', '松涛',
  '钟楼', '北苑', '丰收', '安宁']
const stem = (n: number) => stems[(n % stems.length + stems.length) % stems.length]!

/** Where street `n` lies at a point of its way: streets bend a little and don't stand evenly. */
export const bend = (n: number, along: number) => n + 0.3 * chance(n) + 0.3 * Math.sin(along * 0.3 + n * 0.4)

/** How wide a street is: most have 0, every fourth 1, every sixteenth 2 … */
export const rank = (n: number): number => n % 4 || !n ? 0 : 1 + rank(n / 4)

/** Flows where a street to the north would be. */
export const isRiver = (n: number) => n % 32 === 9

export const streetName = (n: number, toNorth: boolean) =>
  stem(n * 7 + (toNorth ? 13 : 0)) + (rank(n) ? (toNorth ? '大街' : '大道') : toNorth ? '街' : '路')

/** A point of the block to the south-east of a crossing: from 0 to 1 across it and down. */
export function inBlock(column: number, row: number, across: number, down: number): Point {
  const crossing = (n: number, m: number) => {
    let x = n
    let y = m
    for (let better = 0; better < 2; better++) [x, y] = [bend(n, y), bend(m, x)]
    return { x, y }
  }
  const between = (a: Point, b: Point, share: number) => ({ x: a.x + (b.x - a.x) * share, y: a.y + (b.y - a.y) * share })
  return between(
    between(crossing(column, row), crossing(column + 1, row), across),
    between(crossing(column, row + 1), crossing(column + 1, row + 1), across),
    down,
  )
}

/** The nearest street and the number of the house there. */
function houseAt({ x, y }: Point) {
  const street = [-2, -1, 0, 1].flatMap(step => [
    { n: Math.floor(x) + step, toNorth: true, away: Math.abs(bend(Math.floor(x) + step, y) - x) },
    { n: Math.floor(y) + step, toNorth: false, away: Math.abs(bend(Math.floor(y) + step, x) - y) },
  ]).filter(({ n, toNorth }) => !toNorth || !isRiver(n)).reduce((nearest, other) => other.away < nearest.away ? other : nearest)
  return `${streetName(street.n, street.toNorth)}${Math.floor((street.toNorth ? y : x) % 8 * 40) + 1}号`
}

// ---------------------------------------------------------------- what stands there

const kinds = ['小区', '地铁站', '商场', '公园', '停车场', '中学', '家园', '酒店', '加油站', '医院', '创意园', '菜市场', '骑士驿站', '写字楼', '体育馆',
  '花园']

interface Spot extends Point {
  name: string
  /** The pictures have it from this zoom on. */
  zoom: number
}

export const spotsIn = (column: number, row: number): Spot[] => [0, 1, 2].map(n => ({
  ...inBlock(column, row, 0.2 + 0.3 * n, 0.25 + 0.5 * chance(row, column, n)),
  name: stem(column + row * 6 + n * 23) + kinds[Math.floor(chance(column, row, n) * kinds.length)]!,
  zoom: n !== 1 ? 17 : (column + row) % 2 ? 16 : column % 4 ? 15 : 14,
}))

export const isPark = (column: number, row: number) => spotsIn(column, row)[1]!.name.endsWith('公园')

export interface Address {
  place: Place
  /** Street and number */
  house: string
}

/** Undefined where the market isn't. */
export function addressAt(position: Position): Address | undefined {
  const place = placeAt(position.longitude, position.latitude)
  return place && { place, house: houseAt(pointAt(position)) }
}

export interface Found extends Position, Address {
  name: string
}

const found = (name: string, position: Position): Found[] => {
  const address = addressAt(position)
  return address ? [{ name, ...position, ...address }] : []
}

/** What stands around a position, the nearest first. */
export function near(position: Position, metres: number): Found[] {
  const here = pointAt(position)
  const away = (point: Point) => Math.hypot(point.x - here.x, point.y - here.y)
  const blocks = Math.min(metres / 4.0075e7 * world / Math.cos(position.latitude * Math.PI / 180), 10)
  const reach = Math.ceil(blocks) + 1
  const steps = Array.from({ length: 2 * reach + 1 }, (_, step) => step - reach)
  return steps.flatMap(right => steps.map(down => ({ x: Math.floor(here.x) + right, y: Math.floor(here.y) + down })))
    .filter(({ x, y }) => away({ x: x + 0.5, y: y + 0.5 }) < blocks + 1.3)
    .flatMap(({ x, y }) => spotsIn(x, y))
    .filter(spot => away(spot) <= blocks)
    .sort((a, b) => away(a) - away(b))
    .flatMap(spot => found(spot.name, positionOf(spot)))
}

let named: Found[] | undefined

/** What can be found by its name: the districts and what stands around their centres. */
export const known = () => named ??= places.flatMap(({ district, lng: longitude, lat: latitude }) =>
  [...found(district, { longitude, latitude }), ...near({ longitude, latitude }, 1500)])
