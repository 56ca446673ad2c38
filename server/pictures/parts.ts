/*
 * Draws the pieces of a motorcycle as strings of SVG shapes, using the helpers of pen.ts. Pieces
 * that vary from machine to machine are functions that take points on the drawing; the engine, the
 * radiator and the crankcase are finished strings with fixed coordinates, so a machine has to be
 * laid out round them or move them in a group. Later shapes cover earlier ones, so the order
 * inside a piece decides what is seen.
 */
import {
  area, around, bar, between, darker, dashes, disc, group, lighter, line, oval, path, repeat, ring, shadow, tube, type Point,
} from './pen.ts'

/** The parts that motorcycles are put together from. */

export const black = '#23262c'
/**
 * Colours that go through lighter or darker need all six hex digits, because mix reads two at
 * positions 1, 3 and 5: '#fff' would end in NaN.
 */
export const steel = '#a9b0ba'
export const chrome = '#d3d9e1'
export const gold = '#c79a3b'
export const leather = '#8a5230'

interface Wheel { r: number; rim?: string; spokes?: 'cast' | 'wire'; knobs?: boolean }

/**
 * All sizes are parts of r. The plain tyre is .27 r thick round .865 r, so it ends exactly at r.
 * With knobs it moves in to .82 r and a dashed ring behind it reaches 1.01 r; dash and gap take
 * .1995 r of a 5.97 r circumference, about 30 knobs.
 */
export function wheel(at: Point, { r, rim = '#454b54', spokes = 'cast', knobs = false }: Wheel) {
  // Wires leave the hub every 18 degrees and lean 26 degrees back or forward in turn, so
  // neighbours cross: wire 1 runs from 18 to 44 degrees.
  const wires = repeat(20, i => `M${path(around(at, r * .1, i * 18))}L${path(around(at, r * .7, i * 18 + (i % 2 ? 26 : -26)))}`)
  // Five pairs, 72 degrees apart from the top. Both arms of a pair share the hub end and part by
  // 12 degrees each way: arm 3 starts at -18 and ends at -6.
  const arms = repeat(10, i => {
    const angle = 72 * Math.floor(i / 2) - 90
    return `M${path(around(at, r * .13, angle))}L${path(around(at, r * .7, angle + (i % 2 ? 12 : -12)))}`
  })
  return [
    knobs ? ring('#17191d', r * .12, at, r * .95, `${r * .13} ${r * .0695}`) : '',
    ring('#1b1d21', r * .27, at, r * (knobs ? .82 : .865)), ring('#363a42', r * .025, at, r * .86),
    ring(darker(rim, .35), r * .1, at, r * .7), ring(lighter(rim, .3), r * .03, at, r * .725),
    spokes === 'wire'
      ? line('#9aa1ab', r * .016, wires)
      : line(darker(rim, .4), r * .09, arms) + line(rim, r * .05, arms),
    ring('#868d97', r * .1, at, r * .44), ring('#c9ced6', r * .075, at, r * .44, `${r * .07} ${r * .022}`),
    disc('#2a2d33', at, r * .17), disc(steel, at, r * .09), disc('#5a616b', at, r * .045),
  ].join('')
}

/** A band that follows the wheel from one angle to another. */
export function mudguard(colour: string, at: Point, r: number, from: number, to: number, thick = 16) {
  // SVG needs the large-arc flag beyond half a turn. The band runs clockwise along r and back
  // along r + thick, cut 3 degrees shorter at both ends, so from must be the smaller angle: -150
  // to -20 returns from -23 to -147.
  const far = to - from > 180 ? 1 : 0
  return area(colour,
    `M${path(around(at, r, from))}A${r} ${r} 0 ${far} 1 ${path(around(at, r, to))}L${path(around(at, r + thick, to - 3))}`
    + `A${r + thick} ${r + thick} 0 ${far} 0 ${path(around(at, r + thick, from + 3))}z`)
}

/** Modern forks are thick above, old ones thick below. */
export function fork(top: Point, axle: Point, colour: string, modern = true) {
  // The wide tube is painted last and reaches a little past the middle, to .54 or from .48, which
  // hides the end of the thin one.
  const middle = between(top, axle, .5)
  return modern
    ? tube(steel, 20, `M${path(middle)}L${path(axle)}`) + tube(colour, 34, `M${path(top)}L${path(between(top, axle, .54))}`)
    : tube(chrome, 20, `M${path(top)}L${path(middle)}`) + tube(colour, 32, `M${path(between(top, axle, .48))}L${path(axle)}`)
}

export function caliper(axle: Point, r: number, colour = '#c9352c') {
  // Just outside the .44 r of the brake disc in wheel, so pass the same r. With r 100 it sits 40
  // left of the axle and 21 above.
  const [x, y] = around(axle, r * .45, -152)
  return group(`translate(${x.toFixed(0)} ${y.toFixed(0)}) rotate(-62)`, bar(darker(colour, .3), -26, -15, 52, 28, 8),
    bar(colour, -26, -15, 52, 20, 8))
}

export function spring(colour: string, from: Point, to: Point) {
  // One path for all three strokes keeps the dashes of both coils in step; the rod shows through
  // the gaps.
  const d = `M${path(from)}L${path(to)}`
  return line(black, 16, d) + dashes(darker(colour, .35), 30, '8 5', d) + dashes(colour, 22, '8 5', d)
}

export function swingArm(axle: Point, pivot: Point, colour = steel) {
  const [x, y] = axle, [px, py] = pivot
  // The round end bulges to the left of the axle, so the pivot is expected on its right.
  return area(darker(colour, .4), `M${px} ${py - 24}L${x} ${y - 18}q-22 18 0 36L${px} ${py + 24}z`)
    + area(colour, `M${px} ${py - 20}L${x} ${y - 13}q-10 6-10 12L${px} ${py + 2}z`)
    + disc(black, axle, 16) + disc(chrome, axle, 8)
}

/** Grip with lever, and a mirror on its stalk. */
export function handlebar(clamp: Point, [x, y]: Point, mirror = true) {
  return tube('#4a4f58', 13, `M${path(clamp)}Q${x + 62} ${y - 14} ${x + 50} ${y - 4}`)
    + line('#5a616b', 5, `M${x + 56} ${y + 12}L${x + 6} ${y + 24}`) + line(black, 21, `M${x + 48} ${y - 3}L${x} ${y + 6}`)
    + line('#4a4f58', 4, `M${x + 42} ${y - 8}L${x + 2} ${y}`)
    + (mirror ? line(black, 6, `M${x + 52} ${y - 8}Q${x + 56} ${y - 40} ${x + 36} ${y - 62}`)
      + area(black, `M${x} ${y - 74}q24-16 50-8 8 6 2 20l-44 10q-14-4-8-22z`)
      + area('#4a4f58', `M${x + 4} ${y - 72}q22-12 44-6l-2 6q-22-4-42 6z`) : '')
}

/** Two or more cylinders side by side, leaning forward, above the crankcase. */
export const engine = [
  area('#15171b', 'M548 420 770 400 780 570 700 690 500 690 480 560z'),
  area('#3f454e', 'M606 524 628 396q2-8 10-8l78 14q10 2 9 12l-18 124z'),
  area('#59606b', 'M626 404q2-16 14-16l76 14q10 2 9 12l-3 18-98-18z'),
  line('#6d7480', 5, 'M624 442l92 15M621 460l92 15M618 478l92 15M615 496l92 15'),
  area('#666d78', 'M498 548q6-40 48-42l120 6q48 4 46 54l-8 70q-4 32-40 34l-104 2q-40 0-52-36z'),
  area('#868e99', 'M502 546q8-34 44-36l120 6q36 2 42 34-40-20-90-18-60 2-116 14z'),
  disc('#4c525c', [570, 605], 50), disc('#7d8590', [570, 600], 46), ring('#5a616b', 4, [570, 600], 31),
  disc('#4c525c', [661, 603], 36), disc('#8d95a0', [661, 599], 32), disc('#666d78', [661, 599], 14),
].join('')

export const radiator = area('#15171b', 'M750 426l36 8-10 134-36-8z') + dashes('#40464f', 24, '3 8', 'M768 440 757 556')

/** An upright air-cooled cylinder with fins. */
export function cylinder(at: Point, lean: number, colour = steel) {
  // The origin is the middle of the foot, so the cylinder leans about the point where it stands.
  // The fins are one stroke 92 wide, cut into pieces 7 high.
  return group(`translate(${at[0]} ${at[1]}) rotate(${lean})`,
    area(darker(colour, .62), 'M-34 0h68v-130h-68z'), dashes(colour, 92, '7 7', 'M0-6V-108'),
    area(darker(colour, .25), 'M-44-108h88l-8-34q-2-8-10-8h-52q-8 0-10 8z'),
    area(lighter(colour, .35), 'M-40-124l4-18q2-8 10-8h52q8 0 10 8l4 18z'),
    disc(darker(colour, .3), [0, -130], 8))
}

export const crankcase = [
  area('#5c636e', 'M470 590q0-30 34-30h190q36 0 36 36v34q0 50-50 50H520q-50 0-50-50z'),
  area('#9aa2ad', 'M474 586q4-22 30-22h190q28 0 33 24-60-12-120-12-70 0-133 10z'),
  disc('#454b54', [556, 625], 46), disc('#b9c0c9', [556, 621], 42), ring('#8b929d', 4, [556, 621], 28),
  area('#454b54', 'M620 592h70q26 0 26 26t-26 26h-70q-20 0-20-26t20-26z'),
  area('#b9c0c9', 'M622 590h66q24 0 24 24t-24 24h-66q-18 0-18-24t18-24z'),
].join('')

export function roundLamp([x, y]: Point, r: number, shell: string) {
  // The bowl reaches 1.5 r to the left of the glass, so the lamp shines to the right.
  return area(shell, `M${x + 6} ${y - r}q${-r * 1.5} 4 ${-r * 1.5} ${r}t${r * 1.5} ${r}z`)
    + shadow(.25, `M${x + 6} ${y + r}q${-r * 1.5} -4 ${-r * 1.5} ${-r}l10 4q10 ${r * .6} ${r * 1.5 - 10} ${r * .7}z`)
    + oval(chrome, [x + 6, y], r * .34, r * 1.04) + oval('#fff6d8', [x + 9, y], r * .26, r * .86)
}

/** Number plate and rear indicator on their arm under the tail. */
export const plate = ([x, y]: Point) => group(`translate(${x} ${y})`,
  area(black, 'M0 0 34 12-64 88-78 76z'), line(black, 6, 'M-40 50l-22-20'), area('#f4a11a', 'M-74 20l20 2-2 14-20-2z'),
  area('#2a62c9', 'M-84 74l14-8 14 46-14 6z'))
