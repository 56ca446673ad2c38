import { refuse } from './refusal'

const period = 10 * 60_000
const mostKeys = 100_000

/**
 * Counts tries by key and refuses those above `most` in ten minutes. A counted try gives what takes it back. Whatever
 * comes as a key, no more than so many are remembered.
 */
export function limit(most: number, refusal: string) {
  const tries = new Map<string, number>()
  let since = Date.now()
  return (key: string) => {
    if (Date.now() - since > period) {
      tries.clear()
      since = Date.now()
    }
    const count = tries.get(key) ?? 0
    if (count >= most) refuse(refusal)
    tries.delete(key)
    tries.set(key, count + 1)
    const [oldest = ''] = tries.keys()
    if (tries.size > mostKeys) tries.delete(oldest)
    return () => void tries.set(key, Math.max((tries.get(key) ?? 0) - 1, 0))
  }
}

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
