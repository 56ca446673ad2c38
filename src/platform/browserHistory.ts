import type { Page } from './pageStack'

/**
 * The browser's history follows the page stack: each page has an entry of its own, which knows its place, and an address
 * that opens it.
 */

export function addressOf({ path, query }: Pick<Page, 'path' | 'query'>) {
  const texts = new URLSearchParams(query).toString()
  return `#/${path}${texts && `?${texts}`}`
}

export function presentAddress() {
  const [path = '', texts = ''] = location.hash.replace(/^#\/?/, '').split(/\?(.*)/s)
  return { path, query: Object.fromEntries(new URLSearchParams(texts)) }
}

const placeOfEntry = () => (history.state as { place?: number } | null)?.place

export const presentPlace = () => placeOfEntry() ?? 0

// A journey through the history takes effect later, so whatever follows waits for it.
let work = Promise.resolve()
let isTravelling = false

const travel = (steps: number) => new Promise<unknown>(resolve => {
  addEventListener('popstate', resolve, { once: true })
  setTimeout(resolve, 1000)
  history.go(steps)
})

export const markEntry = (place: number) => history.replaceState({ place }, '')

export function addEntry(page: Page) {
  work = work.then(() => history.pushState({ place: page.place }, '', addressOf(page)))
}

/** Makes a page's entry the present one again, whatever it led to before. */
export function returnToEntry(page: Page) {
  const { place } = page
  // Links that were followed in a framed web page lie between our entries: one journey may not get past them.
  let journeys = document.querySelector('iframe') ? 20 : 2
  work = work.then(async () => {
    isTravelling = true
    while (journeys-- && presentPlace() !== place) await travel(place - presentPlace())
    isTravelling = false
    history.replaceState({ place }, '', addressOf(page))
  })
}

/** Tells when the user has gone to another entry; one without a place is an address that was typed or assigned. */
export function onTravel(travelled: (place?: number) => void) {
  addEventListener('popstate', () => { if (!isTravelling) travelled(placeOfEntry()) })
}
