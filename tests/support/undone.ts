import { together } from '../../server/database'

class Undone extends Error {}

/** Does something to the back end's records and takes it back. */
export function undone(work: () => void) {
  try {
    together(() => {
      work()
      throw new Undone()
    })
  } catch (error) {
    if (!(error instanceof Undone)) throw error
  }
}
