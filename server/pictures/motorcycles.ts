/*
 * Builds the SVG markup of a motorcycle from a type and a colour. motorcycle() turns the colour
 * into a paint, picks the drawing function from the types table, and puts a gradient definition
 * before the result and, if asked, a luggage roll after it. The drawing functions return one
 * string of pieces in painting order, mixing shared parts with hand-drawn paths. The places table
 * repeats points of these drawings for riders, beams and bags, so a change to a seat, handlebar,
 * peg or lamp has to be made there too.
 */
import {
  black, caliper, chrome, crankcase, cylinder, engine, fork, gold, handlebar, leather, mudguard, plate, radiator, roundLamp,
  spring, steel,
  swingArm, wheel,
} from './parts.ts'
import { area, darker, dashes, disc, gradient, group, lighter, line, ring, shadow, shine, tube, type Point } from './pen.ts'

/** Motorcycles from their right side, heading right, on a 1200 x 900 sheet with the ground at 780. */

const paints = {
  red: ['#e0312b', '#ffffff'], blue: ['#1f6fdc', '#ffffff'], black: ['#3a3e46', '#f9cf00'], white: ['#eceff3', '#e0312b'],
  green: ['#2b8f56', '#f4e9c8'], orange: ['#f4761a', '#2b2e34'], yellow: ['#f9cf00', '#2b2e34'], grey: ['#8b939e', '#f4761a'],
} as const
/**
 * Taken from the keys, so a new entry in paints is at once a valid Colour.
 */
export type Colour = keyof typeof paints
/**
 * Object.keys gives string[], hence the cast. The order is that of paints, red at 0 to grey at 7,
 * and marketPicture adds this index to the type's to choose a backdrop, so an entry put in the
 * middle changes the settings of the later colours.
 */
export const colours = Object.keys(paints) as Colour[]

/** body is shaded from top to bottom, deep is its dark side, accent the second colour */
interface Paint { body: string; deep: string; accent: string }

/**
 * body arrives as a gradient reference such as url(#red), not as a colour value, so it can fill a
 * shape but gives no number to compute a shade from; dark faces use deep instead.
 */
function street({ body, deep, accent }: Paint) {
  // Wheel centres. The height follows from the radius, because the tyre has to touch the ground:
  // 634 + 146 = 780. A larger wheel needs a smaller y. The caliper takes the same 146 and the
  // mudguard 152, which is 6 more, so these change together with the wheel.
  const rear: Point = [268, 634], front: Point = [926, 634]
  // SVG paints later pieces over earlier ones, so the list runs from the parts behind to those in
  // front: wheels and engine, then frame, tank and handlebar. In the paths, lower-case commands
  // count from the last point and upper-case ones from the sheet's corner: M512 640h-34 draws the
  // peg from x 512 to 478. Pairs that directly follow M are absolute too, so moving a shape can
  // take more than a new first point.
  return [
    plate([330, 362]), wheel(rear, { r: 146 }), wheel(front, { r: 146 }), spring('#e3b505', [522, 446], [474, 576]),
    swingArm(rear, [520, 584]), engine, radiator,
    tube('#b59a7c', 22, 'M716 430q46 14 36 74l-14 110q-6 56-62 60l-110 2'),
    area('#2b2e34', 'M590 652 430 640 356 598q-12-4-14 8l-4 16q-2 10 8 16l84 62q8 5 18 5h142z'),
    area('#4a5059', 'M588 658 430 648 358 608q-6-2-7 4l80 48 157 14z'), disc('#0f1113', [346, 616], 12),
    line(darker('#3a3e46', .4), 32, 'M750 372 560 470 512 580'), line('#4a4f58', 20, 'M750 368 560 466 512 576'),
    line('#3a3e46', 14, 'M556 456 330 366M536 510 400 392'),
    disc(black, [514, 582], 22), disc(steel, [514, 582], 11),
    area(body, 'M744 620q-8 60-52 72l-160 16-30-18 60-14 96-8q44-6 56-60z'),
    fork([770, 290], front, gold), caliper(front, 146), mudguard(body, front, 152, -172, -48, 14),
    line(black, 14, 'M750 318 806 300M768 366 824 346'),
    area(body, 'M580 404 440 420 276 344q-12-8-4-20l8-8 140 36 160 26z'), area(deep, 'M580 404 440 420 330 370l116 24 130-4z'),
    area('#ff4b3e', 'M268 322l22-8 12 22-20 8q-14-8-14-22z'),
    area(black, 'M574 376q-24 32-92 28-46-4-66-32l-20-24-112-32q64-16 126 6 26 10 44 32 20 20 54 16l60-16z'),
    line('#4a4f58', 5, 'M304 316q60-4 104 14 24 12 40 32 24 20 62 14'),
    area(body, 'M560 408q-14-22 6-44 40-62 116-78 42-6 70 14l22 46-14 48q-50 26-110 26-60 0-90-12z'),
    shine(.42, 'M592 352q36-44 96-54 34-4 54 8-56 0-90 18-34 18-60 28z'),
    shadow(.25, 'M560 408q-6-8-6-16 80 14 130-8l80-36-14 46q-50 26-110 26-60 0-90-12z'),
    area(body, 'M656 360l132 0 40 32-58 78-62-26z'), area(accent, 'M690 376l94-2 18 16-30 40z'),
    area(deep, 'M708 444l62 26 58-78-64 44z'),
    area(black, 'M786 284l40-18 14 10-10 30-40 14z'), area(body, 'M800 306q38-16 66 4l16 34-8 44-46 12-30-22z'),
    area('#e8f5ff', 'M862 314l18 30-8 42-18 6 4-42z'), area(deep, 'M798 378l30 22 26-8 2-12-30 6z'),
    handlebar([776, 292], [690, 256]), line(steel, 10, 'M512 640h-34'), line(black, 14, 'M490 638h-26'),
  ].join('')
}

/**
 * Has no handlebar part: the bar is the short black line from 772 332 to 722 346 near the end, and
 * the grip in places, 740 342, lies on it. With no bag there either, packed changes nothing for
 * this type.
 */
function sport({ body, deep, accent }: Paint) {
  const rear: Point = [282, 634], front: Point = [918, 634]
  // The fairing hides much of the engine, so it has to come after it. Its deep band follows the
  // same lower edge two units further right: the body passes 462 692, 496 714 and 726 710, the
  // band 464 692, 498 714 and 728 710. Reshape both together, or the dark side no longer meets the
  // rim.
  return [
    plate([330, 326]), wheel(rear, { r: 146 }), wheel(front, { r: 146 }), spring('#e3b505', [530, 450], [486, 580]),
    swingArm(rear, [530, 584], '#5a616b'), engine,
    line('#4a4f58', 30, 'M740 380 566 466 520 580'), disc(black, [520, 582], 22), disc(steel, [520, 582], 11),
    tube('#b59a7c', 24, 'M640 690H500l-60-34'), line('#2b2e34', 58, 'M462 660 356 594'), line('#666d78', 22, 'M456 644 362 586'),
    disc('#0f1113', [342, 586], 17),
    fork([790, 300], front, gold), caliper(front, 146), mudguard(body, front, 152, -170, -45, 14),
    // tail
    area(body, 'M590 412 440 434 262 296q-16-12-8-26l10-8 160 34 160 84z'), area(deep, 'M590 412 440 434 330 348l126 50z'),
    area('#ff4b3e', 'M246 276l10-18 26 8-8 24-14 2z'),
    area(black, 'M578 384q-50 30-110 18-44-10-62-52l10-12q70 40 156 28z'), line('#4a4f58', 5, 'M424 352q60 34 140 26'),
    area(black, 'M280 262q84-22 142 26l4 28q-60-8-100-30z'), line('#4a4f58', 5, 'M300 262q60-10 104 22'),
    // tank
    area(body, 'M558 408q-12-22 6-46 36-54 110-64 44-4 78 22l20 60-90 50q-70 4-124-22z'),
    shine(.42, 'M590 352q34-38 88-44 30-2 50 10-50 2-82 18-34 12-56 16z'),
    shadow(.22, 'M558 408q-6-8-6-16 90 14 208-42l12 30-90 50q-70 4-124-22z'),
    // fairing
    area('#2b2e34', 'M752 328l84-62 40 70-70 60z'),
    area('#bfe0f2', 'M792 262q70 4 124 96l-70 8q-40-70-54-104z'), shine(.6, 'M806 270q50 14 84 66l-20 4q-26-48-64-70z'),
    area(body,
      'M960 424q-24-46-64-70-80-10-150 16-70 30-100 62l34 50-20 56-68 42-108 78-22 34 34 22 230-4q70-8 92-66l22-96q14-66 66-88z'),
    area(deep, 'M464 692l34 22 230-4q70-8 92-66l6-26q-40 52-110 60-120 10-240-8z'),
    area('#1a1c20', 'M690 470l84-36 38 10-30 60-60 50-30-20z'), line('#454b54', 7, 'M712 478l76-22M716 500l60-18M718 522l42-16'),
    area(accent, 'M660 590l150-50-8 36-150 68-130 14z'), shine(.35, 'M748 376q70-24 140-14 26 16 44 38-90-22-184-24z'),
    area('#f2faff', 'M958 420q-22-36-54-50l-44 2q24 34 66 48z'), area('#1a1c20', 'M930 424l-56-18-20-30-10 2q16 44 66 58z'),
    line(black, 8, 'M868 336q-8-50-34-74'), area(black, 'M782 240q30-20 58-8 8 10 0 26l-48 8q-14-6-10-26z'),
    area('#4a4f58', 'M788 242q24-14 48-6l-2 8q-24-6-46 4z'),
    line(black, 20, 'M772 332 722 346'), line('#5a616b', 5, 'M784 348l-48 16'), line(steel, 10, 'M500 620l-40-8'),
    line(black, 14, 'M478 616l-30-6'),
  ].join('')
}

/**
 * The front wheel is larger than the rear one, so the two centres differ in height: 632 + 148 and
 * 622 + 158 both reach 780.
 */
function adventure({ body, deep, accent }: Paint) {
  // Options shared by both wheels, with the radius given separately. The const assertion keeps
  // 'wire' a literal type; without it the property would widen to string.
  const rear: Point = [258, 632], front: Point = [938, 622], tyres = { spokes: 'wire', knobs: true, rim: gold } as const
  // The shared engine is a ready string at fixed coordinates, so a group has to move it, here 14
  // up; the radiator stays where it is. The beak's deep underside starts at 824 396, the point
  // where the body shape above it ends, so the two join without a gap.
  return [
    plate([312, 342]), wheel(rear, { r: 148, ...tyres }), wheel(front, { r: 158, ...tyres }),
    spring('#e3b505', [522, 436], [474, 570]), swingArm(rear, [520, 576]), group('translate(0 -14)', engine), radiator,
    tube('#b59a7c', 22, 'M716 420q46 14 36 74l-14 100q-6 56-62 60H520q-40 0-60-60l-30-40'),
    line('#50565f', 62, 'M412 520 266 458'), line(chrome, 50, 'M410 512 268 452'), shine(.6, 'M266 434l150 62-4 12-150-62z'),
    disc('#17191d', [254, 448], 20),
    area('#b9c0c9', 'M770 590l-50 92-190 14-30-20 20-14 170-10 50-70z'), area('#868e99', 'M530 696l190-14 20-36-60 24-170 8z'),
    line('#3a3e46', 28, 'M748 350 560 450 512 572'), line('#3a3e46', 14, 'M556 436 300 330M536 500 390 372'),
    disc(black, [514, 576], 22), disc(steel, [514, 576], 11),
    fork([768, 236], front, '#5a616b'), caliper(front, 158), mudguard(black, front, 166, -150, -60, 12),
    // rear, rack and seat
    area(body, 'M590 380 430 396 250 322l-6-22 160 14 180 40z'), area(deep, 'M590 380 430 396 330 354l110 12z'),
    area('#ff4b3e', 'M236 300l20-6 10 26-16 4z'),
    tube('#5a616b', 12, 'M226 266H372l30 30M256 296v-28'),
    area(black, 'M580 354q-30 26-96 22-40-4-58-28l-16-18-150-30q70-22 150-6 34 6 52 28 20 18 50 12l64-20z'),
    line('#4a4f58', 5, 'M280 298q80-10 132 2 26 8 44 28 20 14 50 8'),
    // tank and shroud
    area(body, 'M566 382q-14-24 4-50 36-62 104-78 44-8 80 10l26 60-30 70-100 24q-50-4-84-36z'),
    shine(.4, 'M596 322q30-42 84-54 30-4 54 4-50 8-78 26-30 16-60 24z'),
    area(body, 'M650 324l170-34 40 50-64 120-90-30z'), area(deep, 'M706 430l90 30 64-120-74 62z'),
    area(accent, 'M690 344l114-24 16 18-40 62z'),
    // beak, lamp, screen
    area(body, 'M806 330q100-14 188 66l10 22q-80-30-180-22z'), area(deep, 'M824 396q100-8 180 22l-8-18q-80-26-180-24z'),
    area('#bfe0f2', 'M872 276Q840 170 790 98q-14-12-26 2l14 166z'), shine(.6, 'M852 262q-26-84-66-148l-8 4 40 144z'),
    line(black, 10, 'M780 262l-12-60'),
    area(black, 'M764 256l90-14 44 74-18 40-86-4z'), area('#f2faff', 'M852 262l36 54-10 26-46-14z'),
    area('#b9d9ea', 'M832 328l46 14 4-10-46-18z'),
    // crash bars
    tube('#8b929d', 14, 'M760 400q60 30 50 90l-40 110q-20 30-70 30M810 480q-60 30-130 20'),
    handlebar([776, 238], [686, 216], true), area('#2b2e34', 'M758 184q16 6 14 40-30 26-76 26l-6-12q50-6 60-30z'),
    area(accent, 'M762 196q6 10 4 24-12 12-28 18 14-18 24-42z'),
    line(steel, 10, 'M512 636h-34'), line(black, 14, 'M490 634h-26'),
  ].join('')
}

/**
 * The top case takes the space where other types carry the luggage roll, which is why places gives
 * touring no bag. The side case is painted late and covers much of the rear wheel.
 */
function touring({ body, deep, accent }: Paint) {
  const rear: Point = [292, 640], front: Point = [946, 640]
  // The exhaust is one straight run drawn three times, 50 wide in grey, 38 in chrome and 8 in
  // white, each a little higher than the last, which makes it look round. Both the fairing and its
  // deep band pass through 738 690 and 812 664 and share the edge that climbs to 972 450; a change
  // to one of them belongs in the other.
  return [
    wheel(rear, { r: 140 }), wheel(front, { r: 140, rim: '#868e99' }), swingArm(rear, [530, 590]), engine,
    line('#50565f', 50, 'M560 694H190'), line(chrome, 38, 'M560 690H190'), line('#ffffff', 8, 'M560 680H196'),
    disc('#17191d', [176, 691], 16),
    fork([800, 320], front, '#5a616b'), caliper(front, 140), mudguard(body, front, 146, -178, -30, 18),
    // top case and rear
    area(body, 'M600 430 330 470 250 440q-40-30-36-66 70-24 146-24l230 24z'), tube('#5a616b', 12, 'M220 330h180l30 40'),
    area(body, 'M196 222q4-36 40-38h120q36 2 44 40l14 70q0 26-26 26H200q-24 0-22-26z'),
    shine(.35, 'M206 222q4-28 32-30h116q24 2 32 28z'), area(deep, 'M178 296l234-2 2 4q0 24-26 24H200q-24 0-22-26z'),
    line(deep, 5, 'M184 262h222'), area('#ff4b3e', 'M184 266h44v22h-48z'), area(black, 'M398 218q30 8 34 40l10 54-26 4z'),
    // seat
    area(black, 'M620 372q-40 40-110 30-34-8-50-32l-92-12q-20-32 6-42 70-6 104 14 26 18 46 26 30 4 90-6z'),
    line('#4a4f58', 5, 'M380 322q60-4 92 14 30 24 60 24'),
    // side case
    area(darker('#3a3e46', .3), 'M204 424h240l10 130q-20 20-60 24H262q-50-10-62-70z'),
    area(body, 'M184 440q4-36 44-38h176q34 2 42 34l10 74q2 40-38 44l-144 4q-70-10-90-78z'),
    shine(.35, 'M196 440q6-28 34-30h172q22 2 30 22-120-4-236 8z'),
    area(deep, 'M186 490q80 26 268 14l2 6q2 40-38 44l-144 4q-66-10-88-68z'), area(accent, 'M204 470l248-8 1 10-247 8z'),
    area('#ff4b3e', 'M186 452l22-4 2 34-20 2z'),
    // tank
    area(body, 'M590 430q-16-30 6-58 40-56 110-66 40-4 74 10l30 84-110 60z'),
    shine(.4, 'M620 362q34-38 90-46 30-2 50 6-50 4-80 18-30 16-60 22z'),
    // fairing and screen
    area('#cfe6f2', 'M902 340Q860 180 774 132q-20-4-22 16l36 196z'), shine(.65, 'M880 322q-34-120-94-170l-8 4q44 70 66 176z'),
    line('#8fb4c6', 5, 'M902 340Q860 180 774 132'),
    area('#2b2e34', 'M742 330l100-20 20 40-100 30z'),
    area(body, 'M972 450q-12-70-72-120-70-14-132 16l-50 84-30 80 30 110 20 70 74-26q40-40 42-90 30-90 118-124z'),
    shine(.35, 'M776 350q60-26 118-14 40 34 58 70-60-50-176-56z'),
    area(deep, 'M738 690l74-26q40-40 42-90 30-90 118-124l-2-10q-110 30-150 110-20 60-90 90z'),
    area('#1a1c20', 'M742 470l66-30-20 70-50 40z'), line('#454b54', 6, 'M750 484l48-22M750 504l40-18M748 526l32-16'),
    area(accent, 'M724 430l34-56 60-16-44 56z'), area('#f2faff', 'M966 434q-10-50-52-86l-24 10q10 54 58 84z'),
    shadow(.12, 'M966 434q-8-20-18-34l-44 0q16 28 44 42z'),
    area(body, 'M536 700l190-6 20-40-60 20-140 4z'),
    handlebar([790, 330], [690, 288], false), line(black, 8, 'M850 322 836 286'),
    area(black, 'M782 268q30-20 60-8 10 8 0 26l-50 8q-14-6-10-26z'), line(steel, 10, 'M600 660h-34'),
    line(black, 14, 'M584 658h-36'),
  ].join('')
}

function cruiser({ body, deep, accent }: Paint) {
  const rear: Point = [236, 642], front: Point = [972, 640]
  // Three strokes along one path, the widest first. The chrome leaves (30 - 22) / 2 = 4 of the
  // dark stroke on either side as an outline, and the white line is the gloss in the middle. In
  // reverse order only the dark stroke would show.
  const pipe = (d: string) => line('#6d7480', 30, d) + line(chrome, 22, d) + line('#ffffff', 6, d)
  // The two cylinders get opposite values, -24 and 24, and stand at 518 and 596, on either side of
  // the round cover at 556. The crankcase is moved 42 left and 8 down to fit beneath them. The
  // rear mudguard is drawn twice along the same arc, 26 wide in body and then 8 wide in deep,
  // which leaves a dark stripe down its middle.
  return [
    wheel(rear, { r: 138, rim: chrome }), wheel(front, { r: 140, spokes: 'wire', rim: chrome }),
    line(black, 18, 'M730 330 700 470 690 700H440L400 560 500 430'), swingArm(rear, [440, 620], '#3a3e46'),
    area('#15171b', 'M470 450h190v180H440z'), cylinder([518, 600], -24), cylinder([596, 600], 24),
    group('translate(-42 8)', crankcase),
    disc('#50565f', [556, 512], 50), disc(chrome, [556, 508], 46), disc('#8b929d', [556, 508], 30),
    disc(lighter(chrome, .5), [552, 502], 20),
    pipe('M664 486q60 20 40 100-20 84-90 94l-440 16'), pipe('M470 470q-50 30-20 110l60 70-330 4'),
    fork([736, 262], front, chrome, false), caliper(front, 140, '#8b929d'), mudguard(body, front, 148, -168, -18, 18),
    // rear mudguard, seat
    mudguard(body, rear, 146, -196, -10, 26), mudguard(deep, rear, 146, -196, -10, 8),
    area('#ff4b3e', 'M86 560l16-24 14 10-14 26z'),
    area(body, 'M500 470 380 520 330 500l60-60 100-20z'),
    area(black, 'M516 440q-44 60-116 54-40-4-64-28-50-10-110 10-8-26 20-36 60-22 104-4 24 12 34 26 50 10 100-24z'),
    line('#4a4f58', 5, 'M244 450q56-20 100-2 24 12 34 26 50 10 96-20'),
    // tank
    area(body, 'M474 436q40-90 160-120 70-14 108 12l6 46q-30 56-120 70-80 10-154-8z'),
    shine(.42, 'M540 376q50-44 120-54 40-4 66 8-60 2-100 16-50 20-86 30z'),
    shadow(.22, 'M474 436q80-2 160-24 70-20 114-46v8q-30 56-120 70-80 10-154-8z'),
    area(accent, 'M560 404q70-4 150-46l-6 16q-60 36-130 40z'), disc(chrome, [668, 318], 12),
    line(black, 14, 'M716 296 772 272M740 360l56-26'), roundLamp([822, 322], 42, chrome), disc('#f4a11a', [800, 384], 13),
    tube(chrome, 14, 'M736 266q-20-60-60-66-50 0-80 34'), line(black, 22, 'M600 230l-50 22'), line(chrome, 5, 'M604 252l-50 22'),
    line(chrome, 6, 'M660 200 676 148'), area('#5a616b', 'M640 130q30-18 56-4 6 10-2 22l-44 8q-14-6-10-26z'),
    area('#9aa2ad', 'M646 132q24-12 46-4l-2 8q-22-6-44 4z'),
    line(black, 16, 'M650 680h70'), line(steel, 8, 'M652 672h66'),
  ].join('')
}

function scooter({ body, deep, accent }: Paint) {
  // The small wheels put the centres lower than on the other two-wheelers: 668 + 112 = 780.
  const rear: Point = [296, 668], front: Point = [908, 668]
  // There is no shared engine here, since the bodywork covers that space. The foot board's upper
  // edge runs at y 604 from x 500 to 736, and the foot in places, 650 600, rests just above it.
  // The body comes after the exhaust and the spring, so it hides their upper parts.
  return [
    wheel(rear, { r: 112 }), wheel(front, { r: 112 }),
    fork([820, 420], front, '#5a616b'), caliper(front, 112),
    area('#3a3e46', 'M500 580 280 610q-40 20-36 60l50 40 220-20z'), area('#5a616b', 'M490 596 290 622q-24 10-26 34l220-20z'),
    disc(black, rear, 22), disc(chrome, rear, 10),
    line('#2b2e34', 56, 'M430 690 230 640'), line('#666d78', 20, 'M424 672 236 626'), disc('#0f1113', [212, 634], 16),
    spring('#c9352c', [250, 520], [272, 640]),
    // body under the seat, foot board
    area('#2b2e34', 'M480 610h260l70-30 30 30-50 70H520z'), area('#4a4f58', 'M500 604h236l70-26 8 10-70 34H500z'),
    area(body, 'M560 420 510 600q-10 40 30 56h230l-20 40H510q-60-10-90-60-30-50-120-70-90-10-120-70-14-50 10-86z'),
    shine(.3, 'M196 424l340-4-20 70q-160-40-330-10z'),
    shadow(.22, 'M180 496q20 60 120 70 90 20 120 70 30 50 90 60h240l12-24H540q-50-6-80-60-30-60-110-80-100-10-170-36z'),
    area(accent, 'M240 510q130-6 260 40l-4 14q-130-40-240-42z'), area('#ff4b3e', 'M178 424l46 0-14 40-36 0z'),
    // seat
    area(black, 'M566 424q-190 16-370-4-16-30 20-44 100-24 170 0 30 14 60 6 70-16 104 0 30 14 16 42z'),
    line('#4a4f58', 5, 'M226 384q90-20 154 2 36 14 70 6 60-10 90 0'),
    tube('#5a616b', 12, 'M180 370q-10 34 40 40'),
    // front
    area(deep, 'M770 300l-26 300 90 10 40-60z'),
    area(body, 'M772 292q56-14 84 16l70 180q20 60-16 90l-80 30q-30-6-34-60z'),
    shine(.35, 'M784 304q40-8 62 14l60 156q-40-40-90-60z'), area(deep, 'M800 500q60 40 126 4 8 50-22 74l-74 30q-26-6-30-56z'),
    mudguard(body, front, 118, -176, -28, 16), area('#f2faff', 'M852 346l52 100q-10 14-34 2-30-30-36-96z'),
    area(accent, 'M816 440l40 60-4 20-38-30z'),
    area('#bfe0f2', 'M856 300Q850 210 804 150q-14-12-26 0l4 140z'), shine(.6, 'M840 288q-6-70-42-122l-8 4 28 118z'),
    area(body, 'M752 268q50-30 96 0l10 40-96 10z'), handlebar([790, 280], [696, 256]),
  ].join('')
}

/**
 * Calls through the types table pass only the paint and so get the default leather; trike passes a
 * dark colour for the seat. The second parameter has to stay optional for that table call to work.
 */
function retro({ body, accent }: Paint, leatherColour = leather) {
  const rear: Point = [276, 634], front: Point = [930, 634], wheels = { r: 146, spokes: 'wire', rim: chrome } as const
  // Kept as one string because three strokes of falling width follow it. It ends at x 436, and the
  // silencer painted afterwards starts at 450, so the end of the pipe is hidden.
  const pipe = 'M676 470q56 10 50 90-8 100-80 114l-210 4'
  // The dashed gaiter lies on the line of the fork from 772 290 to 930 634: at x 786 that line is
  // at about y 320, where the gaiter begins at 322. If the fork moves, the gaiter's points have to
  // be worked out again, and it must stay after the fork to be seen.
  return [
    wheel(rear, wheels), wheel(front, wheels),
    line(black, 18, 'M748 330 716 450 700 690H480L446 590 520 420'), swingArm(rear, [470, 610], '#3a3e46'),
    area('#15171b', 'M520 420h170l20 190H490z'), cylinder([628, 590], 4), area('#5c636e', 'M500 470h70v60h-70z'),
    area('#868e99', 'M500 470h70v12h-70z'), crankcase,
    line('#6d7480', 26, pipe), line(chrome, 18, pipe), line('#ffffff', 5, pipe),
    area('#6d7480', 'M450 658l-130-4-130 16q-10 8 0 22l130 14 130-10z'), area(chrome, 'M450 660l-130-4-130 14 0 12h260z'),
    shine(.8, 'M444 668l-124-4-110 8 0 4h234z'),
    mudguard(body, rear, 152, -178, -50, 14), fork([772, 290], front, '#5a616b', false),
    dashes(black, 34, '9 4', 'M786 322 850 456'), caliper(front, 146, '#8b929d'), mudguard(body, front, 152, -160, -20, 12),
    area('#2b2e34', 'M440 400h120l10 70-40 60h-60z'), area(body, 'M448 408h104l10 58-34 54h-48z'),
    area(accent, 'M470 440h60l-14 20h-40z'),
    spring(chrome, [376, 416], [300, 616]),
    // seat
    area(darker(leatherColour, .35), 'M240 388h330v30H256q-22-8-16-30z'),
    area(leatherColour, 'M576 408H254q-26-30 4-50 150-14 230 2 50 4 84 0z'),
    line(darker(leatherColour, .3), 4, 'M300 362v44M340 360v46M380 359v47M420 360v46M460 362v44M500 366v40'),
    line(lighter(leatherColour, .35), 5, 'M262 364q130-12 220 2'),
    line(steel, 10, 'M232 420l34-14'), area('#ff4b3e', 'M206 410l30-8 8 26-30 8z'),
    // tank
    area(body, 'M560 420q-10-50 36-88 60-36 130-28 40 10 44 50-4 50-50 62-80 14-160 4z'),
    shine(.42, 'M604 340q50-30 116-26 26 4 34 20-90-6-150 6z'),
    shadow(.2, 'M560 420q-4-14-2-28 110 14 212-34-6 46-50 58-80 14-160 4z'),
    area(accent, 'M604 386q70 0 150-40l2 10q-70 40-152 42z'), area(black, 'M572 404q-2-40 30-60 20 0 20 20t-18 38z'),
    disc(chrome, [694, 304], 12),
    line(black, 12, 'M750 318 806 300M766 362l54-20'), disc(black, [800, 268], 20), disc(chrome, [800, 264], 14),
    roundLamp([838, 330], 44, body), tube(chrome, 12, 'M776 292q-10-40-30-42'), handlebar([764, 262], [690, 252]),
    line(steel, 10, 'M512 650h-34'), line(black, 14, 'M490 648h-26'),
  ].join('')
}

function dirt({ body, deep, accent }: Paint) {
  // Both tyres reach the ground from different heights: 630 + 150 and 620 + 160 are 780.
  const rear: Point = [262, 630], front: Point = [938, 620], tyres = { spokes: 'wire', knobs: true, rim: '#454b54' } as const
  // The crankcase is scaled first and then moved, so 500 600 becomes 500 * .92 + 40 = 500 and 600
  // * .92 + 30 = 582. The front mudguard is a free shape instead of an arc around the wheel: its
  // underside passes near y 434, clear of the tyre's top at 620 - 160 = 460.
  return [
    wheel(rear, { r: 150, ...tyres }), wheel(front, { r: 160, ...tyres }), spring('#e3b505', [520, 420], [478, 570]),
    swingArm(rear, [530, 580], chrome),
    area('#15171b', 'M540 400h170l30 160-60 110H510z'), cylinder([640, 560], 8, '#868e99'),
    group('translate(40 30) scale(.92)', crankcase), radiator,
    line('#868e99', 28, 'M750 330 740 430 706 690H540L514 560 590 400'),
    line(chrome, 16, 'M748 330 737 430 702 684H540L514 560 590 400'),
    tube('#b59a7c', 24, 'M684 440q50 30 20 80-40 40-110-10l-130-80'), line('#50565f', 56, 'M452 424 300 366'),
    line(chrome, 44, 'M450 418 302 361'), shine(.6, 'M300 346l150 58-4 10-150-58z'), disc('#17191d', [288, 358], 18),
    fork([780, 226], front, gold), caliper(front, 160, '#8b929d'),
    // rear mudguard, number board
    area(body, 'M560 360 400 340 160 262q-8 10 10 22l200 110 60 10z'), area(deep, 'M430 404 370 394 210 306l180 60z'),
    area('#ffffff', 'M400 350l150 20-20 66-70-6z'),
    area(body, 'M540 360l50 10-20 90-60-24z'),
    area(black, 'M716 294q-60 50-150 56-160 6-310-56 110-8 240 4 130-2 200-24z'),
    line('#4a4f58', 5, 'M290 294q120 4 220 12 110 0 180-20'),
    // tank cover
    area(body, 'M580 356q70-20 110-70l60-10 60 60-10 70-90 90-50-50-90-40z'), area(deep, 'M660 446l50 50 90-90 8-50-70 64z'),
    area(accent, 'M640 366l110-30 20 24-60 60z'), shine(.4, 'M640 340q40-20 64-52l40-4-20 30z'),
    // front mudguard and board
    area(body, 'M828 400q110-30 206 54-4 12-20 6-90-40-176-26z'), area(deep, 'M832 420q100-20 194 40-4 4-12 0-90-40-176-26z'),
    area('#ffffff', 'M796 262l56 10 26 100-42 26-28-10z'), area(accent, 'M808 282l36 6 8 32-40-4z'),
    line(black, 14, 'M756 270l50-16M772 330l46-18'),
    tube(gold, 14, 'M784 232q-10-40-40-40'), handlebar([760, 196], [686, 190], false),
    area(body, 'M752 162q16 6 14 38-30 26-76 26l-6-12q50-6 60-30z'),
    line(steel, 10, 'M512 640h-34'), line(black, 14, 'M490 638h-26'),
  ].join('')
}

/** A motorcycle with a sidecar, which stands nearer to us and a little lower. */
function trike(paint: Paint) {
  // The sidecar wheel reaches 690 + 112 = 802, which is 22 below the ground line, and that makes
  // it look nearer.
  const { body, deep, accent } = paint, side: Point = [424, 690]
  // Used for both the outline and the filling. The 10 wide stroke is painted first and the body
  // then covers its inner half, so 5 of deep remains visible around the edge.
  const tub = 'M896 606q-8-84-104-122l-52-18-24 18H610l-16-36q-20-22-60-18-130 12-190 104-40 64-16 124l30 24h420q116 0 118-76z'
  // The whole retro machine is raised by 34, so its tyres end at 746, and the sidecar is painted
  // over it. In places the seat, grip, lamp and bag of trike are those of retro less 34 in y, for
  // example the lamp at 330 - 34 = 296. Another shift here, or a moved part in retro, has to be
  // carried over there.
  return [
    group('translate(0 -34)', retro(paint, '#3a3e46')),
    tube('#5a616b', 16, 'M300 704H800'),
    area(darker(leather, .3), 'M520 420q0-62 50-62 34 4 44 40l26 92H540z'),
    area(leather, 'M536 414q4-48 36-48 26 4 34 36l24 84h-70z'),
    line(lighter(leather, .3), 4, 'M556 400q6-22 20-20 14 6 20 30l20 70M580 390l24 90'),
    line('#5a616b', 8, 'M692 486l20-44'), area(black, 'M604 470h130l20 24H606z'),
    line(deep, 10, tub), area(body, tub),
    shine(.35, 'M796 492q70 32 88 84-90-48-262-58l-8-24h106l22-16z'),
    shine(.3, 'M524 438q-110 12-166 90 90-50 222-64l-10-18q-20-10-46-8z'),
    shadow(.22, 'M324 626q300 44 572-22v4q-6 72-118 74H358l-28-24z'), area(accent, 'M326 580q310 14 562-18l6 14q-290 36-566 20z'),
    area('#bfe0f2', 'M800 488 738 352q-18-12-28 6l30 110z'), shine(.65, 'M782 478l-50-114-8 4 38 100z'),
    line('#50565f', 7, 'M802 490 738 352'),
    wheel(side, { r: 112, spokes: 'wire', rim: chrome }), mudguard(body, side, 118, -192, 4, 22),
    mudguard(deep, side, 118, -192, 4, 7),
    disc('#fff6d8', [858, 556], 16), ring(chrome, 6, [858, 556], 18),
  ].join('')
}

/**
 * The single list of types. A function added here extends Type, and the compiler then asks for an
 * entry in places, which is a full Record.
 */
const types = { street, sport, adventure, touring, cruiser, scooter, trike, dirt, retro }
export type Type = keyof typeof types
/**
 * Follows the order of the table. The index enters the choice of backdrop in marketPicture, so
 * reordering the table changes existing pictures.
 */
export const typeNames = Object.keys(types) as Type[]

/** Where a rider sits, holds on and puts the feet, where the head lamp shines, and where a bag can lie. */
export const places: Record<Type, { seat: Point; grip: Point; foot: Point; lamp: Point; bag?: Point }> = {
  street: { seat: [500, 394], grip: [708, 256], foot: [486, 632], lamp: [876, 344], bag: [352, 312] },
  sport: { seat: [500, 388], grip: [740, 342], foot: [470, 610], lamp: [936, 408] },
  adventure: { seat: [500, 364], grip: [706, 216], foot: [486, 628], lamp: [880, 310], bag: [316, 256] },
  touring: { seat: [560, 366], grip: [710, 288], foot: [590, 654], lamp: [944, 400] },
  cruiser: { seat: [440, 490], grip: [574, 242], foot: [690, 674], lamp: [832, 322], bag: [300, 438] },
  scooter: { seat: [480, 378], grip: [716, 256], foot: [650, 600], lamp: [880, 390], bag: [270, 372] },
  trike: { seat: [470, 326], grip: [708, 218], foot: [486, 616], lamp: [850, 296], bag: [320, 322] },
  dirt: { seat: [510, 312], grip: [706, 190], foot: [486, 632], lamp: [840, 310], bag: [330, 290] },
  retro: { seat: [470, 360], grip: [708, 252], foot: [486, 642], lamp: [850, 330], bag: [320, 356] },
}

/** A roll of luggage, strapped on behind the rider. */
function bag([x, y]: Point) {
  // The given point is the middle of the roll, close to its lower edge: the body spans 84 to
  // either side, from 80 above to 6 below. For street's 352 312 that is x 268 to 436 and y 232 to
  // 318. The two straps come last and stick out by 2 at top and bottom, so they appear to go round
  // it.
  return group(`translate(${x} ${y})`, area('#2f6f73', 'M-84-66q0-14 14-14H70q14 0 14 14V-8q0 14-14 14H-70q-14 0-14-14z'),
    shine(.22, 'M-84-66q0-14 14-14H70q14 0 14 14v14H-84z'),
    shadow(.22, 'M-84-22H84v14q0 14-14 14H-70q-14 0-14-14z'), area('#e8a33a', 'M-46-82h14V8h-14zM32-82h14V8H32z'))
}

/**
 * packed asks for the roll of luggage, but types without a bag point, sport and touring, are drawn
 * the same either way.
 */
export function motorcycle(type: Type, colour: Colour, packed = false) {
  const [base, accent] = paints[colour], place = places[type].bag
  // The gradient's id is the colour's name and the body fill refers to that id, so the definition
  // has to travel in the same SVG as the drawing. The first and last shades are .22 lighter and
  // darker than the base, while deep goes to .38 so that it still stands out against the
  // gradient's dark end. The bag is added last and lies over the seat.
  return gradient(colour, lighter(base, .22), base, darker(base, .22))
    + types[type]({ body: `url(#${colour})`, deep: darker(base, .38), accent }) + (packed && place ? bag(place) : '')
}
