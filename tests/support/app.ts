import { fireEvent, within } from '@testing-library/dom'
import { createPinia } from 'pinia'
import { createApp, nextTick } from 'vue'
import { afterAll, afterEach, beforeAll, vi } from 'vitest'
import { app as backEnd } from '../../server/app'
import { seed } from '../../server/seed'
import { useClients, type Endpoint, type Id } from '../../src/api/endpoint'
import { userInfo } from '../../src/api/user'
import App from '../../src/App.vue'
import Home from '../../src/pages/index/index.vue'
import { sheets, shownToast } from '../../src/platform/dialogs'
import { resetFacilities } from '../../src/platform/facility'
import { setHome, setPages } from '../../src/platform/stack/findPage'
import { relaunch, startPages, switchTab } from '../../src/platform/pages'
import { closeAll, front as frontPage, run, type Query } from '../../src/platform/stack/pageStack'
import { forgetAll, store } from '../../src/platform/storage'
import { isTab } from '../../src/platform/stack/tabs'
import type { PagePath } from '../../src/pageTable'
import { request, talkRequest } from '../../src/request/request'
import { forgetAnswers } from '../../src/shared/record'
import { keepHandOffs, useStore } from '../../src/store'
import { FileRequest } from './fileRequest'
import { enter, enterAsPartner } from './phone'
import { FakeSight } from './sight'
import { FakeSocket } from './socket'
import './takenBack'

/**
 * The whole app against the real back end, both in memory: a page test opens a page as a user and looks at what it shows
 * and sends.
 */

interface Sent {
  path: string
  params: Record<string, string>
}

let requests: Sent[] = []
/** By name, as a browser keeps them. */
const cookies = new Map<string, string>()
const cookieHeader = () => [...cookies.values()].join('; ')
let waiting = 0
type Fault = 'offline' | { status?: number; body?: unknown }
const faults = new Map<string, Fault>()

const paramsOf = (body: BodyInit): Sent['params'] =>
  typeof body === 'string' ? JSON.parse(body) as Sent['params']
  : body instanceof URLSearchParams ? Object.fromEntries(body)
  : {}

/** Does an address belong to an endpoint, whatever values its path carries? */
const leadsTo = (path: string, address: string) => new RegExp(`${path.replace(/:\w+/g, '[^/]+')}$`).test(address)

async function throughMemory(input: string | URL | Request, init: RequestInit = {}): Promise<Response> {
  const url = new URL(String(input), location.origin)
  requests.push({ path: url.pathname, params: paramsOf(init.body ?? url.searchParams) })
  waiting++
  try {
    const fault = [...faults].find(([path]) => leadsTo(path, url.pathname))?.[1]
    if (fault === 'offline') throw new TypeError('Failed to fetch')
    if (fault) return Response.json(fault.body ?? null, { status: fault.status })
    const response = await backEnd.request(url.pathname + url.search, { ...init, headers: { ...init.headers as object, cookie: cookieHeader() } })
    for (const [pair, name = ''] of response.headers.getSetCookie().map(set => /^(\w+)=[^;]*/.exec(set)!)) cookies.set(name, pair)
    return response
  } finally {
    waiting--
  }
}

/** Lets the chat socket that the app has opened last reach the real service. */
export async function chatOpens() {
  FakeSocket.all.at(-1)!.reaches(cookieHeader())
  await calm()
}

const app = createApp(App).use(createPinia())
keepHandOffs()

beforeAll(() => {
  seed()
  vi.stubGlobal('fetch', throughMemory)
  vi.stubGlobal('XMLHttpRequest', FileRequest)
  vi.stubGlobal('WebSocket', FakeSocket)
  vi.stubGlobal('IntersectionObserver', FakeSight)
  useClients({ main: request, talk: talkRequest })
  setHome(Home)
  setPages(() => import('../../src/pageTable'))
  document.body.innerHTML = '<div id="app"></div>'
  app.mount('#app')
})

// What is still moving would look for its document after the test has taken it away.
afterAll(async () => {
  frontPage.value = undefined // and whoever wanted to leave it later doesn't
  app.unmount()
  await calm()
})

afterEach(async () => {
  vi.useRealTimers()
  await calm()
  cookies.clear() // signed in for the test alone, like the records behind it
  faults.clear()
  resetFacilities()
})

// Not the one of a test with fake timers.
const { setImmediate } = globalThis

/** Waits until every request has been answered, every page and sheet loaded, and all of it drawn. */
export async function calm() {
  for (let quiet = 0; quiet < 3; quiet = waiting ? 0 : quiet + 1) {
    await vi.dynamicImportSettled()
    if (vi.isFakeTimers()) vi.advanceTimersByTime(0) // what waits for the painting alone
    await new Promise(resolve => setImmediate(resolve))
    await nextTick()
  }
}

interface Who {
  as?: Id
  /** The record of a partner, to whose account the session has signed in, too. */
  partnerId?: Id
}

/** The app as it has just been started, signed in as `as`. */
async function start({ as, partnerId }: Who = {}) {
  forgetAll()
  cookies.clear()
  useStore().signedOut()
  useStore().$reset()
  forgetAnswers()
  FakeSocket.all = []
  for (const sheet of sheets.splice(0)) sheet.finish()
  shownToast.value = undefined
  if (as) {
    await enter({ id: as })
    store('userId', as)
    store('userInfo', JSON.stringify((await userInfo({ userId: as })).result.lbUser))
  }
  if (partnerId) {
    await enterAsPartner({ id: partnerId })
    store('partnerId', partnerId)
  }
  requests = []
}

/** Opens a page as if the app had just been started, signed in as `as`. */
export async function open(path: PagePath, query: Query = {}, who?: Who) {
  await start(who)
  await relaunch(path, query)
  if (isTab(path)) await switchTab(path)
  await calm()
}

/** The phone has ended the app and starts it again: the browser's history and what was stored are all that is left. */
export async function reload() {
  const stored = Object.entries(localStorage)
  closeAll()
  await calm()
  for (const [key, text] of stored) localStorage.setItem(key, text)
  useStore().$reset()
  forgetAnswers()
  await startPages()
  await calm()
}

/** Runs what only a page can use in an empty page, and hands it over. */
export async function inPage<Given>(setup: () => Given, who?: Who): Promise<Given> {
  await start(who)
  let given: Given
  setHome({ setup: () => { given = setup() }, render: () => null })
  await relaunch('pages/index/index')
  await calm()
  setHome(Home)
  return given!
}

/** The page in front. */
export const front = () => document.querySelector<HTMLElement>('.page[data-front]')!
export const screen = () => within(front())
export const shownPage = () => front().dataset.page

/** Taps what reads, or is labelled, like this: on the page in front, or on a sheet above it, which keeps taps from the page. */
export async function tap(text: string | HTMLElement) {
  fireEvent.click(typeof text === 'string' ? findTarget(text) : text)
  await calm()
}

function findTarget(text: string) {
  const all = within(document.body)
  const target = [...all.queryAllByLabelText(text), ...all.queryAllByText(text)].findLast(element => !element.closest('[inert], [aria-hidden=true], .page:not([data-front])'))
  if (!target) throw new Error(`nothing to tap reads "${text}": ${front().textContent}`)
  return target
}

export async function type(placeholder: string, text: string) {
  const input = screen().getByPlaceholderText(placeholder)
  fireEvent.input(input, { target: { value: text } })
  await calm()
}

/** Scrolls the page in front to its end. */
export async function toEnd() {
  run(frontPage.value, 'reachBottom')
  for (const sight of FakeSight.all) if (front().contains(sight.element!)) sight.comes()
  await calm()
}

/** What was sent to an endpoint since the page was opened, oldest first. */
export const sentTo = ({ path }: Pick<Endpoint<never, unknown>, 'path'>) =>
  requests.filter(sent => leadsTo(path, sent.path)).map(sent => sent.params)

/** From now until the end of the test this endpoint answers so; without a fault as always. */
export function fails({ path }: Pick<Endpoint<never, unknown>, 'path'>, fault?: Fault) {
  if (fault) faults.set(path, fault)
  else faults.delete(path)
}

export const refusal = (message: string, code = 500): Fault => ({ body: { code, message, result: null } })
