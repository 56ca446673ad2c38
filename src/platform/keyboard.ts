import { useEventListener } from '@vueuse/core'
import { ref } from 'vue'

/** How much of the app's lower end the phone's keyboard covers, for as long as the calling component lives. */
export function keyboardHeight() {
  const height = ref(0)
  const screen = globalThis.visualViewport
  useEventListener(screen, ['resize', 'scroll'], () => {
    // Pinching makes it smaller as well; some phones push the page up by themselves.
    if (screen?.scale === 1) height.value = Math.max(Math.round(innerHeight - screen.height - screen.offsetTop), 0)
  })
  return height
}
