import { together } from './database'
import { second } from './time'

/** Work that no request causes: what times out, and what the operator's staff would do. */
const chores: (() => void)[] = []

/**
 * Every few seconds `work` is done for each that is due, and sees to it that it isn't any more. What fails is taken back alone, and
 * keeps nothing else waiting.
 */
export const regularly = <Due>(due: () => Due[], work: (due: Due) => void) => void chores.push(() => doEach(due(), work))

/** Time for the look that the operator's staff take at something, or the mall's merchant. */
export const moment = 3 * second

function doEach<Due>(all: Due[], work: (due: Due) => void) {
  for (const due of all) {
    try {
      together(() => work(due))
    } catch (error) {
      console.error(error instanceof Error && error.cause || error)
    }
  }
}

/** Each chore is one transaction, which reaches the disk once, however many were due. */
export const doChores = () => doEach(chores, chore => chore())
