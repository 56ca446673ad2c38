import { computed, ref, shallowRef, watch } from 'vue'
import { toast } from '../../platform/dialogs'
import { topPage } from '../../platform/pages'
import { holdRestart } from '../../platform/restart'
import { actingUser } from '../people/actingUser'
import { forgetTyped } from './outlastReload'
import { whatHoldsUp } from './waitingPictures'

/** Says what the page itself misses. */
export function pageRefuses(reason: string) {
  toast(reason)
  return 'refused' as const
}

/**
 * A button that posts or pays: further taps do nothing until `work` has failed. Answer true when it is done and the page
 * is about to be left: then they do nothing until the user comes back to it. Never sooner than `atLeast` ms after the tap,
 * unless the answer is "refused": then the next tap counts at once. Where several buttons share one guard, `busyWith` tells
 * which of them is under way, by its first argument.
 */
export function submitGuard<Args extends unknown[]>(work: (...args: Args) => Promise<boolean | void | 'refused'>, { atLeast = 0 } = {}) {
  const held = ref(false)
  const early = ref(false)
  let rest: ReturnType<typeof setTimeout>
  const busy = computed(() => held.value || early.value)
  const begun = shallowRef<unknown>()
  const busyWith = (first: unknown) => busy.value && begun.value === first
  let running = false
  // Not at each "show": the app also shows again when the user returns from paying, with the work still under way.
  watch(topPage, () => { held.value = running })

  async function submit(...args: Args) {
    if (busy.value) return
    const reason = whatHoldsUp()
    if (reason) return toast(reason)
    held.value = running = true
    begun.value = args[0]
    if (atLeast) {
      early.value = true
      rest = setTimeout(() => { early.value = false }, atLeast)
    }
    const page = topPage.value!
    const mayRestart = holdRestart()
    let done
    try {
      done = await work(...args)
    } finally {
      running = false
      held.value = done === true
      if (done === 'refused') {
        clearTimeout(rest)
        early.value = false
      }
      if (done === true) forgetTyped(page)
      // What is done leads on, often after a toast: sooner the form would come back as if nothing had happened.
      setTimeout(mayRestart, done === true ? 2000 : 0)
    }
  }
  return Object.assign(submit, { busy, busyWith })
}

/** The same for what is done in the user's name. A visitor is led to the sign-in page. */
export const userGuard: typeof submitGuard = (work, options) => submitGuard(async (...args) => actingUser() ? work(...args) : 'refused', options)
