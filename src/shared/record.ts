import { ref, shallowRef } from 'vue'
import type { Reply } from '../api/endpoint'
import { accepted, arrived } from './reply'

/**
 * What a page shows of one request, drawn by `<WhenLoaded>`. A later look that fails leaves it as it is, and a late
 * answer to an older question is dropped.
 */
export function record<Result>(ask: () => Promise<Reply<Result>>, options?: { quiet?: boolean }) {
  const value = shallowRef<Result>()
  /** Refused: the back end has said why, and asking again would not help. */
  const state = ref<'loading' | 'loaded' | 'failed' | 'refused'>('loading')
  let run = 0

  /** False when it failed. */
  async function load() {
    const mine = ++run
    if (state.value !== 'loaded') state.value = 'loading'
    const request = ask()
    const reply = await accepted(request, options)
    const failure = reply ? undefined : await arrived(request) ? 'refused' : 'failed'
    if (mine !== run) return true
    if (reply) value.value = reply.result
    if (state.value !== 'loaded') state.value = failure ?? 'loaded'
    return !failure
  }
  return { value, state, load }
}

export type LoadedRecord<Result> = ReturnType<typeof record<Result>>
