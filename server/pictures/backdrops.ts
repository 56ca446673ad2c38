/*
 * Paints the scenery behind a vehicle as strings of SVG markup. Small painters for skies,
 * mountains, trees or houses return markup, and each scene joins theirs from back to front, so the
 * order in its list decides what hides what. Where things look random, `chance` draws from a seed,
 * so the same arguments give the same picture. Gradients are referred to by fixed ids such as
 * `sky` and `wall`, so two scenes within one document would clash. Scenes with a variant are
 * functions; the others are constants, built once on loading.
 */
import {
  area, around, bar, darker, dashes, disc, glow, gradient, group, lighter, line, oval, path, repeat, ring, shadow, shine,
  type Point,
} from './pen.ts'

/** Settings on a 1200 x 900 sheet; wheels stand at 780. They run on to both sides, so that wide pictures can use them. */

const left = -400, right = 1600
/**
 * A strip over the full 2000 units of width. It serves for walls, rails and kerbs as well as for
 * ground; without `bottom` it runs to the sheet's lower edge.
 */
const floor = (colour: string, top: number, bottom = 900) => area(colour, `M${left} ${top}H${right}V${bottom}H${left}z`)

/** Numbers from 0 to 1 that look random and are always the same. */
const chance = (seed: number) => Math.abs(Math.sin(seed * 127.1 + 11.7) * 43758.5453) % 1

/**
 * Starts 300 above the sheet for tall pictures and ends at 720, so a scene has to cover everything
 * below that with its own ground.
 */
const sky = (id: string, ...colours: string[]) => gradient(id, ...colours) + floor(`url(#${id})`, -300, 720)

/**
 * The shape is drawn around 0 0, scaled there and then moved, so `x` and `y` are sheet units
 * whatever the size.
 */
const cloud = (x: number, y: number, size: number) => group(`translate(${x} ${y}) scale(${size})`,
  shine(.8, 'M-90 20q-24 0-24-20t26-20q4-32 38-32 22 0 32 18 14-10 30-4 18 6 18 24 30-4 34 16 0 18-24 18z'))

/** Peaks along a base line, with a light and a dark side. */
function mountains(colour: string, base: number, height: number, width: number, seed: number, snow = false) {
  let all = ''
  // Peaks stand .6 to 1 `width` apart and each reaches at least .7 `width` to both sides, so
  // neighbours overlap and no sky shows between their feet.
  for (let x = left, i = seed; x < right; x += width * (.6 + .4 * chance(i)), i++) {
    // With a `height` of 430 on a base of 620, a peak is about 237 to 430 high and its top lies
    // between 190 and 383. The offsets 50 and 90 give one peak different draws for height and
    // width.
    const h = height * (.55 + .45 * chance(i + 50)), half = width * (.7 + .3 * chance(i + 90)), top = base - h
    // The whole triangle first, then the dark side over its right part. The edge between them
    // zigzags a little to the left of the peak, as a ridge lit from the left.
    all += area(colour, `M${x - half} ${base}L${x} ${top}l${half} ${h}z`)
      + area(darker(colour, .14), `M${x} ${top}l${half} ${h}h${-half * 1.25}l${half * .2} ${-h * .35} ${-half * .12} ${-h * .2}z`)
    // The cap's two lower corners lie on the slopes at 26% of the way down; the points between
    // them make its ragged edge.
    if (snow) all += area('#ffffff', `M${x} ${top}l${half * .26} ${h * .26} ${-half * .14} ${-h * .05} ${-half * .1} ${h * .09}`
      + `l${-half * .12} ${-h * .1} ${-half * .16} ${h * .06}z`)
  }
  return all
}

/** Round hills. */
function hills(colour: string, base: number, height: number, width: number, seed: number) {
  let d = `M${left} 900V${base}`
  // A quadratic curve rises half as high as its control point, so a hill gets a quarter to three
  // quarters of `height`: 12.5 to 37.5 for a height of 50. Each ends on the base line, where the
  // next begins.
  for (let x = left, i = seed; x < right; x += width, i++) d += `q${width / 2} ${-height * (.5 + chance(i))} ${width} 0`
  // Closed along the sheet's lower edge, so hills also cover whatever was painted below them.
  return area(colour, `${d}V900z`)
}

/**
 * The trunk's foot is at 0 0, so `y` is the ground that the tree stands on. The darker half goes
 * on last.
 */
const pine = (x: number, y: number, size: number, colour: string) => group(`translate(${x} ${y}) scale(${size})`,
  area('#5b4636', 'M-5 0h10v-24h-10z'), area(colour, 'M-38-18h76L14-62h14L8-98h10L0-136l-18 38h10l-20 36h14z'),
  area(darker(colour, .2), 'M0-136l18 38H8l20 36H14l24 44H4z'))

function pines(colour: string, y: number, gap: number, size: number, seed: number) {
  // About 72 of 100 places get a tree, moved by up to .7 of the gap and .7 to 1.2 times `size`, so
  // the row shows neither a grid nor equal trees.
  return repeat((right - left) / gap, i => chance(seed + i) < .72
    ? pine(left + gap * (i + .7 * chance(seed + i + 7)), y, size * (.7 + .5 * chance(seed + i + 3)), colour)
    : '')
}

/**
 * The wheels' line at 780 lies between the edge line at 712 and the dashes at 868.
 */
function road(colour: string, edge: string) {
  return floor(colour, 690) + floor(lighter(colour, .12), 690, 698) + floor(edge, 712, 720)
    + dashes(edge, 14, '150 110', `M${left} 868H${right}`)
}

/**
 * The posts come first so that the rail covers their tops. They reach down to 702, and the road,
 * painted later from 690, hides their feet.
 */
const guardRail = repeat(14, i => area('#7d8590', `M${left + i * 150} 640h14v62h-14z`))
  + floor('#c3c9d1', 636, 664) + floor('#eef1f4', 636, 642) + floor('#98a0aa', 650, 654)

/** Light of the day for the mountain road: sky, far and near mountains, meadow, trees. */
const days = [
  { sky: ['#58a9e8', '#a9d8f5', '#eaf6fb'], far: '#9db9d6', near: '#6f93b5', meadow: '#86b565', trees: '#3f7d55', sun: '#fff6cf' },
  { sky: ['#f6a56b', '#fbcf9b', '#fdeed2'], far: '#d9a79c', near: '#a9788a', meadow: '#c6a65a', trees: '#8d6b3c', sun: '#fffbe6' },
  { sky: ['#7cc3d8', '#bfe6e3', '#f4f8e4'], far: '#9fc4bd', near: '#6ba298', meadow: '#a3c15c', trees: '#4d8a4a', sun: '#fffdf0' },
  { sky: ['#6f8fd0', '#c3b7e0', '#fbdfd8'], far: '#a9a6cf', near: '#7c7fb4', meadow: '#7fa77c', trees: '#3d6b62', sun: '#fff1e0' },
] as const

export function mountainRoad(day = 0) {
  // Only the colours wrap around: day 4 has those of day 0, but its own mountains and a sun
  // further left. The fallback serves a negative day, whose remainder is no index.
  const { sky: colours, far, near, meadow, trees, sun } = days[day % days.length] ?? days[0]
  return [
    sky('sky', ...colours), disc(sun, [880 - 130 * day, 170], 62), cloud(250 + day * 60, 150, 1.1), cloud(1020, 250, .8),
    cloud(620, 90, .6),
    mountains(far, 620, 430, 360, 3 + day * 7, true), mountains(near, 640, 270, 300, 21 + day * 5),
    hills(lighter(meadow, .15), 610, 90, 420, 4 + day), hills(meadow, 650, 50, 330, 9 + day),
    pines(trees, 662, 74, .95, 31 + day * 11),
    guardRail, road('#5d636d', '#f3f4f6'),
  ].join('')
}

function houses(colour: string, light: string, base: number, height: number, width: number, seed: number) {
  let all = ''
  // The loop has no step of its own, since how far to go is known once a house has its width.
  for (let x = left, i = seed; x < right; i++) {
    const w = Math.round(width * (.7 + .7 * chance(i))), h = Math.round(height * (.4 + .6 * chance(i + 40)))
    all += area(colour, `M${x} ${base}v${-h}h${w}v${h}z`)
      + (chance(i + 9) < .4 ? area(colour, `M${x + w * .3} ${base - h}v-26h${w * .4}v26z`) : '')
    // Whole windows only, with a margin: a house 120 wide and 300 high gets 4 columns and 7 rows.
    const rows = Math.floor((h - 30) / 34), columns = Math.floor((w - 16) / 26)
    // The lit windows of a house, about 42 of 100, share one path. The leading `M0 0` keeps that
    // path valid where none is lit.
    all += area(light, 'M0 0' + repeat(rows * columns, n => chance(i * 31 + n) < .42
      ? `M${x + 14 + (n % columns) * 26} ${base - h + 18 + Math.floor(n / columns) * 34}h12v16h-12z`
      : ''))
    // Three houses in ten are followed by a gap; the others stand wall to wall.
    x += w + (chance(i + 5) < .3 ? 16 : 0)
  }
  return all
}

/**
 * `x` is the pole. The arm carries the lamp 74 to the right, where both glows are centred; they
 * are painted first and so lie behind it.
 */
const streetLamp = (x: number) => glow('#ffd98a', [x + 74, 272], 92, .16) + glow('#ffe3a3', [x + 74, 272], 44, .3)
  + line('#1f2138', 10, `M${x} 690V290q0-40 40-40h34`) + area('#fff0c4', `M${x + 48} 252h52l-8 14h-36z`)

const dusks = [
  ['#2c2b60', '#8a4f8f', '#f08a6c', '#ffd08a'],
  ['#16284f', '#2f6a8f', '#8fb9b0', '#f6d9a0'],
  ['#3a2458', '#b2486f', '#f47b56', '#ffc46b'],
] as const

export function cityStreet(evening = 0) {
  // Sixteen lights, 125 apart, span the full width, each moved by up to 60 so that they don't look
  // evenly spaced.
  const lights = repeat(16, i =>
    glow(['#ffcf6b', '#ff7b6b', '#7fd0ff'][i % 3] ?? '', [left + 125 * i + 60 * chance(i), 560 + 90 * chance(i + 20)],
      10 + 16 * chance(i + 60), .5))
  // Houses end at 700 and lamp poles at 690; the pavement is painted after them from 676 and hides
  // where they end. Two of the lamps stand outside the sheet and are seen in wide pictures only.
  return [
    sky('sky', ...(dusks[evening % dusks.length] ?? dusks[0])), disc('#fff3cf', [930 - 260 * evening, 190], 40),
    houses('#6b4a80', '#f7b27a', 700, 420, 120, 5 + evening * 9), houses('#3a2f5c', '#ffd27a', 700, 300, 150, 60 + evening * 13),
    lights,
    streetLamp(120), streetLamp(960), streetLamp(-300), streetLamp(1400),
    floor('#4a4668', 676, 700), floor('#2f2d47', 696), floor('#6a6488', 696, 701),
    // the wet road mirrors the lights
    repeat(12, i => bar(i % 2 ? '#6a5059' : '#594a6f', left + 170 * i, 730 + 30 * (i % 4), 90 + 60 * (i % 3), 6)),
    dashes('#e9dcc0', 12, '150 110', `M${left} 868H${right}`),
  ].join('')
}

function palm(x: number, y: number, size: number) {
  // One leaf that starts at 0 0, so each copy can be turned around the point where it grows. That
  // point, 26 -300, is also where the curve of the trunk ends and has to move with it.
  const leaf = 'M0 0q40-50 110-20 20 10 26 34-30-22-66-18-40 2-70 4z'
  return group(`translate(${x} ${y}) scale(${size})`, line('#7a5a3f', 18, 'M0 0q-14-150 26-300'),
    line('#96714f', 7, 'M-2 0q-14-150 26-300'),
    ...[-150, -110, -60, -20, 15, 160].map((turn, i) =>
      group(`translate(26 -300) rotate(${turn})`, area(i % 2 ? '#3c9166' : '#2c7a58', leaf))))
}

const shores = [
  { sky: ['#3fa6e6', '#9fdcf4', '#f0fbfd'], sea: '#1f86c0', sun: '#fffbe0' },
  { sky: ['#ff9e6d', '#ffc996', '#ffeccb'], sea: '#4d8fae', sun: '#fff7df' },
  { sky: ['#5fbfc9', '#b8ebe3', '#fbfbe9'], sea: '#23998f', sun: '#ffffff' },
] as const

export function seaside(hour = 0) {
  const { sky: colours, sea, sun } = shores[hour % shores.length] ?? shores[0]
  // The hull reaches 12 below the boat's origin, so `y` is roughly the water line.
  const boat = (x: number, y: number, size: number) => group(`translate(${x} ${y}) scale(${size})`,
    area('#ffffff', 'M0-14V-110L58-14z'), area('#f3d9c4', 'M-8-14V-92L-44-14z'), area('#b4483a', 'M-52-8H64L48 12h-84z'))
  // The sea starts at 438 and covers the flat undersides of the islands at 440. The sand goes down
  // to about 706, below the promenade's edge at 692, so no water shows between them. The surf
  // follows the sand's curve, 2 higher.
  return [
    sky('sky', ...colours), disc(sun, [330 + hour * 210, 230], 70), cloud(860, 140, 1.2), cloud(130, 240, .8),
    cloud(1100, 280, .6),
    area(lighter(sea, .45), `M${left} 440q180-90 330-40 90-50 190 40z`),
    area(lighter(sea, .35), 'M1000 440q150-110 300-50 160-20 300 50z'),
    floor(sea, 438), floor(lighter(sea, .18), 438, 470), floor(lighter(sea, .5), 438, 441),
    repeat(22, i =>
      bar(lighter(sea, .45), left + 95 * i + 50 * chance(i), 458 + 100 * chance(i + 30), 40 + 60 * chance(i + 70), 5)),
    boat(780, 456, .7), boat(540, 448, .4),
    area('#f4dfae', `M${left} 590q300-30 700-14t700-10 600 10v130H${left}z`),
    line('#ffffff', 8, `M${left} 588q300-30 700-14t700-10 600 10`),
    palm(90, 690, 1.25), palm(1130, 690, 1.1),
    repeat(20, i => area('#ffffff', `M${left + i * 104} 620h10v80h-10z`)), floor('#ffffff', 614, 626), floor('#ffffff', 652, 659),
    floor('#d9cbb2', 692), floor('#efe5d2', 692, 702), floor('#8d8f98', 728), floor('#a7a9b2', 728, 734),
    dashes('#ffffff', 12, '150 110', `M${left} 868H${right}`),
  ].join('')
}

const walls = ['#f3d24a', '#7fb4e0', '#e58f78', '#8fc7a8', '#b9a6d8', '#c9ced6'] as const

export function studio(wall = 0) {
  const colour = walls[wall % walls.length] ?? walls[0]
  // The disc would reach down to 780, but the floor cuts it off at 690. Wall and floor overlap by
  // 10, and the white line lies over their seam.
  return [
    gradient('wall', lighter(colour, .82), lighter(colour, .66)), gradient('floor', lighter(colour, .4), lighter(colour, .72)),
    floor('url(#wall)', -300, 700), disc(colour, [600, 430], 350),
    shine(.2, 'M600 80a350 350 0 0 0-248 598l496-496a350 350 0 0 0-248-102z'), floor('url(#floor)', 690),
    floor('#ffffff', 688, 692),
  ].join('')
}

/** Stars and a moon over dark hills. */
export const nightCamp = [
  sky('sky', '#10183a', '#27356b', '#4f5a94'),
  repeat(60, i => disc('#ffffff', [left + 2000 * chance(i), -60 + 440 * chance(i + 100)], 1.5 + 2 * chance(i + 200))),
  disc('#fff3c9', [930, 160], 58), disc('#f0dfa6', [914, 146], 10), disc('#f0dfa6', [948, 178], 14),
  mountains('#39457c', 640, 330, 340, 8, true), mountains('#2a3566', 660, 220, 280, 33), pines('#1d2b4f', 690, 80, 1.2, 12),
  floor('#2b3a44', 680), hills('#34474c', 700, 18, 500, 3),
].join('')

/**
 * The sky ends at 720 and the flat ground starts at 740; the hills between them are filled to the
 * bottom and close that gap.
 */
export const desert = [
  sky('sky', '#4c9bd6', '#a9d6ea', '#fdeccb'), disc('#fffbe4', [240, 170], 60), cloud(820, 130, .9),
  mountains('#d98d62', 620, 250, 420, 14), hills('#eab676', 640, 80, 600, 6), hills('#dfa05e', 690, 60, 480, 11),
  floor('#d1914f', 740), hills('#c98444', 770, 22, 420, 5),
].join('')

/**
 * The awning's eight stripes of 42.5 make 340, so it stands out by 20 on both sides of the 300
 * wide frame and hides its upper edge.
 */
const cafeWindow = (x: number) => area('#5a4234', `M${x} 250h300v330h-300z`) + area('#9fd0e0', `M${x + 14} 264h272v302h-272z`)
  + shine(.35, `M${x + 30} 264h90L${x + 30} 480zM${x + 160} 264h50L${x + 60} 566H${x + 14}z`)
  + area('#5a4234', `M${x + 144} 264h12v302h-12z`)
  + repeat(8, i => area(i % 2 ? '#ffffff' : '#c9452f', `M${x - 20 + i * 42.5} 190h42.5v84q-21 26-42.5 0z`))
  + shadow(.12, `M${x - 20} 252h340v22H${x - 20}z`)

/**
 * The brick rows alternate between two dash lengths so that their joints don't line up. The door
 * reaches 700, and the floor, painted later from 690, covers its lower edge.
 */
export const cafe = [
  floor('#e9d3b4', -300, 700),
  repeat(18, row => dashes('#dcc29d', 3, row % 2 ? '70 14' : '54 14', `M${left} ${20 + row * 34}H${right}`)),
  ...[-340, 60, 860, 1260].map(cafeWindow),
  area('#3f6b5c', 'M500 220h230v480H500z'), area('#5b8f7c', 'M520 240h190v200H520zM520 460h190v220H520z'),
  area('#ffe3a3', 'M536 256h158v168H536z'), disc('#f9db00', [690, 470], 9),
  ...[450, 780].map(x => line('#3a3e46', 6, `M${x} 200v30`) + disc('#fff0b8', [x, 246], 20) + glow('#fff0b8', [x, 246], 60, .3)),
  area('#2b2e34', 'M440 40h350q16 0 16 16v88q0 16-16 16H440q-16 0-16-16V56q0-16 16-16z'),
  area('#f9db00', 'M444 52h342q8 0 8 8v80q0 8-8 8H444q-8 0-8-8V60q0-8 8-8z'),
  ...[510, 720].map(x => ring('#2b2e34', 11, [x, 104], 28) + disc('#2b2e34', [x, 104], 7)),
  line('#2b2e34', 13, 'M510 104l50-34h90l70 34M650 70l-14-6'),
  floor('#b9b2aa', 690), floor('#d6cfc5', 690, 704), repeat(14, i => line('#a69f96', 4, `M${left + i * 170} 704l-70 196`)),
  line('#a69f96', 4, `M${left} 780H${right}`),
].join('')

/** A soft dark patch on the ground. */
export const groundShadow = (from: number, to: number, y = 780) =>
  oval('#0c0f18', [(from + to) / 2, y], (to - from) / 2, 17, .2)
  + oval('#0c0f18', [(from + to) / 2, y], (to - from) / 2.3, 10, .32)

/** The beam of a head lamp. */
export const beam = (lamp: Point) => '<linearGradient id="beam"><stop stop-color="#fff0b8" stop-opacity=".5"/>'
  + '<stop offset="1" stop-color="#fff0b8" stop-opacity="0"/></linearGradient>'
  + area('url(#beam)', `M${path(lamp, around(lamp, 700, -4), around(lamp, 760, 22))}z`) + glow('#fff0b8', lamp, 54, .3)
  + glow('#fffbe8', lamp, 26, .7)
