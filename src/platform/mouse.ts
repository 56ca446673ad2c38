import './mouse.css'

/** What only fingers could do, done with a mouse. Loaded when there is one: phones do without. */

/** These hear fingers only, and are told of a mouse as if it were one. */
const deaf = '.van-image-preview, .picture-carousel, .van-picker-column, .van-swipe-cell, .van-field__clear, .van-index-bar__sidebar, .letter-bar'

/** Pixels that a mouse may move during a click. */
const still = 8

interface Drag { move: (to: MouseEvent) => void; end: (at: MouseEvent) => void; keepsFocus?: boolean }
let drag: Drag | undefined
let start: MouseEvent | undefined
let hasMoved = false

/** More stands side by side than fits. */
function stripAt(target: HTMLElement) {
  for (let box: HTMLElement | null = target; box && !box.matches('.page-scroller'); box = box.parentElement) {
    if (box.scrollWidth > box.clientWidth && /auto|scroll/.test(getComputedStyle(box).overflowX)) return box
  }
}

let atRest: ReturnType<typeof setTimeout>

/** One of pictures comes to rest on one of them. */
function push(strip: HTMLElement, { clientX: from }: MouseEvent): Drag {
  const { scrollLeft: before, clientWidth: width, style } = strip
  // Switched off by the push before, it is still one of pictures.
  const snaps = Boolean(style.scrollSnapType) || getComputedStyle(strip).scrollSnapType !== 'none'
  return {
    move({ clientX }) {
      if (snaps) {
        clearTimeout(atRest)
        style.scrollSnapType = 'none'
      }
      strip.scrollTo({ left: before + from - clientX, behavior: 'instant' })
    },
    end({ clientX }) {
      if (!snaps || !hasMoved) return
      const round = clientX < from ? Math.ceil : Math.floor
      strip.scrollTo({ left: round(strip.scrollLeft / width) * width, behavior: 'smooth' })
      atRest = setTimeout(() => { style.scrollSnapType = '' }, 1000) // not every browser tells when it has come to rest
    },
  }
}

const isAway = ({ clientX, clientY }: MouseEvent) => start !== undefined && Math.hypot(clientX - start.clientX, clientY - start.clientY) > still

const stop = (event: Event) => event.stopPropagation()

/** Nothing around the control hears of it: neither the swipe back nor tabs that a finger turns. */
function tell(control: Element, target: Element, type: string, { clientX, clientY }: { clientX: number; clientY: number }) {
  const finger = { identifier: 1, target, clientX, clientY }
  const touch = Object.assign(new Event(type, { bubbles: true, cancelable: true }), {
    touches: type === 'touchend' ? [] : [finger], changedTouches: [finger],
  })
  control.addEventListener(type, stop)
  target.dispatchEvent(touch)
  control.removeEventListener(type, stop)
  return touch
}

function touch(control: Element, target: Element, at: MouseEvent): Drag {
  const { defaultPrevented: keepsFocus } = tell(control, target, 'touchstart', at)
  return {
    keepsFocus,
    move: to => tell(control, target, 'touchmove', to),
    end: to => tell(control, target, 'touchend', to),
  }
}

function letGo(event: MouseEvent) {
  drag?.end(event)
  drag = undefined
}

const first = { capture: true }
addEventListener('pointerdown', event => {
  hasMoved = false
  start = event
  if (event.pointerType !== 'mouse' || event.button || event.ctrlKey) return
  const target = event.target as HTMLElement
  const strip = stripAt(target)
  const control = target.closest(deaf)
  drag = strip ? push(strip, event) : control ? touch(control, target, event) : undefined
}, first)
addEventListener('pointermove', event => {
  if (!drag) return
  if (!event.buttons) return letGo(event) // outside the window
  hasMoved ||= isAway(event)
  if (hasMoved) drag.move(event)
}, first)
addEventListener('pointerup', letGo, first)
addEventListener('mousedown', event => { if (drag?.keepsFocus) event.preventDefault() }, first)

// The browser would take a picture along or select text.
for (const type of ['dragstart', 'selectstart']) addEventListener(type, event => { if (drag) event.preventDefault() }, first)
// What has been dragged, or its text selected, has not been clicked.
addEventListener('click', event => {
  if (!event.detail || !hasMoved && (getSelection()?.isCollapsed !== false || !isAway(event))) return
  event.preventDefault()
  event.stopImmediatePropagation()
}, first)

export const wheel = '.van-picker-column'

/** To the next row of a picker's wheel, the next tab or the next picture. */
export function turn(control: Element, way: 1 | -1) {
  const track = control.querySelector('.van-swipe__track')
  if (track) {
    const to = { clientX: 200 - 100 * way, clientY: 0 }
    tell(track, track, 'touchstart', { clientX: 200, clientY: 0 })
    tell(track, track, 'touchmove', to)
    tell(track, track, 'touchend', to)
    return
  }
  const chosen = control.querySelector(`${wheel}__item--selected`) ?? control
  const next = way > 0 ? chosen.nextElementSibling : chosen.previousElementSibling
  if (!(next instanceof HTMLElement)) return
  next.click()
  return next
}

let way = 0
let turnedAt = 0
addEventListener('wheel', ({ target, deltaX, deltaY, timeStamp: at }) => {
  const control = (target as Element).closest(`${wheel}, .van-image-preview`)
  // One movement on a touchpad tells a hundred times of itself: it turns one picture.
  const rests = control?.matches('.van-image-preview') && at - turnedAt < 400
  way = control && !rests ? way + deltaX + deltaY : 0
  if (!control || Math.abs(way) < 30) return
  turn(control, way > 0 ? 1 : -1)
  way = 0
  turnedAt = at
}, { capture: true, passive: true })
