import { useEventListener } from '@vueuse/core'
import { ref } from 'vue'

/** How much of the app the phone's keyboard covers, for as long as the calling component lives. */
export function keyboardHeight() {
  const height = ref(0)
  const screen = globalThis.visualViewport
  useEventListener(screen, 'resize', () => {
    // Pinching makes it smaller as well.
    if (screen?.scale === 1) height.value = Math.max(Math.round(innerHeight - screen.height), 0)
  })
  return height
}
