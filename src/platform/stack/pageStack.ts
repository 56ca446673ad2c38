import { markRaw, reactive, shallowReactive, shallowRef, type Component } from 'vue'
import type { PagePath, PageWindow } from '../../pageTable'
import type { Entry } from './browserHistory'
import type { Found } from './findPage'
import { isTab, type TabPath } from './tabs'

/**
 * The pages that lie on each other. The bottom is a tab page as a rule, tab pages stay alive, and so does every page that
 * others cover.
 */

export type Query = Record<string, string>

type Hook = 'show' | 'hide' | 'reachBottom' | 'scroll' | 'retry' | 'back' | 'titleButton'

export interface Page {
  readonly key: number
  readonly path: PagePath
  readonly query: Query
  readonly component: Component
  readonly isTab: boolean
  /** The app was started again with it: there is no way back. */
  readonly isFirst: boolean
  /** By its address: the app was reloaded on it, or on a page above it, which may have left it something in the store. */
  readonly isReopened: boolean
  readonly window: PageWindow
  /** Of its entry in the browser's history. */
  place: number
  /** Not drawn: a page lies over it and has come to rest. */
  covered: boolean
  /** Closed for good, though still in sight while it slides out or another page slides over it. */
  closed: false | 'sliding' | 'under'
  readonly hooks: Record<Hook, Set<(scrollTop: number) => unknown>>
  /** The element that scrolls, once the page is drawn. */
  scroller?: HTMLElement
  /** Takes what the page hands back to its opener. */
  readonly answer: (result?: unknown) => void
}

/** Every page that is drawn, in the order in which they lie on each other. */
export const alive = shallowReactive<Page[]>([])
/** The pages that "back" goes through; the last is in front. */
export const stack: Page[] = []
export const front = shallowRef<Page>()

export const isInFront = (page: Page) => front.value === page

/** Milliseconds that a page takes to slide in or out; 0 where motion is not wanted. */
export const slide = matchMedia('(prefers-reduced-motion: no-preference)').matches ? 260 : 0

let keys = 0

export function createPage(path: PagePath, query: Query, found: Found, { place, isFirst = false }: Entry, answer?: Page['answer']) {
  return reactive<Page>({
    key: ++keys,
    path,
    // What a record lacks would come back from the address as the text "null".
    query: markRaw(Object.fromEntries(Object.entries(query).filter(([, value]) => value != null))),
    component: markRaw(found.component),
    isTab: isTab(path),
    isFirst,
    isReopened: !answer,
    window: { ...found.window },
    place,
    covered: false,
    closed: false,
    hooks: markRaw({ show: new Set(), hide: new Set(), reachBottom: new Set(), scroll: new Set(), retry: new Set(), back: new Set(), titleButton: new Set() }),
    answer: answer ?? (() => {}),
  })
}

export function run(page: Page | undefined, hook: Hook, scrollTop = 0) {
  return page ? [...page.hooks[hook]].map(callback => callback(scrollTop)) : []
}

// --- what is in front ----------------------------------------------------------------------------

let moves = 0

/** Begins a move that takes a while. The answer tells whether the user has gone elsewhere since. */
export function startMove() {
  const move = ++moves
  return () => move !== moves
}

/** What a page does when it comes back may take longer than showing it. */
export const afterPaint = (work: () => void) => requestAnimationFrame(() => setTimeout(work))

/** Draws the stack as it is now, with this page on top. */
export function show(page: Page) {
  const before = front.value
  if (stack.at(-1) !== page) stack.push(page)
  // Made anew on the way back, it lies under the page that slides out.
  if (!alive.includes(page)) alive.splice(before?.closed === 'sliding' ? alive.indexOf(before) : alive.length, 0, page)
  if (page === before) return
  moves++
  front.value = page
  page.covered = false
  if (before && !before.closed) run(before, 'hide')
  // A page that has just been made reports its first show itself, once it is drawn.
  if (page.scroller) afterPaint(() => { if (isInFront(page)) run(page, 'show') })
  if (slide && !page.scroller && !page.isTab) setTimeout(coverOthers, slide)
  else coverOthers()
}

/** Whatever lies under the front page needs no drawing. */
export function coverOthers() {
  for (const page of alive) if (!isInFront(page) && !page.closed) page.covered = true
}

/** A page has been drawn for the first time. */
export function isDrawn(page: Page, scroller: HTMLElement) {
  page.scroller = markRaw(scroller)
  if (isInFront(page)) run(page, 'show')
}

/** Shows what lies under the front page while a finger drags that away. */
export function uncoverBelow() {
  const below = stack.at(-2)
  if (below) below.covered = false
}

export function showTab(path: TabPath, found: Found, place: number) {
  closeFrom(0)
  const page = alive.find(other => other.path === path && !other.closed) ?? createPage(path, {}, found, { place })
  page.place = place
  show(page)
  return page
}

// --- closing -------------------------------------------------------------------------------------

/** Ends a page. The one in front stays in sight for as long as a page slides: itself, or the one that takes its place. */
function end(page: Page, how: 'sliding' | 'under') {
  page.closed = how
  if (slide && isInFront(page)) setTimeout(remove, slide, page)
  else remove(page)
}

function remove(page: Page) {
  const place = alive.indexOf(page)
  if (place >= 0) alive.splice(place, 1)
}

/** Takes the pages from this place of the stack on off it; the opener of the lowest gets `result`. */
export function closeFrom(index: number, result?: unknown) {
  stack.splice(index).forEach((page, i) => {
    if (!page.isTab) end(page, 'sliding')
    page.answer(i === 0 ? result : undefined)
  })
}

/** Ends the page in front for another one in its place, which then answers to its opener. */
export function makeRoom() {
  const page = stack.pop()!
  if (!page.isTab) end(page, 'under')
  return page
}

/** Closes everything, the tab pages included. */
export function closeAll() {
  closeFrom(0)
  for (const page of [...alive]) end(page, 'under')
}

// --- the way back --------------------------------------------------------------------------------

const dialogs = shallowReactive(new Set<{ page?: Page; close: () => void }>())
/** The uppermost one of the page in front. */
export const openDialog = () => [...dialogs].findLast(({ page }) => page === front.value)

/** While a dialog is open on a page, "back" closes the dialog. Gives the function that ends this. */
export function interceptBack(close: () => void, page = front.value) {
  const dialog = { page, close }
  dialogs.add(dialog)
  return () => { dialogs.delete(dialog) }
}

/** Lets an open dialog, then the page itself, take a press on "back". */
export function backIsTaken() {
  const dialog = openDialog()
  if (!dialog) return run(front.value, 'back').includes(true)
  dialogs.delete(dialog)
  dialog.close()
  return true
}
