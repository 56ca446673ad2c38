import { computed, ref, watch } from 'vue'
import { toast } from '../../platform/dialogs'
import { topPage } from '../../platform/pages'
import { forgetTyped } from './outlastReload'
import { whatHoldsUp } from './waitingPictures'

/**
 * A button that posts or pays: further taps do nothing until `work` has failed. Answer true when it is done and the page
 * is about to be left: then they do nothing until the user comes back to it. Never sooner than `atLeast` ms after the tap.
 */
export function submitGuard<Args extends unknown[]>(work: (...args: Args) => Promise<boolean | void>, { atLeast = 0 } = {}) {
  const held = ref(false)
  const early = ref(false)
  const busy = computed(() => held.value || early.value)
  let running = false
  // Not at each "show": the app also shows again when the user returns from paying, with the work still under way.
  watch(topPage, () => { held.value = running })

  async function submit(...args: Args) {
    if (busy.value) return
    const reason = whatHoldsUp()
    if (reason) return toast(reason)
    held.value = running = true
    if (atLeast) {
      early.value = true
      setTimeout(() => { early.value = false }, atLeast)
    }
    const page = topPage.value!
    let done
    try {
      done = await work(...args)
    } finally {
      running = false
      held.value = done === true
      if (done) forgetTyped(page)
    }
  }
  return Object.assign(submit, { busy })
}
