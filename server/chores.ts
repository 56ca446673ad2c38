import { together } from './database'
import { second } from './time'

/** Work that no request causes: what times out, and what the operator's staff would do. */
const chores: (() => void)[] = []

/** Has this done every few seconds. It looks for what is due by itself and does nothing twice. */
export const regularly = (chore: () => void) => void chores.push(chore)

/** Time for the look that the operator's staff take at something, or the mall's merchant. */
export const moment = 3 * second

/** All in one transaction, which reaches the disk once. What fails is logged and alone taken back, and keeps nothing else waiting. */
export function doEach<Due>(all: Due[], work: (due: Due) => void) {
  for (const due of all) {
    try {
      together(() => work(due))
    } catch (error) {
      console.error(error instanceof Error && error.cause || error)
    }
  }
}

export const doChores = () => doEach(chores, chore => chore())
