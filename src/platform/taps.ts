import { nextTick, watch } from 'vue'
import { isInFront, topPage, usePage } from './pages'
import { openDialog } from './stack/pageStack'

/**
 * A tap does what the finger meant. What has come under the finger since hears nothing of it: neither the page or dialog that
 * has just arrived nor the row that has moved up.
 */

/** Milliseconds in which a further tap is part of the last one, and in which nobody has seen yet what has come or moved. */
const together = 500
const unseen = 400
/** Pixels between two taps at one spot. A finger that has waited for something doesn't come back as exactly. */
const near = 12
const aboutThere = 30
/** The wheel of a picker is one: it turns on with each tap. */
const controls = '.van-picker-column, button, a, label, input, article, [role=link], [role=button]:not(li), [role=tab], [role=switch]'

let last: { at: number; x: number; y: number; control?: Element } = { at: 0, x: -Infinity, y: 0 }
/** Where all controls of a page, and what scrolls them, stood before its rows moved. */
let stood = new WeakMap<Element, string>()
let restsUntil = 0

const isBack = (control?: Element) => control?.matches('[aria-label=返回]') ?? false
function placeOf(element: Element) {
  const { x, y } = element.getBoundingClientRect()
  return `${x} ${y}`
}

/** A label passes its click on to its box. */
function controlAt(target: Element) {
  const control = target.closest(controls) ?? target
  return control instanceof HTMLLabelElement ? control.control ?? control : control
}

// A field takes the focus, and opens the keyboard, before the click.
for (const type of ['mousedown', 'click'] as const) addEventListener(type, event => {
  const { detail, timeStamp: at, clientX: x, clientY: y } = event
  if (!detail) return // a key, or the app itself
  const control = controlAt(event.target as Element)
  const isUnseen = at < restsUntil
  const isFurther = (isUnseen || at - last.at < together) && Math.hypot(x - last.x, y - last.y) < (isUnseen ? aboutThere : near)
  const hasMoved = isUnseen && stood.has(control.closest('.page-scroller')!) && stood.get(control) !== placeOf(control)
  const counts = !hasMoved && (!isFurther || control === last.control || isBack(control) && isBack(last.control))
  if (type === 'click') last = { at, x, y, control: isFurther ? last.control : control }
  if (counts) return
  event.preventDefault()
  event.stopImmediatePropagation()
}, { capture: true })

// On a card that is a link, Enter is a tap: all of them hear it here. Held down it is still one tap, or it would answer the
// question that it has opened.
addEventListener('keydown', event => {
  const target = event.target as HTMLElement
  // It only chooses or gives up a Chinese word. Safari tells so by the code alone.
  if (event.keyCode === 229) return event.stopImmediatePropagation()
  if (event.key !== 'Enter') return
  if (event.repeat && !target.matches(':read-write')) {
    event.preventDefault()
    event.stopImmediatePropagation()
  } else if (target.matches('[role=link]')) target.click()
}, { capture: true })

/** Lets taps at the spot of the last one rest for a moment: something else lies there now. */
export async function restHere() {
  stood = new WeakMap()
  await nextTick() // drawing it takes a while
  restsUntil = performance.now() + unseen
}
watch([topPage, openDialog], restHere)

/**
 * Lets taps on what has moved rest for a moment when a row comes to the place of another one, whoever moved it. Rows are told
 * apart by their `key`.
 */
export function restWhenMoved<Row>(rows: () => readonly Row[], key: (row: Row) => unknown) {
  const page = usePage()
  watch(rows, (now, before) => {
    const { scroller } = page
    const hasMoved = now.some((row, place) => place < before.length && key(row) !== key(before[place]!))
    if (!hasMoved || !scroller || !isInFront(page)) return
    const at = performance.now()
    if (at >= restsUntil || !stood.has(scroller)) {
      stood = new WeakMap([scroller, ...scroller.querySelectorAll(controls)].map(element => [element, placeOf(element)]))
    }
    restsUntil = at + unseen
  }) // before they are drawn anew
}
