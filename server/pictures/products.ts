/*
 * Makes the pictures of the goods in the mall as SVG shapes. A name picks a drawing function from
 * a table and a colour name picks the hex value it is called with; goodsPicture then puts the
 * result in front of one of four settings, according to the view. The place of a name in the table
 * also decides its wall and its outdoor scene, so the order of the entries matters. The shapes
 * come back without an svg element round them.
 */
import { mountainRoad, seaside } from './backdrops.ts'
import {
  area, bar, darker, dashes, disc, glow, group, lighter, line, oval, repeat, ring, shadow, shine, tube,
} from './pen.ts'
import { helmet } from './people.ts'
import { gear } from './things.ts'

/** What the mall sells, on a 600 x 600 sheet, each in several colours. */

const yellow = '#f9db00'
const dark = '#2b2e34'

/** The gear that is lent with a motorcycle is drawn with yellow marks. */
const marked = (name: string) => (colour: string) => gear[name]!.replaceAll(yellow, colour)
/** A helmet is drawn round its middle, 140 units wide. */
const worn = (scale: number, ...parts: string[]) => group(`translate(${300 - (2.7 - scale) * 45} 310) scale(${scale})`, ...parts)

/**
 * Every entry turns one colour into shapes for the 600 sheet and works out its lighter and darker
 * shades itself. Entries made with marked swap the exact text of the yellow in a finished drawing
 * instead, so a yellow written differently would stay as it is.
 */
const goods: Record<string, (colour: string) => string> = {
  // At scale 2.7 the 140 units become 378, centred on the sheet.
  helmet: colour => worn(2.7, helmet([0, 0], colour)),
  // The peak reaches 122 units to the right, which at 2.7 would end at 629, off the sheet. At 2.15
  // worn also moves the middle left to 275, and the peak ends near 538.
  cross: colour => worn(2.15, helmet([0, 0], colour),
    area(darker(colour, .25), 'M56 40q36-10 52 6l-8 22q-30 12-60 4z'), line(dark, 3, 'M72 54l22-2M70 62l22-2'),
    area(darker(colour, .4), 'M-20-58Q40-92 122-64l-4 14Q66-62 26-34z'), area(lighter(colour, .15), 'M-20-60Q40-94 122-66l-2 7Q60-78-4-50z')),
  // Has its own open shell instead of the one from helmet. The strap comes first, so that the
  // shell covers its upper end.
  jet: colour => worn(2.7,
    area('#4a4f58', 'M-34 48q20 34 60 30l4 10q-52 8-76-30z'),
    area(colour, 'M-72 10q-4-84 70-86 64 2 72 66l-30 4q-8 22-14 48-8 22-30 24h-40q-24-18-28-56z'),
    shadow(.2, 'M-72 10q8 34 44 38l54-4-2 4q-8 18-28 18h-40q-24-18-28-56z'), shine(.4, 'M-56-20q8-42 54-44 24 0 40 14-30-8-52-2-26 8-42 32z'),
    area('#8fb0c6', 'M70-18q16 30 2 62l-36 4q2-34 6-58z'), shine(.5, 'M56-10l10-2q8 24 0 46l-10 2z'), disc('#d3d9e1', [34, -10], 6),
    line(lighter(colour, .5), 5, 'M-68-8Q-20-30 66-16')),
  goggles: marked('goggles'),
  jacket: marked('jacket'),
  // Just the knee panels take the colour. Their left edges, 180 and 336, mirror each other about
  // the middle at 300, as a panel is 84 wide.
  trousers: colour => [
    area(dark, 'M196 96h208l34 420q-44 16-92 4L300 250l-46 270q-48 12-92-4z'), shadow(.25, 'M300 110h104l34 406q-44 16-92 4L300 250z'),
    area('#4a4f58', 'M194 96h212l4 36q-110 16-220 0z'), bar('#8b929d', 282, 104, 36, 22, 5),
    ...[180, 336].map(x => area(colour, `M${x} 300h84l-8 104h-68z`) + shine(.3, `M${x + 8} 306h30l-2 92h-22z`)
      + line(darker(colour, .3), 5, `M${x + 8} 336h68M${x + 10} 368h64`)),
    area('#e8ebef', 'M168 452l84 8-2 10-83-8zM432 452l-84 8 2 10 83-8z'), line('#50565f', 6, 'M216 150l-14 60M384 150l14 60'),
  ].join(''),
  // The sleeves come first and the body covers their inner edges; the hood and its darker opening
  // follow on top.
  rain: colour => [
    area(darker(colour, .3), 'M186 190q-64 20-80 80L60 450q32 22 70 12l70-170zM414 190q64 20 80 80l46 180q-32 22-70 12l-70-170z'),
    area(colour, 'M186 184q50-30 114-30t114 30l22 332q-136 26-272 0z'), area(darker(colour, .2), 'M222 176q-10-100 78-104 88 4 78 104-78 52-156 0z'),
    area(darker(colour, .55), 'M244 168q-4-66 56-68 60 2 56 68-56 34-112 0z'), shadow(.14, 'M300 200l114-16 22 332q-70 14-136 14z'),
    shine(.25, 'M206 196q30-12 64-10l-14 320q-36 0-68-8z'), area('#e8ebef', 'M178 330q122 24 244 0l2 26q-124 24-248 0z'),
    line(darker(colour, .5), 6, 'M300 206V524'), line('#ffffff', 6, 'M268 190l-8 54M332 190l8 54'),
  ].join(''),
  // One drawing round 0 0 is placed twice and tilted 5 degrees outwards or back, so a change to it
  // shows on both shins. The straps lie under the shell, and their buckles are added at the end.
  guards: colour => [[206, 300, -5], [394, 300, 5]].map(([x, y, turn]) => group(`translate(${x} ${y}) rotate(${turn}) scale(.98)`,
    line('#4a4f58', 40, 'M-84-96H84M-80 70H80'), area('#23262c', 'M0-210q84 0 84 84v110q0 160-84 216-84-56-84-216v-110q0-84 84-84z'),
    area(colour, 'M0-176q58 0 58 64v40q-58 36-116 0v-40q0-64 58-64z'), area('#4a4f58', 'M-58-40q58 34 116 0v52q-58 34-116 0z'),
    area(colour, 'M-56 46q56 32 112 0-6 80-56 122-50-42-56-122z'), shine(.3, 'M-40-140q10-26 34-28l-4 104q-18-2-34-10z'),
    disc('#8b929d', [-70, -96], 9), disc('#8b929d', [70, -96], 9))).join(''),
  gloves: marked('gloves'),
  boots: marked('boots'),
  backpack: marked('backpack'),
  // The dark band from 288 to 314 hides the seam at 300 between the darker base and the lid.
  case: colour => [
    area('#15171b', 'M150 470h300l20 34H130z'), area(darker(colour, .35), 'M96 300q0-14 14-14h380q14 0 14 14l-20 150q-4 28-34 28H150q-30 0-34-28z'),
    area(colour, 'M96 300q0-150 110-160h188q110 10 110 160z'), shine(.35, 'M130 260q10-84 90-92h90q-110 10-130 96z'),
    area('#15171b', 'M92 288h416v26H92z'), bar('#8b929d', 256, 276, 88, 62, 12), disc('#23262c', [300, 306], 13), bar('#d3d9e1', 297, 300, 6, 16, 2),
    area('#d8352c', 'M124 350h92l-4 44h-82zM384 350h92l-6 44h-82z'), shine(.35, 'M132 356h76l-1 12h-74zM392 356h76l-1 12h-74z'),
  ].join(''),
  tankbag: colour => [
    area('#23262c', 'M110 330q0-110 60-130h260q60 20 60 130l10 120q0 40-40 40H140q-40 0-40-40z'), area('#3a3e46', 'M136 300q4-70 46-82h236q42 12 46 82z'),
    area('#cfe0ea', 'M192 232h216q20 10 24 56H168q4-46 24-56z'), line('#7fb08a', 9, 'M196 280q30-50 80-30t120-6'), line('#f4761a', 5, 'M220 284q50-60 170-20'),
    shine(.45, 'M204 238h70l-40 46h-52z'), line(colour, 10, 'M118 336q182 26 364 0'), dashes('#d3d9e1', 6, '4 5', 'M126 352q174 24 348 0'),
    area('#3a3e46', 'M190 390h220l8 66H182z'), area(colour, 'M190 390h220l2 16H188z'), line('#15171b', 20, 'M250 196q0-46 50-46t50 46'),
  ].join(''),
  // The route is one path drawn twice, white at 20 and blue at 9, which leaves a white edge of 5.5
  // on both sides. The four clips come last and sit half over the long edges of the phone, at 176
  // and 424, so they seem to hold it.
  mount: colour => [
    tube('#8b929d', 40, 'M60 450H540'), area('#23262c', 'M246 400h108v100H246z'), bar(colour, 246, 436, 108, 26, 4), line('#23262c', 44, 'M300 410V350'),
    bar('#15171b', 176, 70, 248, 300, 30), bar('#dfeaf0', 192, 92, 216, 256, 14),
    area('#b9d8c2', 'M192 250q60-40 100-10t116-30v124q0 14-14 14H206q-14 0-14-14z'), line('#ffffff', 20, 'M210 330q40-90 100-80t70-130'),
    line('#1f6fdc', 9, 'M210 330q40-90 100-80t70-130'), disc('#e0312b', [380, 122], 13), shine(.35, 'M206 92h70l-84 150V106q0-14 14-14z'),
    ...[[160, 100], [408, 100], [160, 300], [408, 300]].map(([x, y]) => bar(colour, x!, y!, 32, 46, 10)),
  ].join(''),
  // The cables go first, so that the ear pads and the middle unit cover their ends.
  headset: colour => [
    line('#3a3e46', 10, 'M210 250q-110 40-90 150M390 250q110 40 90 150M300 330q10 110 90 130'),
    disc('#15171b', [124, 430], 62), disc('#3a3e46', [124, 426], 54), ring('#8b929d', 5, [124, 426], 36, '4 6'),
    disc('#15171b', [476, 430], 62), disc('#3a3e46', [476, 426], 54), ring('#8b929d', 5, [476, 426], 36, '4 6'),
    oval('#23262c', [404, 470], 34, 20), area('#15171b', 'M170 200q0-90 130-90t130 90-130 150-130-150z'),
    area('#3a3e46', 'M186 194q4-70 114-70t114 70-114 136-114-136z'), area(colour, 'M214 190q10-46 86-46t86 46q-86 36-172 0z'),
    disc('#8b929d', [300, 244], 36), disc('#d3d9e1', [300, 240], 29), disc('#37c06f', [362, 226], 7), shine(.3, 'M222 176q14-28 70-30l-20 50q-30-2-50-10z'),
  ].join(''),
  // The shackle ends at 360, behind the body that begins at 330.
  lock: colour => [
    tube('#a9b0ba', 58, 'M190 360V220q0-110 110-110t110 110v140'), bar('#15171b', 120, 330, 360, 164, 40), bar(colour, 130, 330, 340, 146, 34),
    shine(.35, 'M160 346h280q14 0 18 14-160 26-316 0 4-14 18-14z'), disc('#23262c', [300, 404], 38), bar('#d3d9e1', 294, 384, 12, 40, 5),
    ...[170, 430].map(x => disc(darker(colour, .35), [x, 404], 13)),
  ].join(''),
  // The pale strip on the left and the dark one on the right make flat rectangles look like a
  // round can; both lie over the label, so they have to follow it.
  can: colour => [
    line('#d8352c', 9, 'M322 92 476 60'), bar('#23262c', 262, 70, 76, 56, 10), area('#a9b0ba', 'M222 166q0-44 78-44t78 44z'),
    bar('#15171b', 204, 164, 192, 360, 18), bar(colour, 210, 178, 180, 330, 6), area('#ffffff', 'M210 250h180v150H210z'),
    bar(dark, 232, 274, 136, 26, 5), bar('#a9b0ba', 232, 316, 100, 12), bar('#a9b0ba', 232, 340, 120, 12), disc(colour, [344, 374], 14),
    ring('#4a4f58', 8, [262, 446], 22, '9 5'), ring('#4a4f58', 8, [316, 446], 30, '9 5'),
    shine(.4, 'M222 178h26v330h-26z'), shadow(.18, 'M352 178h38v330h-38z'), bar('#d3d9e1', 204, 160, 192, 16, 8), bar('#8b929d', 204, 508, 192, 18, 8),
  ].join(''),
}
/**
 * Keeps the order of the table, which goodsPicture turns into a number. A new entry anywhere but
 * at the end changes the backgrounds of those after it.
 */
export const goodsNames = Object.keys(goods)

/**
 * Six hex digits are needed, as the drawings mix shades from these values. Black is a dark grey,
 * which leaves room for the deeper shades.
 */
export const goodsColours: Record<string, string> = {
  yellow, red: '#e0312b', blue: '#1f6fdc', white: '#eef1f5', green: '#2b9a5c', orange: '#f4761a', black: '#464c57', pink: '#f08aa6',
}

/**
 * The flat oval is painted first, so the thing stands on its shadow at 540.
 */
const standing = (...parts: string[]) => oval('#0c0f18', [300, 540], 190, 15, .16) + parts.join('')

/** In front of a wall, outdoors, from near by, and two in different light. */
export function goodsPicture(name: string, colourName: string, view: number) {
  const colour = goodsColours[colourName]!
  // Both names must be keys of their tables: the exclamation marks are for the type checker alone,
  // and an unknown name of goods throws here.
  const thing = goods[name]!(colour)
  const light = goodsNames.indexOf(name)
  // Six walls in turn: rain, at place 6, gets the same one as helmet at place 0.
  const wall = ['#8ecae6', '#f7c59f', '#b5dfc0', '#cdb9ea', '#ffe27a', '#9fd8cb'][light % 6]!
  switch (view) {
    // Odd places get the mountain road and even ones the sea: guards, at 7, asks for
    // mountainRoad(3). Of the backdrop, 150 to 1050 across and 0 to 900 down fill the sheet. The
    // white veil and the glow pale it, so that the thing stands out.
    case 2: return group('translate(-100 0) scale(.6667)', light % 2 ? mountainRoad(light % 4) : seaside(light % 3))
      + shine(.35, 'M0 0h600v600H0z') + glow('#ffffff', [300, 310], 250, .55) + standing(thing)
    // At 1.9 times the size, roughly 174 to 489 across and 137 to 453 down stay on the sheet; the
    // rest falls outside it.
    case 3: return area(lighter(wall, .3), 'M0 0h600v600H0z') + glow('#ffffff', [300, 300], 330, .3)
      + group('translate(-330 -260) scale(1.9)', thing)
    // The thing is drawn a second time in a darker shade, smaller and further up to the left, and
    // the one in the chosen colour partly covers it.
    case 4: return area(lighter(wall, .82), 'M0 0h600v600H0z') + repeat(5, i => line(lighter(wall, .6), 3, `M0 ${120 * i + 60}H600`))
      + group('translate(10 10) scale(.7)', goods[name]!(darker(colour, .3))) + group('translate(120 120) scale(.8)', thing)
    // View 1 and unknown numbers end here. The pale shape is the upper left half of the disc, cut
    // along its diagonal.
    default: return area(lighter(wall, .78), 'M0 0h600v600H0z') + disc(lighter(wall, .32), [300, 300], 250)
      + shine(.18, 'M300 50a250 250 0 0 0-177 427l354-354a250 250 0 0 0-177-73z') + standing(thing)
  }
}
