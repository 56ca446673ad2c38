import { front, stack, type Page } from './stack/pageStack'

/** A new release takes the code of the old one away: the app has to start again before it can open what it hasn't loaded. */

/** The pages with work that must not be cut off: an order could be placed twice. */
const atWork: Page[] = []
let isDue = false

/** Gives what ends the work, to be called in a `finally`. */
export function holdRestart() {
  const page = front.value!
  atWork.push(page)
  return () => {
    atWork.splice(atWork.indexOf(page), 1)
    restartIfDue()
  }
}

/** A page that lies below waits for the one above it. One that has been left may still be sending. */
const onlyWaits = (page: Page) => page !== front.value && stack.includes(page)

function restartIfDue() {
  if (isDue && atWork.every(onlyWaits)) location.reload()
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
