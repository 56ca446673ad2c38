/** A new release takes the code of the old one away: the app has to start again before it can open what it hasn't loaded. */

/** Work that must not be cut off: an order could be placed twice. */
let underWay = 0
let isDue = false

/** Gives what ends the work, to be called in a `finally`. */
export function holdRestart() {
  underWay++
  return () => {
    underWay--
    restartIfDue()
  }
}

function restartIfDue() {
  if (isDue && !underWay) location.reload()
}

/** False when there is none: then it is the network that fails. */
export async function restartForNewRelease() {
  const entry = document.querySelector('script[src]')?.getAttribute('src')
  const start = await fetch('/', { cache: 'no-cache', signal: AbortSignal.timeout(10_000) })
    .then(reply => reply.ok ? reply.text() : '')
    .catch(() => '')
  isDue ||= Boolean(entry && start && !start.includes(entry))
  restartIfDue()
  return isDue
}
