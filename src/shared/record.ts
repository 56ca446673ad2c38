import { computed, hasInjectionContext, nextTick, ref, shallowRef } from 'vue'
import type { Reply } from '../api/endpoint'
import { toast } from '../platform/dialogs'
import { onRetry, retry } from '../platform/pages'
import { restWhenMoved } from '../platform/taps'
import { accepted, arrived } from './reply'

interface Options<Result> {
  quiet?: boolean
  /** Takes from each answer what the page keeps for itself, such as the fields of a form. */
  loaded?: (result: Result) => void
  /** For pages that leave by themselves then. */
  refused?: () => void
}

/** Whoever asks an endpoint that may have none, by its type, says that a `null` is an answer. */
type Given<Result> = null extends Result ? [options: Options<Result> & { orNone: true }] : [options?: Options<Result>]

interface Question<Result> {
  (): Promise<Reply<Result>>
  key?: () => string
}

/** By the key of the question, the newest last. */
const lastAnswers = new Map<string, unknown>()
export const forgetAnswers = () => lastAnswers.clear()

function remember(key: string | undefined, answer: unknown) {
  if (!key) return
  lastAnswers.delete(key)
  if (answer != null) lastAnswers.set(key, answer)
  if (lastAnswers.size > 50) lastAnswers.delete(lastAnswers.keys().next().value!)
}

/**
 * What a page shows of one request, drawn by `<WhenLoaded>`. A reply that lacks its result is a failed load. A later look
 * that fails leaves everything as it is, and a late answer to an older question is dropped. Of a `question` the last answer
 * is shown at once; `value` has only what is true now, for whoever acts on it.
 */
export function record<Result>(ask: Question<Result>, ...given: Given<Result>) {
  const { quiet, loaded, refused, orNone }: Options<Result> & { orNone?: true } = given[0] ?? {}
  const value = shallowRef<Result>()
  const before = shallowRef(lastAnswers.get(ask.key?.() ?? '') as Result | undefined)
  const shown = computed(() => value.value ?? before.value)
  const state = ref<'loading' | 'loaded' | 'failed' | 'refused'>('loading')
  /** Why the back end refused, for the page to show; empty where the page leaves by itself. A passing fault is refused, too. */
  const refusal = ref('')
  let run = 0
  let isDrawn = false

  /** False when it failed. Why it was refused is told by the page, or by a toast where nothing draws it or a tap has needed it. */
  async function load(isNeeded = false) {
    const mine = ++run
    const key = ask.key?.()
    const isFirst = state.value !== 'loaded'
    if (isFirst) state.value = 'loading'
    const request = ask()
    const reply = await accepted(request, { quiet: true })
    const refusedBy = reply ? undefined : await arrived(request)
    const failure = refusedBy ? 'refused' : (!reply || reply.result == null && !orNone) && 'failed'
    if (mine !== run) return true
    if (reply || refusedBy) {
      remember(key, reply?.result)
      before.value = undefined
    }
    if (reply && !failure) {
      value.value = reply.result
      loaded?.(reply.result)
    }
    if (state.value !== 'loaded') state.value = failure || 'loaded'
    refusal.value = !refused && refusedBy?.message || ''
    if (isNeeded && reply && failure) toast('网络连接失败') // it lacks its result
    if (refusedBy) {
      refused?.()
      await nextTick() // the place that says it in the page may only come now
      const isInPage = isDrawn && isFirst && !refused
      if (isNeeded || !quiet && !isInPage) await accepted(request)
    }
    return !failure
  }
  // What is made at a tap, or for all pages, belongs to none.
  if (hasInjectionContext()) {
    onRetry(() => { if (['failed', 'refused'].includes(state.value)) void load() })
    restWhenMoved(() => Array.isArray(value.value) ? value.value as { id?: unknown }[] : [], ({ id }) => id)
  }
  return { value, shown, state, refusal, load, drawn: () => { isDrawn = true } }
}

export type LoadedRecord<Result> = ReturnType<typeof record<Result>>

/**
 * What an action can't do without. When an earlier request has failed it is asked for again, with all else that has failed on
 * the page, and the user is told.
 */
export async function needed<Result>({ value, load }: LoadedRecord<Result>) {
  if (value.value) return value.value
  const found = load(true)
  retry()
  await found
  return value.value
}
