/*
 * Draws people as SVG text in two ways. A rider is seen from the side and is posed by calculation:
 * given the seat, the grip and the foot, joint finds the shoulder, the elbow and the knee, and
 * limbs are drawn between them. An avatar is a front view with fixed outlines, where a row of a
 * table picks the hair, the colours and one extra such as glasses or a helmet. In both, the order
 * of the shapes decides what covers what.
 */
import { area, between, darker, disc, glow, group, lighter, line, path, shadow, shine, type Point } from './pen.ts'

/** Someone who has taken the helmet off shows hair instead. */
export interface Clothes { jacket: string; trousers: string; helmet?: string; hair?: string }

/** Where two limbs meet, from their ends and lengths: of the two places the one on the given side. */
function joint([x1, y1]: Point, [x2, y2]: Point, first: number, second: number, side: 1 | -1): Point {
  // Ends too far apart count as just within reach, so the limb is drawn almost straight instead of
  // failing. The two ends must differ, as the distance is a divisor below.
  const distance = Math.min(Math.hypot(x2 - x1, y2 - y1), first + second - .01)
  // Two circles cross at this distance along the line between their centres. Lengths 3 and 4 with
  // ends 5 apart give (9 - 16 + 25) / 10 = 1.8, and an offset of 2.4 from the line.
  const along = (first ** 2 - second ** 2 + distance ** 2) / (2 * distance)
  // The root of a negative number would be NaN; that happens when the ends are too close for such
  // unequal lengths, and the joint then stays on the line.
  const off = side * Math.sqrt(Math.max(first ** 2 - along ** 2, 0))
  const dx = (x2 - x1) / distance, dy = (y2 - y1) / distance
  // The offset is a quarter turn from the direction of the line. As y grows downwards, side 1 is
  // below a line that runs to the right, and -1 above it; for a line that runs down, -1 is to the
  // right.
  return [x1 + along * dx - off * dy, y1 + along * dy + off * dx]
}

/**
 * The lighter stroke is 14 narrower and moved right and up, which leaves a dark edge mostly below
 * and to the left. The width has to be more than 14.
 */
const limb = (colour: string, width: number, ...points: Point[]) => line(darker(colour, .25), width, `M${path(...points)}`)
  + group('translate(4 -5)', line(colour, width - 14, `M${path(...points)}`))

/** A helmet seen from its right side, round the given point. */
export function helmet([x, y]: Point, colour: string, turn = 0) {
  // Drawn round 0 0 and moved afterwards, so turn tilts it about its own middle, clockwise in
  // degrees.
  return group(`translate(${x.toFixed(1)} ${y.toFixed(1)}) rotate(${turn})`,
    area(colour, 'M-70 2q-4-74 66-76 62 2 72 62l4 44q2 26-22 28l-44 2-20 12h-30q-24-26-26-72z'),
    shadow(.22, 'M-70 2q6 34 40 44l96-4 6-4q0 22-22 22l-44 2-20 12h-30q-24-26-26-72z'),
    shine(.45, 'M-54-20q6-38 50-42 30 0 46 18-30-10-56-4-26 8-40 28z'),
    area('#1d2026', 'M66-22q8 26 6 44l-56 4q-24-2-26-24 2-22 26-24z'),
    area('#5f7f99', 'M60-14q6 16 5 30l-46 2q-16-2-18-18 2-12 16-14z'), shine(.5, 'M24-14l16 0-14 32-12-2z'),
    disc('#8b929d', [-8, 2], 7))
}

/**
 * Takes the same middle as helmet, so rider can swap the two without moving the head, but it does
 * not tilt.
 */
function bareHead([x, y]: Point, hair: string) {
  return group(`translate(${x.toFixed(1)} ${y.toFixed(1)})`,
    area('#f0c39c', 'M-44-10q0-50 50-50 46 0 46 48l12 22-12 6q0 40-34 42H-6q-38-4-38-68z'),
    area(hair, 'M-56 20q-14-90 60-92 52 0 54 44-40 4-52-8-2 26-16 36l-6 40q-30 10-40-20z'),
    disc('#e0ab82', [-8, 8], 11), disc('#2b2523', [34, -6], 5), line('#a24a3f', 5, 'M24 30q12 4 20-4'))
}

/** Someone in the saddle, or on a log by the fire: arms and legs reach the given places by themselves. */
export function rider({ seat, grip, foot }: { seat: Point; grip: Point; foot: Point },
  { jacket, trousers, helmet: shell = '#ffffff', hair }: Clothes) {
  // The hip is the middle of a thigh 84 wide, so 48 above the seat leaves its underside just clear
  // of the saddle.
  const hip: Point = [seat[0], seat[1] - 48], ankle: Point = [foot[0] - 6, foot[1] - 44]
  // The shoulder is placed first, as if an arm of 226 reached the grip. The real arm is 146 + 150
  // = 296 long, so at that distance the elbow hangs about 96 off the straight line, on the lower
  // side.
  const shoulder = joint(hip, grip, 222, 226, -1), elbow = joint(shoulder, grip, 146, 150, 1)
  // Side -1 on a leg that runs down puts the knee in front, towards the right.
  const knee = joint(hip, ankle, 206, 200, -1)
  // Zero is an upright back and positive leans to the right, in radians.
  const lean = Math.atan2(shoulder[0] - hip[0], hip[1] - shoulder[1])
  // Upright, the head is 20 in front of the shoulder and 92 above it. At 30 degrees of lean that
  // becomes 45 and 79, so the head moves forward and down with the back.
  const head: Point = [shoulder[0] + 20 + 50 * Math.sin(lean), shoulder[1] - 92 + 26 * Math.sin(lean)]
  // From back to front: neck, legs, boot, back, then the near arm and the glove that hides its
  // end. The helmet turns by lean * 20, less than the back does: .5 radian is 29 degrees for the
  // back and 10 for the head.
  return [
    limb(jacket, 60, shoulder, [shoulder[0] + 12, shoulder[1] - 34]),
    limb(trousers, 84, hip, knee), limb(trousers, 62, knee, ankle),
    area('#2a2d33', `M${path([ankle[0] - 32, ankle[1] - 26])}h62l6 40 46 14q12 6 10 20H${(ankle[0] - 34).toFixed(1)}z`),
    limb(jacket, 112, between(hip, shoulder, .16), between(hip, shoulder, .94)),
    line('#ffffff', 12, `M${path(between(hip, shoulder, .62))}l${-46 * Math.cos(lean)} ${-46 * Math.sin(lean)}`),
    limb(jacket, 62, shoulder, elbow), limb(jacket, 50, elbow, grip), disc('#1d2026', grip, 27),
    disc('#3a3e46', [grip[0] + 3, grip[1] - 4], 18),
    hair ? bareHead(head, hair) : helmet(head, shell, lean * 20),
  ].join('')
}

/** Behind and in front of the face. */
const hairCuts: Record<string, [behind: string, before: string]> = {
  short: ['', 'M118 188q-14-122 82-122t82 122l-10 4q-2-36-20-62-54 16-104 0-18 26-20 62z'],
  parted: ['', 'M118 190q-16-126 86-126 96 4 78 126l-10 2q0-36-20-58-62 2-92-34-8 46-32 90z'],
  quiff: ['', 'M118 186q-14-70 16-92 10-44 74-42 66-4 68 40 20 30 6 94l-10 4q0-40-18-66-52-12-96 0-24 24-30 66z'],
  long: ['M106 170q-4-112 94-112t94 112l10 146H96z', 'M120 200q-8-120 80-122 88 2 80 122-54-30-74-94-26 66-86 94z'],
  bob: ['M104 176q0-116 96-116t96 116l6 78q-102 40-204 0z', 'M120 196q-8-118 80-120 88 2 80 120l-10-48q-70 12-140 0z'],
  bun: ['M162 56a38 38 0 1 1 76 0 38 38 0 1 1-76 0z', 'M118 188q-10-116 82-118 92 2 82 118-12-60-82-72-70 12-82 72z'],
  tail: ['M262 90q70 10 62 90-4 60-34 90-6-60-40-110z', 'M118 188q-10-116 82-118 92 2 82 118-8-44-34-66-60 0-96 18-28 20-34 48z'],
  curls: ['M96 190a34 34 0 0 1 4-60 36 36 0 0 1 34-52 40 40 0 0 1 66-22 40 40 0 0 1 66 22 36 36 0 0 1 34 52 34 34 0 0 1 4 60 30 30 0 0 1-24 46H120a30 30 0 0 1-24-46z',
    'M118 180q-8-40 14-62 6-36 44-34 26-20 52 0 38-2 42 34 22 22 12 62-8-28-30-36-18 14-36 0-18 12-34 0-16 14-34 2-22 8-30 34z'],
  none: ['', ''],
}

/**
 * Outlines fit the avatar sheet, with the eyes at 168 196 and 232 196. The colour is chosen by
 * avatar; glasses and shades ignore it.
 */
const extras: Record<string, (colour: string) => string> = {
  // Brings its own mouth, since avatar leaves out the usual one under a beard.
  beard: colour => area(colour, 'M122 196q10 26 30 28 48-24 96 0 20-2 30-28 6 88-78 92-84-4-78-92z')
    + line('#ffffff', 9, 'M182 244q18 12 36 0'),
  moustache: colour => area(colour, 'M200 222q-24-8-40 14 22 8 40-2 18 10 40 2-16-22-40-14z'),
  glasses: () => line('#2b2e34', 6, 'M140 178h48v22q-4 18-24 18t-24-18zM212 178h48v22q-4 18-24 18t-24-18zM188 186q12-6 24 0'),
  shades: () => area('#23262c', 'M134 174h56l6 6h8l6-6h56q0 46-34 46-24 0-30-32h-4q-6 32-30 32-34 0-34-46z')
    + shine(.3, 'M146 180h18l-14 26q-6-8-4-26zM218 180h18l-14 26q-6-8-4-26z'),
  cap: colour => area(colour, 'M114 150q-4-94 86-94t86 94q-86-22-172 0z')
    + area(darker(colour, .25), 'M112 152q88-34 176 0 10 12 0 18-88-32-176 0-10-6 0-18z') + disc('#ffffff', [200, 104], 15),
  beanie: colour => area(colour, 'M116 146q-2-96 84-96t84 96z')
    + area(lighter(colour, .2), 'M110 126h180q8 0 8 10v22q0 8-8 8H110q-8 0-8-8v-22q0-10 8-10z')
    + disc(lighter(colour, .35), [200, 46], 20),
  // open helmets show the face
  jet: colour => area(colour,
    'M92 210Q82 50 200 48t108 162q0 46-22 62l-18-8q14-40 10-92-78-34-156 0-4 52 10 92l-18 8q-22-16-22-62z')
    + shine(.4, 'M118 120q20-52 82-54-44 14-58 60z')
    + area('#23262c', 'M112 126q88-40 176 0v32q-88-32-176 0z')
    + area('#f2a23a', 'M130 128q26-12 62-12v22q-36 0-62 10zM208 116q36 0 62 12v20q-26-10-62-10z')
    + shine(.5, 'M142 126l22-6-8 22-14 4z'),
  // The second outline is a hole, thanks to the even-odd rule, and shows the face painted before.
  // The dark rim repeats that outline, so change both together.
  full: colour => area(colour,
    'M90 190Q84 44 200 44t110 146q0 104-62 110h-96q-62-6-62-110zM126 164q-6 44 14 62 60 12 120 0 20-18 14-62-74-24-148 0z', true)
    + shine(.4, 'M112 128q20-62 84-66-46 16-60 62z') + shadow(.2, 'M92 210q14 56 70 60h76q56-4 70-60-4 86-60 90h-96q-56-4-60-90z')
    + area('#ffffff', 'M188 45q12-2 24 0v88h-24z')
    + line('#23262c', 9, 'M126 164q-6 44 14 62 60 12 120 0 20-18 14-62-74-24-148 0z') + line('#23262c', 8, 'M176 268h48'),
}

/** In the order of the seeded people, whom they suit. */
const faces = [
  'short #2b2523 #f3c9a5 #f9db00 #2f3a4f', 'quiff #1f1c1c #eab98f #b5dfc0 #8a5230 beard', 'none #2b2523 #f0c39c #8ecae6 #e0312b full',
  'long #3a2a24 #f7d3b5 #f6a6a0 #ffffff', 'none #9aa0a8 #eec19b #c9ced6 #2b8f56 moustache',
  'parted #4a4f58 #eec19b #ffd08a #3a3e46 glasses', 'none #1f1c1c #f3c9a5 #f58f7c #f9db00 jet', 'parted #3a2a24 #f3c9a5 #e8b7a0 #2f6f73',
  'short #1f1c1c #e5b084 #a9c5ee #23262c shades', 'long #1f1c1c #f3c9a5 #8ecae6 #f4761a beanie', 'bun #2b2523 #f8d8bd #cdb9ea #2f6f73',
  'quiff #6b3f25 #f3c9a5 #cdb9ea #23262c', 'short #2b2523 #eab98f #b8d98a #23262c cap', 'none #2b2523 #f8d8bd #ffe27a #1f6fdc full',
  'bob #2a2020 #f7d3b5 #9fd8cb #b4483a', 'curls #4a2f22 #f0c39c #f9db00 #1f6fdc', 'tail #5a3522 #f8d8bd #f7b5c4 #3d4a66',
  'none #1f1c1c #f7d3b5 #a9c5ee #ffffff jet', 'short #b9bec6 #eec19b #9fc4bd #8a5230 beard',
  'bob #6b3f25 #f8d8bd #f9db00 #e0312b glasses', 'curls #1f1c1c #d9a074 #f6a6a0 #2f3a4f shades',
  'bun #4a2f22 #f3c9a5 #b5dfc0 #f9db00 glasses', 'none #23262c #eab98f #ffd08a #3a3e46 full', 'tail #1f1c1c #f7d3b5 #c9ced6 #b4483a cap',
  // and of those whom the platform posts as
  'bun #2b2523 #f8d8bd #f9db00 #2b2e34', 'short #1f1c1c #eab98f #8ecae6 #f9db00 cap', 'parted #4a2f22 #f3c9a5 #b5dfc0 #3d4a66 glasses',
  'none #23262c #f3c9a5 #f9db00 #2b2e34 jet',
].map(face => face.split(' '))
/**
 * Numbers for avatar start at 1 and end here.
 */
export const avatarCount = faces.length

/** A friendly head on a 400 x 400 sheet. */
export function avatar(number: number) {
  // A row reads cut, hair, skin, wall, jacket and perhaps an extra; the first row has none, so
  // extra is empty. A number outside the table does not throw: it gets no hair, no extra and empty
  // colours.
  const [cut = 'none', hair = '', skin = '', wall = '', jacket = '', extra = ''] = faces[number - 1] ?? []
  const [behind, before] = hairCuts[cut] ?? ['', '']
  // Beard and moustache take the hair colour; caps and helmets match the jacket. A row without an
  // extra finds no function and adds nothing.
  const wears = extras[extra]?.(['beard', 'moustache'].includes(extra) ? hair : jacket) ?? ''
  // Hair that hangs behind goes before the jacket and the face. A beard goes right after the skin,
  // so eyes and hair stay on top of it, while other extras come last to cover the hair. One grey
  // hair colour gets fixed, darker brows.
  return [
    area(wall, 'M0 0h400v400H0z'), glow('#ffffff', [200, 210], 170, .25), behind && area(darker(hair, .2), behind),
    area(jacket, 'M44 400q4-96 96-108h120q92 12 96 108z'),
    shadow(.18, 'M44 400q4-96 96-108l20 108zM356 400q-4-96-96-108l-20 108z'), area('#f4f5f7', 'M158 290h84l-42 56z'),
    area(darker(skin, .14), 'M168 240h64v56q-32 40-64 0z'), disc(darker(skin, .08), [124, 196], 17),
    disc(darker(skin, .08), [276, 196], 17),
    area(skin, 'M122 160q4-80 78-80t78 80v36q-4 78-78 80-74-2-78-80z'), extra === 'beard' ? wears : '',
    disc('#2b2523', [168, 196], 8), disc('#2b2523', [232, 196], 8), disc('#ffffff', [171, 193], 2.5),
    disc('#ffffff', [235, 193], 2.5),
    line(hair === '#b9bec6' ? '#8b929d' : darker(hair, .1), 6, 'M154 174q14-8 28-2M246 174q-14-8-28-2'),
    line(darker(skin, .2), 5, 'M200 204q6 12-2 16'),
    extra === 'beard' ? '' : area('#ffffff', 'M174 234q26 10 52 0-4 24-26 24t-26-24z')
      + line('#a24a3f', 4, 'M174 234q26 10 52 0'),
    glow('#f0705c', [148, 222], 13, .28), glow('#f0705c', [252, 222], 13, .28),
    before && area(hair, before), extra === 'beard' ? '' : wears,
  ].join('')
}
