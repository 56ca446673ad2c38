import { ref, shallowRef } from 'vue'
import type { Reply } from '../api/endpoint'
import { accepted, arrived } from './reply'

interface Options<Result> {
  quiet?: boolean
  /** Takes from each answer what the page keeps for itself, such as the fields of a form. */
  loaded?: (result: Result) => void
  refused?: () => void
}

/** Whoever asks an endpoint that may have none, by its type, says that a `null` is an answer. */
type Given<Result> = null extends Result ? [options: Options<Result> & { orNone: true }] : [options?: Options<Result>]

/**
 * What a page shows of one request, drawn by `<WhenLoaded>`. A reply that lacks its result is a failed load. A later look
 * that fails leaves everything as it is, and a late answer to an older question is dropped.
 */
export function record<Result>(ask: () => Promise<Reply<Result>>, ...given: Given<Result>) {
  const { quiet, loaded, refused, orNone }: Options<Result> & { orNone?: true } = given[0] ?? {}
  const value = shallowRef<Result>()
  /** Refused: the back end has said why, and asking again would not help. */
  const state = ref<'loading' | 'loaded' | 'failed' | 'refused'>('loading')
  let run = 0

  /** False when it failed. */
  async function load() {
    const mine = ++run
    if (state.value !== 'loaded') state.value = 'loading'
    const request = ask()
    const reply = await accepted(request, { quiet })
    const failure = reply ? reply.result == null && !orNone && 'failed' : await arrived(request) ? 'refused' : 'failed'
    if (mine !== run) return true
    if (reply && !failure) {
      value.value = reply.result
      loaded?.(reply.result)
    }
    if (state.value !== 'loaded') state.value = failure || 'loaded'
    if (failure === 'refused') refused?.()
    return !failure
  }
  return { value, state, load }
}

export type LoadedRecord<Result> = ReturnType<typeof record<Result>>
