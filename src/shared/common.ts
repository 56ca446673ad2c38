/**
 * One throttle flag and one debounce timer for the whole app, on purpose: an accepted tap on any like button blocks
 * every other one until its wait is over, on whatever page.
 */

let throttled = false
let debounceTimer: ReturnType<typeof setTimeout> | undefined

export function throttle(func: unknown, wait = 3000, immediate = true) {
  if (throttled) return
  throttled = true
  if (immediate) call(func)
  setTimeout(() => {
    throttled = false
    if (!immediate) call(func)
  }, wait)
}

export function Debounce(func: unknown, wait = 300, immediate = false) {
  clearTimeout(debounceTimer)
  const quiet = debounceTimer === undefined
  // Only the leading mode empties the slot when the burst is over.
  debounceTimer = setTimeout(() => {
    if (immediate) debounceTimer = undefined
    else call(func)
  }, wait)
  if (immediate && quiet) call(func)
}

function call(func: unknown) {
  if (typeof func === 'function') func()
}
