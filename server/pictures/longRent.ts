import { bar, darker, disc, group, line, repeat, ring, type Point } from './pen.ts'

const yellow = '#f9db00'

const coin = (at: Point, size: number) => group(`translate(${at.join(' ')}) scale(${size})`,
  disc(darker(yellow, .25), [0, 8], 78), disc(yellow, [0, 0], 78), ring('#fff3a0', 7, [0, 0], 60),
  line('#5c4d00', 11, 'M-26-36 0-4 26-36M0-4V42M-24 4H24M-24 22H24'))

/** The more weeks, the less a day costs: rows of seven days, with the price above them. */
export const longRent = () => [
  bar('#fffbe6', 0, 0, 1400, 600, 0),
  repeat(4, week => group(`translate(${95 + week * 320} 0)`,
    repeat(4, row => repeat(7, day => bar(row <= week ? '#3a3e46' : '#efe9cc', day * 36, 506 - row * 38, 28, 28, 7))),
    coin([122, 230], 1.25 - week * 0.2))),
].join('')
