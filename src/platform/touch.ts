let fingers = 0
let lastMoved = 0

function moved(event: Event) {
  if ('touches' in event) fingers = (event as TouchEvent).touches.length
  lastMoved = Date.now()
}
for (const type of ['touchstart', 'touchend', 'touchcancel', 'scroll']) addEventListener(type, moved, { capture: true, passive: true })

/** Waits until no finger is on the screen and what it has pushed lies still: only then may rows make way for others. */
export async function atRest() {
  while (fingers || Date.now() - lastMoved < 500) await new Promise(resolve => setTimeout(resolve, 100))
}
