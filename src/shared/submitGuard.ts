import { readonly, ref, watch } from 'vue'
import { topPage } from '../platform/pages'

/**
 * A button that posts or pays: further taps do nothing until `work` has failed. Answer true when it is done and the page
 * is about to be left: then they do nothing until the user comes back to it.
 */
export function submitGuard<Args extends unknown[]>(work: (...args: Args) => Promise<boolean | void>) {
  const busy = ref(false)
  let running = false
  // Not at each "show": the app also shows again when the user returns from paying, with the work still under way.
  watch(topPage, () => { busy.value = running })

  async function submit(...args: Args) {
    if (busy.value) return
    busy.value = running = true
    let done
    try {
      done = await work(...args)
    } finally {
      running = false
      busy.value = done === true
    }
  }
  return Object.assign(submit, { busy: readonly(busy) })
}
