/** Small strokes that all drawings are made of. Everything is plain SVG 1.1 text. */

export type Point = readonly [x: number, y: number]

function mix(from: string, to: string, part: number) {
  const channel = (colour: string, at: number) => parseInt(colour.slice(at, at + 2), 16)
  return '#' + [1, 3, 5].map(at => Math.round(channel(from, at) * (1 - part) + channel(to, at) * part)
    .toString(16).padStart(2, '0')).join('')
}
export const lighter = (colour: string, part: number) => mix(colour, '#ffffff', part)
export const darker = (colour: string, part: number) => mix(colour, '#0c0f18', part)

export const area = (colour: string, d: string, holes = false) =>
  `<path fill="${colour}"${holes ? ' fill-rule="evenodd"' : ''} d="${d}"/>`
/** Light or shade laid over what is there. */
export const shine = (strength: number, d: string) => `<path fill="#fff" opacity="${strength}" d="${d}"/>`
export const shadow = (strength: number, d: string) => `<path fill="#0c0f18" opacity="${strength}" d="${d}"/>`
export const line = (colour: string, width: number, d: string) =>
  `<path fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" d="${d}"/>`
/** A line in pieces, for springs, fins and road marks. */
export const dashes = (colour: string, width: number, pattern: string, d: string) =>
  `<path fill="none" stroke="${colour}" stroke-width="${width}" stroke-dasharray="${pattern}" d="${d}"/>`
export const disc = (colour: string, [x, y]: Point, r: number) => `<circle fill="${colour}" cx="${x}" cy="${y}" r="${r}"/>`
export const oval = (colour: string, [x, y]: Point, rx: number, ry: number, strength = 1) =>
  `<ellipse fill="${colour}" opacity="${strength}" cx="${x}" cy="${y}" rx="${rx}" ry="${ry}"/>`
export const glow = (colour: string, at: Point, r: number, strength: number) => oval(colour, at, r, r, strength)
/** A bar with round corners. */
export const bar = (colour: string, x: number, y: number, width: number, height: number, corner = height / 2) =>
  `<rect fill="${colour}" x="${x}" y="${y}" width="${width}" height="${height}" rx="${corner}"/>`
export const ring = (colour: string, width: number, [x, y]: Point, r: number, pattern = 'none') =>
  `<circle fill="none" stroke="${colour}" stroke-width="${width}" stroke-dasharray="${pattern}" cx="${x}" cy="${y}" r="${r}"/>`
export const repeat = (count: number, draw: (i: number) => string) => Array.from({ length: count }, (_, i) => draw(i)).join('')
export const group = (transform: string, ...parts: string[]) => `<g transform="${transform}">${parts.join('')}</g>`

/** A round bar: dark edge, its colour, and a streak of light. */
export const tube = (colour: string, width: number, d: string) =>
  line(darker(colour, .45), width, d) + line(colour, width * .68, d) + line(lighter(colour, .5), width * .2, d)

/** Shades from top to bottom; fill with `url(#id)`. */
export function gradient(id: string, ...colours: string[]) {
  const stops = colours.map((colour, i) => `<stop offset="${i / (colours.length - 1)}" stop-color="${colour}"/>`).join('')
  return `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops}</linearGradient>`
}

/** The point at a part of the way between two others. */
export const between = ([x1, y1]: Point, [x2, y2]: Point, part: number): Point => [x1 + (x2 - x1) * part, y1 + (y2 - y1) * part]
/** The point at a distance and an angle in degrees: 0 is right, -90 is up. */
export const around = ([x, y]: Point, r: number, angle: number): Point =>
  [x + r * Math.cos(angle * Math.PI / 180), y + r * Math.sin(angle * Math.PI / 180)]
/** Points as the numbers of a path. */
export const path = (...points: Point[]) => points.map(([x, y]) => `${x.toFixed(1)} ${y.toFixed(1)}`).join(' ')
