import { desert, groundShadow, mountainRoad, seaside } from './backdrops.ts'
import { motorcycle, places, type Colour, type Type } from './motorcycles.ts'
import { group, line, repeat } from './pen.ts'
import { rider, type Clothes } from './people.ts'

/** Somebody rides past the landscape; `part` of the way is behind them, from 0 to 1. */
function ride(backdrop: string, type: Type, colour: Colour, who: Clothes, part: number) {
  const shake = Math.sin(part * 60) * 3
  const wind = repeat(4, i => {
    const x = 1200 - (part * 9000 + i * 430) % 1700
    return line('#ffffff', 6, `M${x.toFixed(0)} ${300 + i * 110}h${90 + i * 20}`)
  })
  return group(`translate(${(390 - 780 * part).toFixed(1)} 0)`, backdrop) + wind
    + group(`translate(156 ${(216 + shake).toFixed(1)}) scale(.74)`, groundShadow(100, 1110), motorcycle(type, colour, type === 'adventure'), rider(places[type], who))
}

/** The videos of the seed, `clip-1.webm` and so on: a hundred pictures of each, twenty a second. Their covers are drawn when asked for. */
export const clips: ((part: number) => string)[] = [
  part => ride(mountainRoad(0), 'street', 'black', { jacket: '#b4483a', trousers: '#4a4f58', helmet: '#f9db00' }, part),
  part => ride(seaside(1), 'scooter', 'white', { jacket: '#2f6f73', trousers: '#3d4a66', helmet: '#ffffff' }, part),
  part => ride(desert, 'adventure', 'orange', { jacket: '#3a3e46', trousers: '#2f3a4f', helmet: '#e0312b' }, part),
]
