/*
 * Fills a map from picture names to functions that draw them, once, when the module loads. The
 * drawing itself waits until drawing() looks a name up and calls its function, so a picture is
 * built anew on each request. Motorcycle views combine a backdrop, a shadow and the motorcycle,
 * and sheet wraps each body in an svg element of the picture's size.
 */
import { beam, cityStreet, groundShadow, mountainRoad, seaside, studio } from './backdrops.ts'
import { clips } from './clips.ts'
import { longRent } from './longRent.ts'
import { colours, motorcycle, places, typeNames, type Colour, type Type } from './motorcycles.ts'
import { group } from './pen.ts'
import { avatar, avatarCount } from './people.ts'
import { goodsColours, goodsNames, goodsPicture } from './products.ts'
import { banners, posters, scenes } from './scenes.ts'
import { gearNames, gearPicture, paperNames, paperPicture } from './things.ts'

function sheet(width: number, height: number, body: string) {
  // Shortens the markup: 12.3456 becomes 12.35, while 0.5 and 12.25 stay as written.
  const short = body.replace(/\d+\.\d{3,}/g, number => Number(number).toFixed(2))
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">`
    + `${short}</svg>`
}

/**
 * Maps x to 1200 - x, so street's lamp at 876 lands at 324, with its beam turned to the left as
 * well.
 */
const mirrored = (...parts: string[]) => group('translate(1200 0) scale(-1 1)', ...parts)

/** The same motorcycle in four settings; the light there changes with type and colour, so that lists look lively. */
function marketPicture(type: Type, colour: Colour, view: number) {
  // Runs from 0 to 15; a blue sport gives 1 + 1 = 2.
  const light = typeNames.indexOf(type) + colours.indexOf(colour)
  const standing = groundShadow(100, 1110) + motorcycle(type, colour, view === 3)
  switch (view) {
    case 1: return mountainRoad(light % 4) + standing
    case 2: return cityStreet(light % 3) + mirrored(standing, beam(places[type].lamp))
    case 3: return seaside(light % 3) + standing
    default: return studio(light) + standing
  }
}

const pictures = new Map<string, () => string>()
for (const type of typeNames) for (const colour of colours) for (const view of [1, 2, 3, 4]) {
  pictures.set(`moto-${type}-${colour}-${view}`, () => sheet(1200, 900, marketPicture(type, colour, view)))
}

for (let n = 1; n <= avatarCount; n++) pictures.set(`avatar-${n}`, () => sheet(400, 400, avatar(n)))
for (const name of gearNames) pictures.set(`gear-${name}`, () => sheet(600, 600, gearPicture(name)))
for (const name of goodsNames) for (const colour of Object.keys(goodsColours)) for (const view of [1, 2, 3, 4]) {
  pictures.set(`goods-${name}-${colour}-${view}`, () => sheet(600, 600, goodsPicture(name, colour, view)))
}
for (const name of paperNames) pictures.set(`paper-${name}`, () => sheet(800, 600, paperPicture(name)))
// The number comes from the array position, so reordering scenes renames them.
scenes.forEach((scene, i) => pictures.set(`scene-${i + 1}`, () => sheet(1200, 900, scene())))
banners.forEach((banner, i) => pictures.set(`banner-${i + 1}`, () => sheet(1400, 420, banner())))
pictures.set('long-rent', () => sheet(1400, 600, longRent()))
posters.forEach((poster, i) => pictures.set(`poster-${i + 1}`, () => sheet(900, 1200, poster())))

// At .5 the backdrop's shift is 390 - 780 * .5 = 0.
clips.forEach((clip, i) => pictures.set(`clip-${i + 1}`, () => sheet(1200, 900, clip(.5))))

/** The SVG text of a picture of the seed. */
export function drawing(name: string): string | undefined {
  return pictures.get(name)?.()
}
