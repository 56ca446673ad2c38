import { turn, wheel } from './mouse'
import { backIsTaken, openDialog } from './stack/pageStack'

/** What a computer's keyboard does beyond the browser: Escape closes, arrows turn, and Tab stays in what lies over the page. */

/** The controls have buttons that are none. */
const pressable = '.van-picker__confirm, [class^=van-]:is([role=button], [role=radio], [role=switch])'

/** The controls' read-only fields give the focus away: nobody would get past them. */
const unusable = '[class^=van-][readonly]'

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

/** To the next control in it, of which the wheel of a picker is one. */
function goOn(popup: HTMLElement, way: 1 | -1) {
  const stops = [...popup.querySelectorAll<HTMLElement>('a, button, input, textarea, [tabindex="0"]')]
    .filter(stop => stop.getClientRects().length && !stop.matches(`:disabled, ${unusable}, ${wheel}__item:not(${wheel}__item--selected)`))
  const here = stops.indexOf(document.activeElement as HTMLElement)
  stops.at(here < 0 && way < 0 ? -1 : (here + way) % stops.length)?.focus({ preventScroll: true })
}

/** Tabs beside the one in sight would come into it with the focus. */
function keepAside() {
  const others = document.querySelectorAll<HTMLElement>(`.van-tab__panel-wrapper[aria-hidden=true], ${unusable}`)
  for (const other of others) other.inert = true
  setTimeout(() => { for (const other of others) other.inert = false })
}

/** Gives what is left to do when the browser has nothing to do with the key. */
function meaning(key: string, way: 1 | -1) {
  const here = document.activeElement as HTMLElement
  const popup = openDialog() && openPopup()
  const page = document.querySelector<HTMLElement>('[data-front]')!
  const isLost = !popup && here.matches('body, .van-popup *')
  const turned = (control: Element) => () => turn(control, way)?.focus({ preventScroll: true })

  if (key === 'Tab') {
    if (popup) return () => goOn(popup, way)
    if (isLost) used.get(page)?.focus()
    keepAside()
  } else if (/Enter| /.test(key) && !isLost) {
    const button = here.closest(wheel) ? popup?.querySelector<HTMLElement>('.van-picker__confirm') : here
    if (button?.matches(pressable)) return () => button.click()
  } else if (/Left|Right/.test(key)) {
    const control = here.closest('[role=tab]') ?? popup?.closest('.van-image-preview')
    if (control) return turned(control)
    if (popup && here.closest(wheel)) return () => goOn(popup, way)
  } else if (isLost && /Up|Down|Home|End| /.test(key)) {
    // They would scroll the page that was clicked last, which lies below.
    const scroller = page.querySelector<HTMLElement>('.page-scroller')!
    scroller.tabIndex = -1
    scroller.focus({ preventScroll: true })
  } else if (/ArrowUp|ArrowDown/.test(key)) {
    const control = here.closest(wheel) ?? popup?.querySelector(wheel)
    if (control) return turned(control)
  }
}

export function pressed(event: KeyboardEvent) {
  const { key, shiftKey, altKey, ctrlKey, metaKey } = event
  if (altKey || ctrlKey || metaKey) return // the browser is asked for something
  const act = key === 'Escape' ? openDialog() && backIsTaken : meaning(key, shiftKey || /Left|Up/.test(key) ? -1 : 1)
  if (!act) return
  act()
  event.preventDefault()
}
addEventListener('keydown', pressed, { capture: true })
