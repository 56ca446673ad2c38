import { inject, onScopeDispose, readonly, watch, type InjectionKey } from 'vue'
import type { PagePath } from '../pageTable'
import { addEntry, addSpareEntry, goToEntry, markEntry, onTravel, presentAddress, presentEntry, returnToEntry } from './stack/browserHistory'
import { facility, type Facility } from './facility'
import { findPage } from './stack/findPage'
import {
  backIsTaken, closeAll, closeFrom, createPage, front, makeRoom, openDialog, run, show, showTab, stack, startMove, type Page, type Query,
} from './stack/pageStack'
import { isTab, tabs, type TabPath } from './stack/tabs'

/** What pages call: to go elsewhere, and to learn what happens to them. */

export { isInFront, type Page, type Query } from './stack/pageStack'

export const topPage = readonly(front)

// --- going elsewhere -----------------------------------------------------------------------------

type OpenPage = (<Result = undefined>(path: PagePath, query?: Query) => Promise<Result | undefined>)
  & Facility<[path: PagePath, query?: Query], Promise<unknown>>

/**
 * Opens a page on top and gives what it hands back when it closes. Of several taps while pages are being loaded the last
 * one counts; a path without a page opens nothing.
 */
export const openPage = facility(async (path: PagePath, query: Query = {}) => {
  if (isTab(path)) return undefined
  const isOutdated = startMove()
  const found = await findPage(path)
  const below = front.value // none once the app has ended
  if (!found || !below || isOutdated()) return undefined
  return new Promise(answer => {
    const page = createPage(path, query, found, { place: below.place + 1 }, answer)
    show(page)
    addEntry(page)
  })
}) as OpenPage

/** Shows a page that has an entry in the history. */
function comeTo(page: Page) {
  show(page)
  returnToEntry(page)
}

/** Puts a page in the place of the one in front; what it hands back goes to the opener of that one. */
export async function replacePage(path: PagePath, query: Query = {}) {
  const isOutdated = startMove()
  const found = await findPage(path)
  if (!found || isOutdated()) return
  const { place, answer } = makeRoom()
  comeTo(createPage(path, query, found, { place }, answer))
}

let restarts = 0

/** Closes everything, tab pages included, and starts again from this page, whatever the user has done meanwhile. */
export async function relaunch(path: PagePath, query: Query = {}) {
  const restart = ++restarts
  const found = await findPage(path)
  if (!found || restart !== restarts) return
  closeAll()
  const page = createPage(path, query, found, { place: 0, isFirst: true }, () => {})
  // A new entry ends those ahead: "forward" would open the closed pages again.
  addSpareEntry(page)
  comeTo(page)
}

/** Closes the pages above the tabs and shows a tab. */
export async function switchTab(path: TabPath) {
  const isOutdated = startMove()
  const found = await findPage(path)
  if (found && !isOutdated()) returnToEntry(showTab(path, found, 0))
}

/** Closes pages; the opener of the lowest of them gets `result`. After a reload of the app it is opened anew instead. */
export async function goBack(count = 1, result?: unknown) {
  const from = front.value!
  const bottom = stack[0]!
  const place = Math.max(from.place - count, bottom.isTab ? bottom.place : 0)
  if (place === from.place) return from.isTab ? undefined : switchTab(tabs[0].path) // opened by its address: nothing lies below
  const index = stack.findIndex(page => page.place === place)
  if (index < 0) { // only the browser's history still knows it
    await goToEntry(place)
    return openAddress(place)
  }
  closeFrom(index + 1, result)
  comeTo(stack[index]!)
}

/** The back arrow, the back key and the back-swipe: a dialog or the page may take it. */
export async function pressBack() {
  if (!backIsTaken()) await goBack()
}

// --- the browser's own ways ----------------------------------------------------------------------

/** Opens the app at the address that it was called with, the home tab as a rule. */
export async function startPages() {
  onTravel(place => void travelled(place))
  document.addEventListener('visibilitychange', () => run(front.value, document.hidden ? 'hide' : 'show'))
  // On the first page "back" would leave the app: with one entry more it closes a dialog instead.
  watch([front, openDialog], ([page, dialog]) => {
    if (page?.place === 0) (dialog ? addSpareEntry : returnToEntry)(page)
  })
  if (presentAddress().path) await openAddress(presentEntry().place)
  if (!front.value) await switchTab(tabs[0].path)
}

/** The user has pressed the browser's "back" or "forward", or typed an address, which has no place yet. */
async function travelled(place?: number) {
  const from = front.value
  if (!from) return
  if (place === undefined) return openAddress(from.place + 1)
  // The entry more has the same place.
  if ((place < from.place || (place === from.place && openDialog())) && backIsTaken()) return returnToEntry(from)
  const index = stack.findIndex(page => page.place === place)
  if (index < 0) return openAddress(place)
  closeFrom(index + 1)
  comeTo(stack[index]!)
}

/** Shows the page of the present address on those whose entries lie before it. */
async function openAddress(place: number) {
  markEntry(place)
  const entry = presentEntry()
  const { path, query } = presentAddress()
  const isOutdated = startMove()
  const found = await findPage(path)
  if (isOutdated()) return
  if (!found) return front.value && returnToEntry(front.value)
  if (isTab(path)) return returnToEntry(showTab(path, found, place))
  closeFrom(stack.filter(page => page.place < place).length)
  comeTo(createPage(path as PagePath, query, found, entry))
}

// --- inside a page -------------------------------------------------------------------------------

export const pageKey: InjectionKey<Page> = Symbol('page')

/** The page that the calling component belongs to. */
export function usePage() {
  const page = inject(pageKey)
  if (!page) throw new Error('only a page has this')
  return page
}

/** The texts that the page was opened with. Any of them may be missing: addresses are typed by hand, too. */
export const pageQuery = <Keys extends string>() => usePage().query as Partial<Record<Keys, string>>

export const setTitle = (page: Page, text: string) => {
  page.window.navigationBarTitleText = text
}

function hook(name: keyof Page['hooks'], callback: (scrollTop: number) => unknown) {
  const callbacks = usePage().hooks[name]
  callbacks.add(callback)
  onScopeDispose(() => callbacks.delete(callback))
}

/** Each time the page comes to the front, the first time included, and when the app comes back with it. */
export const onShow = (callback: () => unknown) => hook('show', callback)
/** Each time another page covers it or the app goes away with it; not when it closes. */
export const onHide = (callback: () => unknown) => hook('hide', callback)
export const onReachBottom = (callback: () => unknown) => hook('reachBottom', callback)
export const onPageScroll = (callback: (scrollTop: number) => unknown) => hook('scroll', callback)
/** Another try for one thing on the page is one for all: whatever has failed there asks again. */
export const onRetry = (callback: () => unknown) => hook('retry', callback)
export const retry = () => void run(front.value, 'retry')
/** Answer true to keep the page. */
export const onBackPress = (callback: () => boolean) => hook('back', callback)
export const onTitleButton = (callback: () => unknown) => hook('titleButton', callback)
