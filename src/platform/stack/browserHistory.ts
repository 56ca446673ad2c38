import type { Page } from './pageStack'

/**
 * The browser's history follows the page stack: each page has an entry of its own, which knows its place, and an address
 * that opens it. Entries outlive a reload of the app, pages don't.
 */

export interface Entry {
  place: number
  /** There is no way back from the page. */
  isFirst?: boolean
  /** Lies above the entry of the same page. */
  isSpare?: boolean
}

export function addressOf({ path, query }: Pick<Page, 'path' | 'query'>) {
  const texts = new URLSearchParams(query).toString()
  return `#/${path}${texts && `?${texts}`}`
}

export function presentAddress() {
  const [path = '', texts = ''] = location.hash.replace(/^#\/?/, '').split(/\?(.*)/s)
  return { path, query: Object.fromEntries(new URLSearchParams(texts)) }
}

/** An address that was typed or assigned has no entry of ours yet. */
const ownEntry = () => history.state as Entry | null
export const presentEntry = () => ownEntry() ?? { place: 0 }

export const markEntry = (place: number) => history.replaceState({ ...ownEntry(), place }, '')

// A journey through the history takes effect later, so whatever follows waits for it.
let work = Promise.resolve()
let isTravelling = false

const travel = (steps: number) => new Promise<unknown>(resolve => {
  addEventListener('popstate', resolve, { once: true })
  setTimeout(resolve, 1000)
  history.go(steps)
})

/** Goes to the entry at a place and does the rest there. */
export function goToEntry(place: number, then = () => {}) {
  // Links that were followed in a framed web page lie between our entries: one journey may not get past them.
  let journeys = document.querySelector('iframe') ? 20 : 2
  const hasArrived = ({ place: present, isSpare }: Entry) => present === place && !isSpare
  work = work.then(async () => {
    isTravelling = true
    while (journeys-- && !hasArrived(presentEntry())) await travel(place - presentEntry().place || -1)
    isTravelling = false
    then()
  })
  return work
}

const entryOf = ({ place, isFirst }: Page): Entry => ({ place, isFirst })

export function addEntry(page: Page) {
  void goToEntry(page.place - 1, () => history.pushState(entryOf(page), '', addressOf(page)))
}

export function returnToEntry(page: Page) {
  void goToEntry(page.place, () => history.replaceState(entryOf(page), '', addressOf(page)))
}

/** A second one for the page in front, until the app goes to any other. */
export function addSpareEntry(page: Page) {
  void goToEntry(page.place, () => history.pushState({ ...entryOf(page), isSpare: true }, '', addressOf(page)))
}

/** Tells when the user has gone to another entry; one without a place is an address that was typed or assigned. */
export function onTravel(travelled: (place?: number) => void) {
  addEventListener('popstate', () => { if (!isTravelling) travelled(ownEntry()?.place) })
}
