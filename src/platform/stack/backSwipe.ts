import { pressBack } from '../pages'
import { coverOthers, isInFront, uncoverBelow, type Page } from './pageStack'

/** Pixels from the left edge in which the gesture starts. */
const edge = 20

/** A finger that comes in from the left edge drags the page away; past a third of the width it goes back. */
export function followBackSwipe(frame: HTMLElement, page: Page) {
  let start: Touch | undefined
  let moved = 0

  function letGo() {
    start = undefined
    if (!moved) return
    moved = 0
    if (page.closed) return
    frame.style.transform = ''
    coverOthers()
  }

  frame.addEventListener('touchstart', ({ touches }) => {
    letGo() // a second finger ends it
    const [touch] = touches
    if (touches.length === 1 && touch!.clientX - frame.getBoundingClientRect().left < edge) start = touch
  }, { passive: true })

  frame.addEventListener('touchmove', ({ touches }) => {
    if (!start) return
    const { clientX, clientY } = touches[0]!
    const distance = Math.max(clientX - start.clientX, 0)
    if (!moved) {
      // Up or down the finger scrolls.
      if (distance < Math.abs(clientY - start.clientY) || !isInFront(page) || page.isFirst) return letGo()
      uncoverBelow()
    }
    moved = distance
    frame.style.transform = `translateX(${moved}px)`
  }, { passive: true })

  frame.addEventListener('touchend', async () => {
    if (moved > frame.clientWidth / 3) await pressBack()
    letGo()
  })
  frame.addEventListener('touchcancel', letGo)
}
