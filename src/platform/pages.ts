import {
  inject, markRaw, onScopeDispose, reactive, readonly, shallowReactive, shallowRef, type Component, type InjectionKey,
} from 'vue'
import type { PagePath, PageWindow } from '../pageTable'
import { toast } from './dialogs'
import { facility, type Facility } from './facility'

/**
 * The page stack. The bottom is a tab page as a rule, tab pages stay alive, and so does every page that others cover.
 * Each page has an address, and the browser's history follows the stack.
 */

export type { PagePath }

export type Query = Record<string, string>

type Hook = 'show' | 'hide' | 'reachBottom' | 'scroll' | 'back' | 'titleButton'

export interface Page {
  readonly key: number
  readonly path: PagePath
  readonly query: Query
  readonly component: Component
  readonly isTab: boolean
  readonly window: PageWindow
  /** Not drawn: a page lies over it and has come to rest. */
  covered: boolean
  /** Sliding out; no longer on the stack. */
  leaving: boolean
  readonly hooks: Record<Hook, Set<(scrollTop: number) => unknown>>
  /** The element that scrolls, once the page is drawn. */
  scroller?: HTMLElement
  readonly closed: (result?: unknown) => void
}

export const tabs = [
  { path: 'pages/index/index', text: '首页' },
  { path: 'pages/order/order', text: '订单' },
  { path: 'pages/message/message', text: '消息' },
  { path: 'pages/mine/mine', text: '我的' },
] as const

export type TabPath = typeof tabs[number]['path']

const isTab = (path: string): path is TabPath => tabs.some(tab => tab.path === path)

/** Every page that is alive, in the order in which they lie on each other. */
export const alive = shallowReactive<Page[]>([])
/** The pages that "back" goes through; the last is in front. */
const stack: Page[] = []
const front = shallowRef<Page>()
export const topPage = readonly(front)

/** Milliseconds that a page takes to slide in or out; 0 where motion is not wanted. */
export const slide = globalThis.matchMedia?.('(prefers-reduced-motion: no-preference)').matches ? 260 : 0

// --- finding a page ------------------------------------------------------------------------------

let home: Component | undefined
/** The first screen travels with the entry; every other page is loaded when it is needed. */
export function setHome(component: Component) {
  home = component
}

const table = () => import('../pageTable')
const own: PageWindow = { navigationStyle: 'custom' }

interface Found {
  window: PageWindow
  component: Component
}

async function find(path: string): Promise<Found | undefined> {
  if (path === tabs[0].path && home) return { window: own, component: home }
  try {
    const { pageTable, pageFiles } = await table()
    if (!Object.hasOwn(pageTable, path)) return undefined
    const load = pageFiles[`./${path}.vue`]
    if (load) return { window: pageTable[path as PagePath], component: (await load()).default }
    toast('暂未开放')
  } catch (error) { // the code of the page didn't arrive
    console.warn(`could not load ${path}`, error)
    toast('网络连接失败')
  }
  return undefined
}

// Not every browser tells when it is idle.
const idle = () => new Promise<unknown>(resolve => 'requestIdleCallback' in globalThis ? requestIdleCallback(resolve) : setTimeout(resolve, 50))

/** Loads the code of pages before they are asked for, one by one whenever the phone has nothing else to do. */
export async function preloadPages(start: string) {
  const { pageFiles } = await table()
  for (const [file, load] of Object.entries(pageFiles)) {
    if (!file.startsWith(`./${start}`)) continue
    await idle()
    await load()
  }
}

// --- the stack -----------------------------------------------------------------------------------

let keys = 0

function create(path: PagePath, query: Query, found: Found, closed: Page['closed'] = () => {}) {
  return reactive<Page>({
    key: ++keys,
    path,
    query: markRaw(query),
    component: markRaw(found.component),
    isTab: isTab(path),
    window: { ...found.window },
    covered: false,
    leaving: false,
    hooks: markRaw({ show: new Set(), hide: new Set(), reachBottom: new Set(), scroll: new Set(), back: new Set(), titleButton: new Set() }),
    closed,
  })
}

export function run(page: Page | undefined, hook: Hook, scrollTop = 0) {
  return page ? [...page.hooks[hook]].map(callback => callback(scrollTop)) : []
}

/** Draws the stack as it is now: the front page shows, whatever it hides hides. */
function settle() {
  const before = front.value
  const page = stack.at(-1)
  if (!page || page === before) return
  front.value = page
  page.covered = false
  if (before && alive.includes(before)) run(before, 'hide')
  // A page that has just been made reports its first show itself, once it is drawn.
  if (page.scroller) run(page, 'show')
  if (slide && page.scroller === undefined && !page.isTab) setTimeout(coverOthers, slide)
  else coverOthers()
}

/** Whatever lies under the front page needs no drawing. */
export function coverOthers() {
  for (const other of alive) if (other !== front.value && !other.leaving) other.covered = true
}

/** A page has been drawn for the first time. */
export function isDrawn(page: Page, scroller: HTMLElement) {
  page.scroller = markRaw(scroller)
  if (isInFront(page)) run(page, 'show')
}

/** Shows what lies under the front page while a finger drags that away. */
export function uncoverBelow(page: Page) {
  const below = page === front.value ? stack.at(-2) : undefined
  if (below) below.covered = false
  return below !== undefined
}

function push(page: Page) {
  stack.push(page)
  if (!alive.includes(page)) alive.push(page)
}

/** Closed for good, though still in sight while another page slides over them. */
const gone = new WeakSet<Page>()

function bury(page: Page) {
  const place = alive.indexOf(page)
  if (place >= 0) alive.splice(place, 1)
}

/**
 * Takes pages off the stack; the opener of the lowest gets `result`. The one in front stays in sight for as long as a
 * page slides: `out` with its own movement, or under the page that takes its place.
 */
function close(count: number, result?: unknown, out = false) {
  stack.splice(Math.max(stack.length - count, 0)).forEach((page, i) => {
    page.leaving = out
    gone.add(page)
    if (page === front.value && slide) setTimeout(() => bury(page), slide)
    else bury(page)
    page.closed(i === 0 ? result : undefined)
  })
}

/** Closes everything but the tab pages, which stay alive. */
function closeAboveTabs() {
  const root = stack[0]
  if (root?.isTab) stack.shift()
  close(Infinity, undefined, true)
}

// --- the browser's history -----------------------------------------------------------------------

const addressOf = ({ path, query }: Pick<Page, 'path' | 'query'>) => {
  const texts = new URLSearchParams(query).toString()
  return `#/${path}${texts && `?${texts}`}`
}

function parse(hash: string) {
  const [path = '', texts = ''] = hash.replace(/^#\/?/, '').split(/\?(.*)/s)
  return { path, query: Object.fromEntries(new URLSearchParams(texts)) }
}

/** How many entries of this app lie before the present one. */
let position = 0
let arrived: (() => void) | undefined
// Going back in history takes effect later, so whatever follows waits for it.
let historyWork = Promise.resolve()

function inHistory(work: () => void | Promise<void>) {
  historyWork = historyWork.then(work)
}

const add = (page: Page) => inHistory(() => history.pushState({ position: ++position }, '', addressOf(page)))

const replace = (page: Page) => inHistory(() => history.replaceState({ position }, '', addressOf(page)))

/** Back to this many entries of ours, by one journey. */
const travelTo = (wanted: number) => new Promise<void>(resolve => {
  const given = setTimeout(resolve, 1000)
  arrived = () => {
    clearTimeout(given)
    resolve()
  }
  history.go(wanted - presentPosition())
})

const presentPosition = () => (history.state as { position?: number } | null)?.position ?? 0

function retreat(count: number) {
  // Links that were followed in a framed web page lie between our entries: one journey may not get past them.
  let journeys = document.querySelector('iframe') ? 20 : 1
  inHistory(async () => {
    position = Math.max(position - count, 0)
    while (journeys-- && presentPosition() > position) await travelTo(position)
    arrived = undefined
  })
}

const blockers: (() => void)[] = []

/** While a dialog is open, "back" closes the dialog. Gives the function that ends this. */
export function interceptBack(closeDialog: () => void) {
  blockers.push(closeDialog)
  return () => {
    const place = blockers.lastIndexOf(closeDialog)
    if (place >= 0) blockers.splice(place, 1)
  }
}

/** Lets an open dialog, then the page itself, take a press on "back". */
function backIsTaken() {
  const closeDialog = blockers.pop()
  closeDialog?.()
  return closeDialog !== undefined || run(front.value, 'back').includes(true)
}

async function travelled({ state }: PopStateEvent) {
  if (arrived) return arrived()
  const target = (state as { position?: number } | null)?.position
  if (target === undefined) { // an address typed or assigned
    history.replaceState({ position: ++position }, '')
    return show(parse(location.hash))
  }
  const steps = position - target
  if (steps > 0 && backIsTaken()) return history.go(steps)
  position = target
  if (steps > 0 && steps < stack.length) {
    close(steps, undefined, true)
    settle()
  } else if (steps !== 0) {
    await show(parse(location.hash), steps > 0)
  }
}

/** Shows an address without a new entry in the history. */
async function show({ path, query }: { path: string; query: Query }, alone = false) {
  const found = await find(path)
  if (!found) return stack.length ? undefined : switchTab(tabs[0].path)
  if (isTab(path)) return showTab(path, found)
  if (alone) closeAboveTabs()
  push(create(path as PagePath, query, found))
  settle()
}

function showTab(path: TabPath, found: Found) {
  closeAboveTabs()
  const page = alive.find(other => other.path === path && !gone.has(other)) ?? create(path, {}, found)
  push(page)
  settle()
  return page
}

/** Opens the app at the address that it was called with, the home tab as a rule. */
export async function startPages() {
  addEventListener('popstate', event => void travelled(event))
  document.addEventListener('visibilitychange', () => run(front.value, document.hidden ? 'hide' : 'show'))
  position = (history.state as { position?: number } | null)?.position ?? 0
  history.replaceState({ position }, '')
  const start = parse(location.hash)
  await show(start.path ? start : { path: tabs[0].path, query: {} })
}

// --- what pages call -----------------------------------------------------------------------------

let opening = ''

type OpenPage = (<Result = undefined>(path: PagePath, query?: Query) => Promise<Result | undefined>)
  & Facility<[path: PagePath, query?: Query], Promise<unknown>>

/**
 * Opens a page on top and gives what it hands back when it closes. A second tap while the page is still being loaded
 * opens nothing; neither does a path without a page.
 */
export const openPage = facility(async (path: PagePath, query: Query = {}) => {
  const address = addressOf({ path, query })
  if (opening === address || isTab(path)) return undefined
  opening = address
  const found = await find(path)
  opening = ''
  if (!found) return undefined
  return new Promise(closed => {
    const page = create(path, query, found, closed)
    push(page)
    add(page)
    settle()
  })
}) as OpenPage

/** Puts a page in the place of the one in front. */
export async function replacePage(path: PagePath, query: Query = {}) {
  const found = await find(path)
  if (!found) return
  close(1)
  const page = create(path, query, found)
  push(page)
  replace(page)
  settle()
}

/** Closes everything, tab pages included, and starts again from this page. */
export async function relaunch(path: PagePath, query: Query = {}) {
  const found = await find(path)
  if (!found) return
  close(Infinity)
  for (const page of [...alive]) if (page.isTab && page !== front.value) bury(page)
  const page = create(path, query, found)
  push(page)
  retreat(Infinity)
  replace(page)
  settle()
}

/** Closes the pages above the tabs and shows a tab. */
export async function switchTab(path: TabPath) {
  const found = await find(path)
  if (!found) return
  const page = showTab(path, found)
  retreat(Infinity)
  replace(page)
}

/** Closes pages; the opener of the lowest of them gets `result`. */
export function goBack(count = 1, result?: unknown) {
  const steps = Math.min(count, stack.length - 1)
  if (steps > 0) {
    close(steps, result, true)
    retreat(steps)
    settle()
  } else if (front.value && !front.value.isTab) {
    void switchTab(tabs[0].path) // opened by its address: nothing lies below
  }
}

/** The back arrow, the back key and the back-swipe: a dialog or the page may take it. */
export function pressBack() {
  if (!backIsTaken()) goBack()
}

// --- badges of the tab bar -----------------------------------------------------------------------

const badges = reactive<Record<number, string>>({})
export const tabBadges = readonly(badges)

/** An empty text removes the badge. */
export function setTabBadge(index: number, text: string) {
  badges[index] = text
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

function hook(name: Hook, callback: (scrollTop: number) => unknown) {
  const callbacks = usePage().hooks[name]
  callbacks.add(callback)
  onScopeDispose(() => callbacks.delete(callback))
}

/** Each time the page comes to the front, the first time included, and when the app comes back with it. */
export const onShow = (callback: () => unknown) => hook('show', callback)
export const onHide = (callback: () => unknown) => hook('hide', callback)
export const onReachBottom = (callback: () => unknown) => hook('reachBottom', callback)
export const onPageScroll = (callback: (scrollTop: number) => unknown) => hook('scroll', callback)
/** Answer true to keep the page. */
export const onBackPress = (callback: () => boolean) => hook('back', callback)
export const onTitleButton = (callback: () => unknown) => hook('titleButton', callback)

export const isInFront = (page: Page) => front.value === page

