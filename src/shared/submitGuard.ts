import { readonly, ref } from 'vue'
import { onShow } from '../platform/pages'

/**
 * A button that posts or pays: further taps do nothing until `work` has failed. Answer true when it is done and the page
 * is about to be left: then they do nothing until the user comes back to it.
 */
export function submitGuard<Args extends unknown[]>(work: (...args: Args) => Promise<boolean | undefined>) {
  const busy = ref(false)
  onShow(() => { busy.value = false })

  async function submit(...args: Args) {
    if (busy.value) return
    busy.value = true
    let done
    try {
      done = await work(...args)
    } finally {
      busy.value = done === true
    }
  }
  return Object.assign(submit, { busy: readonly(busy) })
}
