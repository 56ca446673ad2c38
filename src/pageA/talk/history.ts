import type { TalkItem } from '../../platform/storage'

/** So many messages in a row are no coincidence. */
export const sure = 3

/** Some services put stars in the place of words. */
function isMasked(text: string, meant: string) {
  const parts = text.split('*')
  return parts.length > 1 && meant.startsWith(parts[0]!) && meant.endsWith(parts.at(-1)!)
}

/** Is a row of the history, or a frame, the message that is here? Numbers tell; not every history has them. */
export const isSame = (here: TalkItem, row: TalkItem) => here.id !== undefined && row.id !== undefined ? here.id === row.id
  : here.userId === row.userId && (here.text === row.text || isMasked(row.text, here.text))

/**
 * How far behind the first message here the rows of the history begin, negative for before it; nothing when they don't meet.
 * By its total they begin at `expected`, or later when something has been deleted.
 */
export function offsetOf(rows: TalkItem[], here: TalkItem[], expected: number) {
  const agree = (offset: number, least: number, most = Infinity) => {
    const [mine, theirs] = [here.slice(Math.max(offset, 0)), rows.slice(Math.max(-offset, 0))]
    const count = Math.min(mine.length, theirs.length, most)
    return count >= least && theirs.slice(0, count).every((row, n) => isSame(mine[n]!, row))
  }
  if (agree(expected, 1)) return expected
  const offsets = Array.from({ length: Math.max(here.length - expected, 0) }, (_, n) => expected + n)
  return offsets.find(offset => agree(offset, sure)) ?? offsets.find(offset => agree(offset, 2 * sure, 2 * sure))
}
