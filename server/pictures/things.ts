import {
  area, bar, darker, dashes, disc, glow, gradient, group, lighter, line, oval, repeat, ring, shadow, shine,
} from './pen.ts'
import { avatar, helmet } from './people.ts'

const dark = '#2b2e34'
const yellow = '#f9db00'

// ---- riding gear, on a 600 x 600 sheet ----

const fingers = 'M-78-20V-150M-28-30V-186M24-30V-180M74-16V-140'
const glove = [
  line(darker(dark, .4), 52, fingers), line(dark, 44, fingers),
  line('#4a4f58', 8, 'M-88-40V-146M-38-40V-182M14-40V-176M64-30V-136'),
  line(darker(dark, .4), 54, 'M74 70 134-14'), line(dark, 46, 'M74 70 134-14'),
  area(dark, 'M-102-30q0-20 20-20H78q22 0 22 24l-14 130H-84z'), area('#3d424b', 'M-82-24H80l-8 40q-74 26-148 0z'),
  ...[-70, -24, 22, 66].map(x =>
    area(yellow, `M${x - 17}-30q17-14 34 0l-4 34h-26z`) + shine(.4, `M${x - 13}-28q13-10 26 0l-1 8h-24z`)),
  area(darker(dark, .3), 'M-88 100H88l14 96q-104 28-204 0z'), area('#4a4f58', 'M-92 124H92l4 30q-96 20-192 0z'),
  area(yellow, 'M-30 130h70v22q-36 6-70 3z'),
].join('')

const jacket = [
  area('#23262c',
    'M190 170q-70 20-86 90L64 470q-4 20 14 24l44 8q16 2 20-14l50-170zM410 170q70 20 86 90l40 210q4 20-14 24l-44 8q-16 2-20-14l-50-170z'),
  area('#3a3e46', 'M190 170q-70 20-86 90L82 380l60 16 50-78zM410 170q70 20 86 90l22 120-60 16-50-78z'),
  area(yellow, 'M90 336l66 18-8 28-64-18zM510 336l-66 18 8 28 64-18z'),
  area('#e8ebef', 'M84 372l62 18-3 10-61-17zM516 372l-62 18 3 10 61-17z'),
  area('#2f3238', 'M188 172q50-32 112-32t112 32l12 340q-124 26-248 0z'),
  area(yellow, 'M188 172q50-32 112-32t112 32l6 100q-118 36-236 0z'), shine(.3, 'M200 180q44-24 88-28l-4 120q-50-2-90-12z'),
  shadow(.16, 'M300 140q62 0 112 32l12 340q-60 14-124 14z'), area('#e8ebef', 'M181 300q118 30 238 0l1 14q-120 30-240 0z'),
  line('#8b929d', 7, 'M300 176V522'), dashes('#d3d9e1', 12, '3 5', 'M300 200V518'), area('#c9352c', 'M295 330h10v34h-10z'),
  area('#23262c', 'M236 150q4-36 20-40h88q16 4 20 40-30 26-64 34-34-8-64-34z'),
  area('#50565f', 'M252 146q4-20 12-22h72q8 2 12 22-22 16-48 22-26-6-48-22z'),
  line('#50565f', 7, 'M206 430l56-20M394 430l-56-20'), area('#23262c', 'M176 490q124 26 248 0v26q-124 26-248 0z'),
].join('')

const boot = (colour: string) => [
  area('#15171b', 'M-96 196H196q18 0 18 18v18q0 8-8 8H120l-12-10H-20l-8 10h-60q-12 0-12-12z'),
  area(colour, 'M-92-210q50-14 112 0l8 190q30 44 108 62 70 16 72 90v66H-96q-20-120-4-208z'),
  shadow(.22, 'M-98 100q120 60 300 34 6 12 6 32v32H-96q-4-50-2-98z'),
  shine(.14, 'M-78-196q20-6 44-6l-4 330q-30-4-50-14-8-150 10-310z'),
  area(lighter(colour, .2), 'M-100-214q60-18 126 0l2 34q-66-16-128 0z'),
  area(lighter(colour, .14), 'M104 62q90 10 98 84-50 14-92 6-10-50-6-90z'),
  ...[-130, -50, 30].map((y, i) =>
    area('#8b929d', `M-60 ${y}l${96 + i * 20} 8v26l${-96 - i * 20}-8z`) + area(yellow, `M-10 ${y - 2}l44 4v34l-44-4z`)),
].join('')

const backpack = [
  line('#23262c', 40, 'M200 210q-80 60-60 230M400 210q80 60 60 230'), line('#23262c', 20, 'M262 130q0-50 38-50t38 50'),
  area('#3a3e46', 'M180 220q0-110 120-110t120 110l16 250q2 50-50 50H214q-52 0-50-50z'),
  shine(.14, 'M196 220q4-92 96-94-60 20-66 100l-10 270q-34-4-34-30z'),
  shadow(.2, 'M300 110q120 0 120 110l16 250q2 50-50 50h-60q40-200-26-410z'),
  line(yellow, 8, 'M206 250q0-100 94-104 94 4 94 104'),
  area('#2b2e34', 'M206 320h188q14 0 16 16l8 130q0 26-26 26H208q-26 0-26-26l8-130q2-16 16-16z'),
  area('#4a4f58', 'M206 320h188q14 0 16 16l1 14H189l1-14q2-16 16-16z'),
  area(yellow, 'M186 400h228l1 22H185z'), area('#e8ebef', 'M185 426h230l1 8H184z'), line('#8b929d', 7, 'M300 340v30'),
  area('#23262c', 'M250 208h100q8 0 8 8v44q0 8-8 8H250q-8 0-8-8v-44q0-8 8-8z'), area(yellow, 'M262 234h76v10h-76z'),
].join('')

const goggles = [
  gradient('lens', '#ff8a3d', '#f2557a', '#6b4bd0'),
  area('#23262c', 'M40 250q60-40 130-30v130q-70 20-130-20zM560 250q-60-40-130-30v130q70 20 130-20z'),
  area(yellow, 'M42 274q60-30 120-24v20q-60-6-120 24zM558 274q-60-30-120-24v20q60-6 120 24z'),
  area('#15171b', 'M120 230q10-46 60-54 120-20 240 0 50 8 60 54l6 90q-4 74-70 84-50 6-76-40-40-40-80 0-26 46-76 40-66-10-70-84z'),
  area('#3d424b', 'M134 236q8-40 50-46 116-18 232 0 42 6 50 46l4 84q-4 60-58 68-38 4-58-32-54-58-108 0-20 36-58 32-54-8-58-68z'),
  area('url(#lens)',
    'M156 242q6-26 36-32 108-16 216 0 30 6 36 32l4 74q-4 42-42 48-24 2-42-26-64-66-128 0-18 28-42 26-38-6-42-48z'),
  shine(.45, 'M176 240q10-14 30-16l60-6-70 116q-20-10-22-30zM300 216h34l-66 92-16 6z'),
].join('')

export const gear: Record<string, string> = {
  helmet: group('translate(300 310) scale(2.7)', helmet([0, 0], yellow)),
  gloves: group('translate(206 330) rotate(-12) scale(-1.06 1.06)', glove)
    + group('translate(408 338) rotate(10) scale(1.06)', glove),
  jacket,
  boots: group('translate(330 268) scale(.94)', boot('#3a3e46')) + group('translate(230 306) scale(1.02)', boot('#2f3238')),
  backpack,
  goggles,
}
export const gearNames = Object.keys(gear)
const gearWalls = ['#8ecae6', '#f7c59f', '#b5dfc0', '#cdb9ea', '#ffe27a', '#9fd8cb']

export function gearPicture(name: string) {
  const wall = gearWalls[gearNames.indexOf(name)] ?? yellow
  return area(lighter(wall, .72), 'M0 0h600v600H0z') + disc(lighter(wall, .2), [300, 300], 244)
    + shine(.18, 'M300 56a244 244 0 0 0-173 417l346-346a244 244 0 0 0-173-71z')
    + oval('#0c0f18', [300, 540], 190, 16, .16) + (gear[name] ?? '')
}

// ---- papers, on an 800 x 600 sheet; what is written there are only grey bars ----

const bars = (colour: string, height: number, ...rows: [x: number, y: number, width: number][]) =>
  rows.map(([x, y, width]) => bar(colour, x, y, width, height)).join('')
const seal = (x: number, y: number, r: number) => group(`translate(${x} ${y}) scale(${r / 60})`,
  ring('#e0695d', 7, [0, 0], 60), ring('#e0695d', 3, [0, 0], 45, '9 6'),
  area('#e0695d', 'M0-26 6-8H26L10 4l6 18L0 11l-16 11 6-18-16-12h20z'))
const portrait = (x: number, y: number, width: number, height: number, who: number) =>
  `<svg x="${x}" y="${y}" width="${width}" height="${height}" viewBox="40 10 320 ${320 * height / width}">${avatar(who)}</svg>`
const card = (colour: string, x: number, y: number, width: number, height: number) =>
  bar('#a5825f', x + 6, y + 14, width, height, 22) + bar(colour, x, y, width, height, 22)
const waves = (colour: string) => repeat(9, i => line(colour, 3, `M-310 ${-150 + i * 38}q80-40 155 0t155 0 155 0 155 0`))

const papers: Record<string, string> = {
  licence: group('translate(400 300) rotate(-3)', card('#e4f1ec', -320, -205, 640, 410), waves('#d3e8e0'),
    bars('#3f7d6b', 24, [-130, -172, 260]),
    bars('#8fa8a0', 14, [-284, -112, 60], [-284, -68, 60], [-284, -24, 60], [-284, 20, 60]),
    bars('#4a5a55', 16, [-204, -113, 200], [-204, -69, 120], [-204, -25, 290], [-204, 19, 230]),
    portrait(130, -116, 154, 196, 1), seal(-206, 122, 58), bars('#8fa8a0', 14, [-110, 96, 90], [-110, 140, 90]),
    bars('#4a5a55', 16, [0, 95, 150], [0, 139, 210])),
  policy: group('translate(400 298) rotate(2) scale(.95)', card('#ffffff', -215, -270, 430, 560),
    area('#1f6fdc', 'M-215-248q0-22 22-22h386q22 0 22 22v52h-430z'),
    area('#ffffff', 'M-178-254l22 8v18q0 16-22 26-22-10-22-26v-18z'), bars('#ffffff', 18, [-138, -242, 210]),
    bars('#50565f', 18, [-100, -166, 200]),
    line('#d3d9e1', 3, 'M-184-118h368v200h-368zM-184-68h368M-184-18h368M-184 32h368M-60-118v200'),
    bars('#a9b0ba', 13, [-168, -100, 80], [-168, -50, 60], [-168, 0, 90], [-168, 50, 70]),
    bars('#5f6874', 13, [-42, -100, 150], [-42, -50, 200], [-42, 0, 110], [-42, 50, 180]),
    bars('#c9ced6', 10, [-184, 112, 368], [-184, 136, 340], [-184, 160, 360], [-184, 184, 200]),
    bars('#a9b0ba', 12, [-184, 236, 120]), seal(118, 212, 54)),
  idcard: group('translate(400 300) rotate(-2)', card('#eaf2f8', -320, -200, 640, 400), waves('#d6e6f1'),
    glow('#f7e3d4', [-60, 20], 130, .6),
    bars('#7fa3bf', 14, [-280, -148, 56], [-280, -96, 56], [-280, -44, 56], [-280, 8, 56], [-280, 134, 130]),
    bars('#3d4a59', 18, [-204, -150, 120], [-204, -98, 60], [-90, -98, 90], [-204, -46, 220], [-204, 6, 280], [-204, 46, 200],
      [-120, 132, 380]),
    portrait(118, -152, 170, 216, 6)),
}
export const paperNames = Object.keys(papers)

export function paperPicture(name: string) {
  return area('#c79b6d', 'M0 0h800v600H0z')
    + line('#b98c5e', 5, 'M-10 90q200-20 400 0t420-10M-10 300q260 20 420 0t400 10M-10 520q200-16 380 0t440-6')
    + shine(.12, 'M0 0h420L60 600H0z') + (papers[name] ?? '')
}
