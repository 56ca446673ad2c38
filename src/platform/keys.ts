import { turn } from './mouse'
import { backIsTaken, openDialog } from './stack/pageStack'

/** What a computer's keyboard does beyond the browser: Escape closes, arrows turn, and Tab stays in what lies over the page. */

const column = '.van-picker-column'

/** The controls have buttons that are none. */
const pressable = '.van-picker__confirm, [class^=van-]:is([role=button], [role=radio], [role=switch])'

/** What was used last on each page: there the keyboard goes on when nothing covers the page any more. */
const used = new WeakMap<Element, HTMLElement>()
for (const type of ['pointerdown', 'focusin']) addEventListener(type, ({ target }) => {
  const control = target as HTMLElement
  const page = control.closest('.page')
  if (page && !control.closest('.van-popup')) used.set(page, control)
})

// A row's hidden button comes into sight with the focus, and goes with it.
addEventListener('focusout', ({ target }) => (target as Element).closest('.van-swipe-cell')?.scrollTo(0, 0))

/** The uppermost one in sight. */
const openPopup = () => [...document.querySelectorAll<HTMLElement>('#app > .van-popup, [data-front] .van-popup')]
  .findLast(popup => popup.getClientRects().length)

/** The wheel of a picker is one stop. */
function goOn(popup: HTMLElement, way: 1 | -1) {
  const stops = [...popup.querySelectorAll<HTMLElement>('a, button, input, textarea, [tabindex="0"]')]
    .filter(stop => stop.getClientRects().length && !stop.matches(`:disabled, ${column}__item:not(${column}__item--selected)`))
  const here = stops.indexOf(document.activeElement as HTMLElement)
  stops.at(here < 0 && way < 0 ? -1 : (here + way) % stops.length)?.focus({ preventScroll: true })
  return true
}

/** Tabs beside the one in sight would come into it with the focus. */
function keepTabsAside() {
  const panels = document.querySelectorAll<HTMLElement>('.van-tab__panel-wrapper[aria-hidden=true]')
  for (const panel of panels) panel.inert = true
  setTimeout(() => { for (const panel of panels) panel.inert = false })
}

/** True when the browser has nothing left to do. */
function act(key: string, way: 1 | -1) {
  const here = document.activeElement as HTMLElement
  const popup = openDialog() && openPopup()
  if (key === 'Tab' && !popup) {
    if (here.matches('body, .van-popup *')) used.get(document.querySelector('[data-front]')!)?.focus()
    keepTabsAside()
    return false
  }

  if (key === 'Enter' || key === ' ') {
    const button = here.closest(column) ? popup?.querySelector<HTMLElement>('.van-picker__confirm') : here
    if (!button?.matches(pressable)) return false
    button.click()
    return true
  }
  const isAside = /Left|Right/.test(key)
  const control = isAside ? here.closest('[role=tab]') ?? popup?.closest('.van-image-preview')
    : /Up|Down/.test(key) && (here.closest(column) ?? popup?.querySelector(column))
  if (control) {
    turn(control, way)?.focus({ preventScroll: true })
    return true
  }
  return Boolean(popup && (key === 'Tab' || isAside && here.closest(column)) && goOn(popup, way))
}

export function pressed(event: KeyboardEvent) {
  const { key, shiftKey, isComposing } = event
  if (isComposing) return // a Chinese word is being typed
  if (key === 'Escape' && openDialog()) backIsTaken()
  else if (act(key, shiftKey || /Left|Up/.test(key) ? -1 : 1)) event.preventDefault()
}
addEventListener('keydown', pressed, { capture: true })
