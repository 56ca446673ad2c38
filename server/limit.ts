import { refuse } from './refusal'
import { hour, minute } from './time'

/**
 * Counts tries by key and refuses those above `most` in ten minutes. What weighs more than one comes with its amount. A
 * counted try gives what takes it back, as an amount below 0 does later.
 */
export function limit(most: number, refusal: string, period = 10 * minute) {
  const tries = new Map<string, number>()
  let since = Date.now()
  return function count(key: string, amount = 1): () => void {
    if (Date.now() - since > period) {
      tries.clear()
      since = Date.now()
    }
    const sum = Math.max((tries.get(key) ?? 0) + amount, 0)
    // Not 500, which to the sign-in page means that there is no such account.
    if (sum > most) refuse(refusal, 429)
    tries.set(key, sum)
    return () => void count(key, -amount)
  }
}

/** For what stays on the disk: nobody fills it alone. */
export const dailyLimit = (most: number, what: string) => limit(most, `今天${what}过多，请明天再试`, 24 * hour)

const running = new Map<string, Promise<unknown>>()

/** Does the work of one key one after the other: nobody fills the machine, and none slips past a check while another is on its way. */
export async function inTurn<T>(key: string, work: () => Promise<T>): Promise<T> {
  const own = Promise.allSettled([running.get(key)]).then(work)
  running.set(key, own)
  try {
    return await own
  } finally {
    if (running.get(key) === own) running.delete(key)
  }
}
