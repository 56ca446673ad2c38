import { watch } from 'vue'
import { isInFront, usePage } from './pages'

/**
 * A tap does what the finger meant. What has come under the finger since hears nothing of it: neither the page that has just
 * arrived nor the row that has moved up.
 */

/** Milliseconds in which a further tap is part of the last one, and in which nobody has seen yet that rows have moved. */
const together = 500
const unseen = 400
/** Pixels between two taps at one spot. */
const near = 12

let last: { at: number; x: number; y: number; control?: Element } = { at: -Infinity, x: 0, y: 0 }
let restsUntil = 0

const isBack = (control?: Element) => control?.matches('.title-bar-back') ?? false

/** A label passes its click on to its box, and the wheel of a picker turns on with each tap. */
function controlAt(target: Element) {
  const control = target.closest('.van-picker-column, button, a, label, [role=button], [role=tab]') ?? target
  return control instanceof HTMLLabelElement ? control.control ?? control : control
}

addEventListener('click', event => {
  const { detail, timeStamp: at, clientX: x, clientY: y } = event
  if (!detail) return // a key, or the app itself
  const control = controlAt(event.target as Element)
  const isFurther = at - last.at < together && Math.hypot(x - last.x, y - last.y) < near
  const rests = at < restsUntil && !isBack(control)
  const counts = !rests && (!isFurther || control === last.control || isBack(control) && isBack(last.control))
  last = { at, x, y, control: isFurther ? last.control : rests ? undefined : control }
  if (counts) return
  event.preventDefault()
  event.stopImmediatePropagation()
}, { capture: true })

/** Lets taps rest for a moment when a row has come to the place of another one, whoever moved it. Rows are told apart by their `key`. */
export function restWhenMoved<Row>(rows: () => readonly Row[], key: (row: Row) => unknown) {
  const page = usePage()
  watch(rows, (now, before) => {
    const hasMoved = now.some((row, place) => place < before.length && key(row) !== key(before[place]!))
    if (hasMoved && isInFront(page)) restsUntil = performance.now() + unseen
  }, { flush: 'post' })
}
