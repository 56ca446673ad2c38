/** What only fingers could do, done with a mouse. Loaded when there is one: phones do without. */

/** These hear fingers only, and are told of a mouse as if it were one. */
const deaf = '.van-image-preview, .picture-carousel, .van-picker-column, .van-swipe-cell, .van-field__clear, .van-index-bar__sidebar, .letter-bar'

/** What the button went down on, and where. A strip is pushed aside, and `scrolled` is where it lay. */
interface Press { target: Element; box: Element; isStrip: boolean; x: number; y: number; scrolled: number; isDrag?: boolean }
let press: Press | undefined
let wasDragged = false

/** More stands side by side than fits. */
function stripAt(target: Element) {
  for (let box: Element | null = target; box && !box.matches('.page-scroller'); box = box.parentElement) {
    if (box.scrollWidth > box.clientWidth && /auto|scroll/.test(getComputedStyle(box).overflowX)) return box
  }
}

const stop = (event: Event) => event.stopPropagation()

/** Nothing around the control hears of it: neither the swipe back nor tabs that a finger turns. */
function tell(box: Element, target: Element, type: string, clientX: number, clientY: number) {
  const finger = { identifier: 1, target, clientX, clientY }
  const event = new Event(type, { bubbles: true, cancelable: true })
  box.addEventListener(type, stop)
  target.dispatchEvent(Object.assign(event, { touches: type === 'touchend' ? [] : [finger], changedTouches: [finger] }))
  box.removeEventListener(type, stop)
}

function tellOf({ box, target, isStrip }: Press, type: string, { clientX, clientY }: MouseEvent) {
  if (!isStrip) tell(box, target, type, clientX, clientY)
}

function letGo(event: MouseEvent) {
  if (!press) return
  tellOf(press, 'touchend', event)
  wasDragged = Boolean(press.isDrag)
  press = undefined
}

const first = { capture: true }
addEventListener('pointerdown', event => {
  const { clientX: x, clientY: y } = event
  wasDragged = false
  if (event.pointerType !== 'mouse' || event.button || event.ctrlKey) return
  const target = event.target as Element
  const strip = stripAt(target)
  const box = strip ?? target.closest(deaf)
  if (!box) return
  press = { target, box, isStrip: box === strip, x, y, scrolled: box.scrollLeft }
  tellOf(press, 'touchstart', event)
}, first)
addEventListener('pointermove', event => {
  if (!press) return
  if (!event.buttons) return letGo(event)
  press.isDrag ||= Math.hypot(event.clientX - press.x, event.clientY - press.y) > 8
  if (press.isDrag && press.isStrip) press.box.scrollTo({ left: press.scrolled + press.x - event.clientX, behavior: 'instant' })
  tellOf(press, 'touchmove', event)
}, first)
addEventListener('pointerup', letGo, first)

// The browser would take a picture along or select text, and what has been dragged has not been tapped.
for (const type of ['dragstart', 'selectstart']) addEventListener(type, event => { if (press) event.preventDefault() }, first)
addEventListener('click', event => {
  if (wasDragged && event.detail) {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  wasDragged = false
}, first)

const wheel = '.van-picker-column'

/** To the next row of a picker's wheel, the next tab or the next picture. */
export function turn(control: Element, way: 1 | -1) {
  const track = control.querySelector('.van-swipe__track')
  if (track) {
    const [from, to] = [200, 200 - 100 * way]
    tell(track, track, 'touchstart', from, 0)
    tell(track, track, 'touchmove', to, 0)
    return tell(track, track, 'touchend', to, 0)
  }
  const chosen = control.querySelector(`${wheel}__item--selected`) ?? control
  const next = way > 0 ? chosen.nextElementSibling : chosen.previousElementSibling
  if (!(next instanceof HTMLElement)) return
  next.click()
  return next
}

let way = 0
addEventListener('wheel', ({ target, deltaY }) => {
  const control = (target as Element).closest(`${wheel}, .van-image-preview`)
  way = control ? way + deltaY : 0
  if (!control || Math.abs(way) < 30) return
  turn(control, way > 0 ? 1 : -1)
  way = 0
}, { capture: true, passive: true })
