import { timeText } from '../src/shared/newDate'

let pretended: Date | undefined

/** The back end's clock. */
export const now = () => pretended ?? new Date()

/** Has something happen at another time, as the seed's orders of last week did. */
export function happenAt<Result>(time: Date, work: () => Result): Result {
  const before = pretended
  pretended = time
  try {
    return work()
  } finally {
    pretended = before
  }
}

/** Now, or another time, as the records hold it. */
export const stamp = (date = now()) => timeText(date)

export const second = 1000
export const minute = 60 * second
export const hour = 60 * minute

/** In so many milliseconds, or below 0 so long ago. */
export const fromNow = (milliseconds: number) => stamp(new Date(now().getTime() + milliseconds))
