import { db } from '../../server/database'
import { Refusal } from '../../server/refusal'

/** Does something to the back end's records and takes it back, where a test goes on with them as they were. */
export function undone<Result>(work: () => Result): Result {
  db.run('SAVEPOINT undone')
  try {
    return work()
  } finally {
    db.run('ROLLBACK TO undone')
    db.run('RELEASE undone')
  }
}

/** Where a step would lead, or the code that refuses it. */
export function outcome(step: () => number) {
  try {
    return undone(step)
  } catch (error) {
    if (error instanceof Refusal) return error.code
    throw error
  }
}
