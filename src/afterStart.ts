import { preloadNextPages } from './platform/stack/preload'
import './platform/lostPictures'
import './platform/numbers'
import './platform/translation'

/** What can wait until the first page has been drawn. Its chunk brings no other one: the first pictures would wait for that. */
preloadNextPages(async () => {
  const { lockPortrait, setLauncherBadge } = await import('./platform/app')
  lockPortrait()
  setLauncherBadge(0)
})

// Another tab has signed in or out. What the pages here still show must not be kept as the next one's when they hide.
addEventListener('storage', ({ key }) => {
  if (key !== 'userId') return
  addEventListener('visibilitychange', event => event.stopImmediatePropagation(), { capture: true })
  void import('./platform/app').then(({ restart }) => restart())
})

/** What a computer needs is loaded by its mouse or its keyboard: phones never pay for it. */
function meet(event: PointerEvent | KeyboardEvent) {
  const isKey = 'key' in event
  if (isKey ? !/Tab|Escape|Arrow|Page/.test(event.key) : event.pointerType !== 'mouse') return
  removeEventListener('pointermove', meet)
  removeEventListener('keydown', meet)
  import('./platform/keys').then(({ pressed }) => { if (isKey) pressed(event) }, (error: unknown) => {
    console.warn('mouse and keys do without for now', error)
    setTimeout(awaitComputer, 3000) // a mouse that moves would ask again and again
  })
}

function awaitComputer() {
  addEventListener('pointermove', meet)
  addEventListener('keydown', meet)
}
awaitComputer()
