import { afterEach, beforeEach, expect, test, vi } from 'vitest'

let throttle: typeof import('./common').throttle
let Debounce: typeof import('./common').Debounce
let ran: string[]

/** Calls at the given milliseconds, then the time at which each function ran. */
function play(calls: [at: number, call: (func: () => void) => void][], end = 10_000) {
  const started = Date.now()
  for (const [at, call] of calls) setTimeout(() => call(() => ran.push(`${at} at ${Date.now() - started}`)), at)
  vi.advanceTimersByTime(end)
  return ran
}

beforeEach(async () => {
  vi.useFakeTimers()
  vi.resetModules();
  ({ throttle, Debounce } = await import('./common'))
  ran = []
})
afterEach(() => vi.useRealTimers())

test('an accepted like blocks every other one for its wait, even when it had nothing to do', () => {
  expect(play([
    [0, func => throttle(func)],
    [1000, func => throttle(func, 10)],
    [3001, func => throttle(func)],
    [6002, () => throttle(undefined)],
    [7000, func => throttle(func)],
  ])).toEqual(['0 at 0', '3001 at 3001'])
})

test('a throttled call at the end of its wait is the first of the burst', () => {
  expect(play([0, 1000, 2000, 3500].map(at => [at, func => throttle(func, 3000, false)]))).toEqual(['0 at 3000', '3500 at 6500'])
})

test('of debounced calls the last one runs, wherever it comes from', () => {
  expect(play([0, 100, 200, 1000].map(at => [at, func => Debounce(func)]))).toEqual(['200 at 500', '1000 at 1300'])
})

test('debounced in front, only the first of a burst runs', () => {
  expect(play([0, 200, 400, 800].map(at => [at, func => Debounce(func, 300, true)]))).toEqual(['0 at 0', '800 at 800'])
})
