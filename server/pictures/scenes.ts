import { beam, cafe, cityStreet, desert, groundShadow, mountainRoad, nightCamp, seaside, studio } from './backdrops.ts'
import { motorcycle, places, type Colour, type Type } from './motorcycles.ts'
import { area, disc, glow, group, line, shadow, type Point } from './pen.ts'
import { rider, type Clothes } from './people.ts'
import { gear } from './things.ts'

const clothes = {
  teal: { jacket: '#2f6f73', trousers: '#3d4a66', helmet: '#f9db00' },
  dark: { jacket: '#3a3e46', trousers: '#2f3a4f', helmet: '#ffffff' },
  rust: { jacket: '#b4483a', trousers: '#4a4f58', helmet: '#34383f' },
  sand: { jacket: '#d9a441', trousers: '#4b5a49', helmet: '#e0312b' },
} as const satisfies Record<string, Clothes>

interface Spot { x: number; ground: number; size: number }
const at = ({ x, ground, size }: Spot, ...parts: string[]) =>
  group(`translate(${x - 600 * size} ${ground - 780 * size}) scale(${size})`, ...parts)

const parked = (type: Type, colour: Colour, spot: Spot, packed = false) =>
  at(spot, groundShadow(100, 1110), motorcycle(type, colour, packed))
const riding = (type: Type, colour: Colour, who: Clothes, spot: Spot, packed = false) =>
  at(spot, line('#ffffff', 7, 'M-60 530H90M-20 610H70M10 450H130'), groundShadow(100, 1110), motorcycle(type, colour, packed),
    rider(places[type], who))

const dust = (...puffs: [x: number, y: number, r: number][]) => puffs.map(([x, y, r]) => glow('#f3dcb8', [x, y], r, .75)).join('')

const tent = ([x, y]: Point, size: number, colour: string) => group(`translate(${x} ${y}) scale(${size})`,
  area(colour, 'M-210 0-40-230 200 0z'), shadow(.25, 'M-40-230 200 0H60z'), area('#ffe3a3', 'M-130 0l86-176L30 0z'),
  shadow(.25, 'M-44-176 30 0H-20z'), line('#e8ebef', 6, 'M-40-230-260 10M-40-230 250 10'))

const fire = ([x, y]: Point) => glow('#ffb04a', [x, y - 50], 220, .14) + glow('#ffb04a', [x, y - 50], 120, .2)
  + group(`translate(${x} ${y})`, line('#5b3b28', 20, 'M-64 0 60-22M-60-22 64 0'),
  area('#f4661a', 'M-50-16q-20-60 22-104 4 26 20 34 4-50 30-80 4 50 34 84 16 40-8 66z'),
  area('#ffb52e', 'M-30-16q-8-38 18-62 8 16 16 18 6-20 14-30 22 40 14 74z'), area('#fff0b8', 'M-12-16q-4-26 12-40 16 18 14 40z'))

/** Sits on a log with a mug, looking to the left. */
const camper = group('translate(1200 0) scale(-1 1)',
  area('#6b4a33', 'M350 632h270q26 70 0 140H350q-26-70 0-140z'), area('#a87c57', 'M620 632q26 70 0 140-26-70 0-140z'),
  rider({ seat: [500, 640], grip: [706, 520], foot: [700, 780] }, { ...clothes.rust, hair: '#2b2523' }),
  area('#e8ebef', 'M700 470h40v46h-40z'))

/** Stands with a mug; a rider has only one leg, so the other is drawn here. */
const standing = [
  groundShadow(500, 700), line('#39453a', 62, 'M584 350 600 540 556 720'), area('#1d2026', 'M524 706h62l6 40 46 14q12 6 10 20H522z'),
  rider({ seat: [580, 378], grip: [768, 236], foot: [606, 780] }, { ...clothes.sand, hair: '#3a2a24' }),
  area('#e8ebef', 'M764 184h38v48h-38z'),
].join('')

export const scenes: (() => string)[] = [
  () => mountainRoad(1) + riding('touring', 'blue', clothes.dark, { x: 880, ground: 752, size: .5 })
    + riding('adventure', 'white', clothes.teal, { x: 430, ground: 842, size: .72 }, true),
  () => nightCamp + tent([940, 760], 1.25, '#e0803a') + parked('retro', 'red', { x: 330, ground: 800, size: .66 }, true)
    + fire([640, 850])
    + at({ x: 930, ground: 862, size: .62 }, camper),
  () => cafe + parked('sport', 'blue', { x: 960, ground: 742, size: .46 })
    + parked('scooter', 'green', { x: 720, ground: 778, size: .52 }) + parked('retro', 'red', { x: 350, ground: 850, size: .64 }),
  () => seaside(1) + riding('retro', 'green', clothes.sand, { x: 860, ground: 768, size: .52 })
    + riding('cruiser', 'red', clothes.dark, { x: 420, ground: 856, size: .7 }),
  () => cityStreet(0) + at({ x: 800, ground: 770, size: .5 }, beam(places.street.lamp))
    + riding('street', 'orange', clothes.dark, { x: 800, ground: 770, size: .5 })
    + at({ x: 380, ground: 850, size: .68 }, beam(places.scooter.lamp))
    + riding('scooter', 'white', clothes.rust, { x: 380, ground: 850, size: .68 }),
  () => desert + dust([120, 790, 46], [60, 760, 60], [190, 810, 34], [10, 800, 70], [240, 826, 22])
    + riding('adventure', 'orange', clothes.dark, { x: 600, ground: 830, size: .8 }, true),
  () => desert + area('#a8683a', 'M-20 900V790q200 0 380-130l70-20 30 260z')
    + dust([400, 640, 40], [350, 680, 54], [440, 610, 26], [300, 720, 40], [250, 760, 30])
    + group('translate(700 470) rotate(-17) scale(.6) translate(-600 -480)', motorcycle('dirt', 'yellow'),
      rider({ ...places.dirt, seat: [470, 236] }, clothes.rust)),
  () => mountainRoad(3) + parked('cruiser', 'black', { x: 430, ground: 830, size: .74 })
    + at({ x: 960, ground: 850, size: .72 }, standing),
]

/** Backdrops are 2000 wide: a banner shows a strip of them. */
const strip = (backdrop: string) => group('translate(250 -255) scale(.75)', backdrop)

export const banners: (() => string)[] = [
  () => area('#f9db00', 'M0 0h1400v420H0z') + disc('#ffef7a', [1010, 190], 170) + disc('#ffffff', [1010, 190], 110)
    + area('#e6c100', 'M0 330 190 120l120 120 150-190 250 240 130-110 190 150 160-180 210 190v90H0z')
    + area('#c9a600', 'M0 350l140-110 150 90 190-130 200 140 220-90 160 80 180-110 160 90v60H0z')
    + area('#2b2e34', 'M0 342h1400v78H0z') + area('#ffffff', 'M0 350h1400v4H0z')
    + line('#f9db00', 6, 'M40 408h90M240 408h90M440 408h90M640 408h90M840 408h90M1040 408h90M1240 408h90')
    + riding('cruiser', 'black', clothes.rust, { x: 330, ground: 388, size: .32 })
    + riding('adventure', 'white', clothes.teal, { x: 720, ground: 388, size: .34 }, true)
    + riding('sport', 'red', clothes.dark, { x: 1110, ground: 388, size: .34 }),
  () => strip(mountainRoad(0)) + riding('touring', 'yellow', clothes.dark, { x: 980, ground: 376, size: .36 })
    + riding('retro', 'yellow', clothes.rust, { x: 480, ground: 376, size: .35 }),
  () => strip(cityStreet(2)) + at({ x: 940, ground: 376, size: .4 }, beam(places.street.lamp))
    + riding('street', 'yellow', { ...clothes.dark, helmet: '#f9db00' }, { x: 940, ground: 380, size: .37 })
    + riding('scooter', 'white', clothes.teal, { x: 420, ground: 380, size: .35 }),
  () => strip(seaside(0)) + parked('scooter', 'white', { x: 190, ground: 376, size: .32 })
    + parked('retro', 'green', { x: 530, ground: 376, size: .32 })
    + parked('sport', 'yellow', { x: 870, ground: 376, size: .32 })
    + parked('adventure', 'orange', { x: 1210, ground: 376, size: .32 }),
]

export const posters: (() => string)[] = [
  () => area('#f9db00', 'M0 0h900v1200H0z') + area('#2b2e34', 'M0 900 900 560v150L0 1050z')
    + area('#ffffff', 'M0 1070 900 730v26L0 1096z') + disc('#ffef7a', [560, 380], 300)
    + group('translate(450 640) rotate(-20.7) scale(.76) translate(-600 -480)', motorcycle('sport', 'red'),
      rider(places.sport, clothes.dark)),
  () => group('translate(-160 0) scale(1.34)', mountainRoad(0))
    + riding('adventure', 'yellow', clothes.rust, { x: 450, ground: 1090, size: .74 }, true),
  () => group('translate(-350 0) scale(1.34)', studio(1)) + group('translate(60 60) scale(1.3)', gear.helmet ?? '')
    + groundShadow(70, 430, 1120) + group('translate(10 710) scale(.76)', gear.gloves ?? '') + groundShadow(500, 850, 1120)
    + group('translate(450 800) scale(.76)', gear.goggles ?? ''),
]
