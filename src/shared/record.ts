import { ref, shallowRef } from 'vue'
import type { Reply } from '../api/endpoint'
import { accepted } from './reply'

/**
 * What a page shows of one request, drawn by `<WhenLoaded>`. A later look that fails leaves it as it is, and a late
 * answer to an older question is dropped.
 */
export function record<Result>(ask: () => Promise<Reply<Result>>, options?: { quiet?: boolean }) {
  const value = shallowRef<Result>()
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  let run = 0

  /** False when it failed. */
  async function load() {
    const mine = ++run
    if (state.value === 'failed') state.value = 'loading'
    const reply = await accepted(ask(), options)
    if (mine !== run) return true
    if (reply) {
      value.value = reply.result
      state.value = 'loaded'
    } else if (state.value === 'loading') {
      state.value = 'failed'
    }
    return reply !== undefined
  }
  return { value, state, load }
}
