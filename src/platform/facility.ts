/**
 * Something that the phone does for the app. Outside tests it is the plain function; in a test it writes down what was
 * asked of it, and answers as the test told it in advance:
 *
 *     confirm.answers(true)
 *     …
 *     expect(share.asked).toEqual([[{ title: '…' }]])
 */
export type Facility<Args extends unknown[], Answer> = ((...args: Args) => Answer) & {
  /** The next answers, in order; after them the real thing is asked. */
  answers: (...answers: Awaited<Answer>[]) => void
  /** The arguments of every call so far. */
  asked: Args[]
}

const resets: (() => void)[] = []

// @__NO_SIDE_EFFECTS__
export function facility<Args extends unknown[], Answer>(real: (...args: Args) => Answer): Facility<Args, Answer> {
  if (import.meta.env.MODE !== 'test') return real as Facility<Args, Answer>

  const prepared: Awaited<Answer>[] = []
  const asked: Args[] = []
  resets.push(() => { prepared.length = asked.length = 0 })
  const ask = (...args: Args) => {
    asked.push(args)
    return prepared.length ? Promise.resolve(prepared.shift()) as Answer : real(...args)
  }
  return Object.assign(ask, { asked, answers: (...answers: Awaited<Answer>[]) => { prepared.push(...answers) } })
}

/** Between two tests: no answer prepared, nothing asked. */
export function resetFacilities() {
  for (const reset of resets) reset()
}
