import type { Endpoint } from '../api/endpoint'
import { ownId } from '../platform/storage'
import { arrived } from './reply'

/** Asked ahead, and not fetched yet. */
const underWay = new Map<string, Promise<unknown>>()
/** Milliseconds after which such an answer is no news any more. */
const patience = 10_000

/**
 * What a page asks, known before there is the page: whoever opens it calls `ahead` at the tap, and the page, once it has
 * been built, finds the answer there or on its way. `record` remembers the last answer to a question.
 */
export function question<Params, Answer>(endpoint: Endpoint<Params, Answer>, params: () => Params) {
  /** Each user is answered for themselves. */
  const key = () => JSON.stringify([ownId(), endpoint.path, params()])

  function ask() {
    const own = key()
    const answer = underWay.get(own) as Promise<Answer> | undefined
    underWay.delete(own)
    return answer ?? endpoint(params())
  }

  function ahead() {
    const own = key()
    const answer = endpoint(params())
    underWay.set(own, answer)
    setTimeout(() => underWay.delete(own), patience)
    return arrived(answer) // nobody may come for it
  }

  return Object.assign(ask, { ahead, key })
}
