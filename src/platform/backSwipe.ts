import { pressBack } from './pages'
import { coverOthers, uncoverBelow, type Page } from './pageStack'

/** Pixels from the left edge in which the gesture starts. */
const edge = 20

/** A finger that comes in from the left edge drags the page away; past a third of the width it goes back. */
export function followBackSwipe(frame: HTMLElement, page: Page) {
  let from: number | undefined
  let moved = 0

  frame.addEventListener('touchstart', ({ touches }) => {
    const x = touches[0]!.clientX - frame.getBoundingClientRect().left
    from = touches.length === 1 && x < edge && uncoverBelow(page) ? touches[0]!.clientX : undefined
  }, { passive: true })

  frame.addEventListener('touchmove', ({ touches }) => {
    if (from === undefined) return
    moved = Math.max(touches[0]!.clientX - from, 0)
    frame.style.transform = `translateX(${moved}px)`
  }, { passive: true })

  const end = () => {
    if (from === undefined) return
    from = undefined
    if (moved > frame.clientWidth / 3) pressBack()
    if (!page.closed) {
      frame.style.transform = ''
      coverOthers()
    }
    moved = 0
  }
  frame.addEventListener('touchend', end)
  frame.addEventListener('touchcancel', end)
}
