import type { TalkItem } from '../../platform/storage'

/** Stands before a room's first message. */
export const beginning: TalkItem = { key: 'beginning', id: 0, userId: '', headImg: '', text: '', since: 0 }

/** Some services put stars in the place of words. */
function isMasked(text: string, meant: string) {
  const parts = text.split('*')
  return parts.length > 1 && meant.startsWith(parts[0]!) && meant.endsWith(parts.at(-1)!)
}

/** Is a row of the history, or a frame, the message that is here? Numbers tell; not every history has them. */
export const isSame = (here: TalkItem, row: TalkItem) => here.id !== undefined && row.id !== undefined ? here.id === row.id
  : here.userId === row.userId && (here.text === row.text || isMasked(row.text, here.text))

/** Before it there may have been what is here: some services keep only the last messages. */
const isStart = (row?: TalkItem) => !row || row === beginning

/** So many messages in a row are no coincidence; after deleted ones it takes twice as many, */
export const sure = 4
/** and more to tell places apart where people repeat themselves. */
const context = 12
/** So many of the last ones may have been deleted. */
export const mostDeleted = 12

/**
 * Where rows go on with what is here: after so many messages from here come the rows from that one on. Nothing when they
 * don't meet, or could meet at several places; then only the `expected` one counts, or the one after which most of what has
 * been `drawn` since stands. So many from here may have been deleted.
 */
export function joint(
  here: TalkItem[], rows: TalkItem[], deleted: number, { expected, drawn = [] }: { expected?: number; drawn?: TalkItem[] },
): [kept: number, next: number] | undefined {
  const isNumbered = rows.some(({ id }) => id)
  for (let kept = here.length; kept > 0 && kept >= here.length - deleted; kept--) {
    const isWhole = kept === here.length
    const least = isNumbered ? 1 : isWhole ? Math.min(sure, kept) : 2 * sure
    for (const length of isWhole ? [context, sure] : [2 * sure]) {
      const last = here.slice(0, kept).slice(-length).reverse()
      const places = rows.map((_, n) => n + 1)
        .filter(next => last.every((item, n) => n > 0 && isStart(rows[next - 1 - n]) || isSame(item, rows[next - 1 - n]!)))
      const lacks = places.map(place => lacking(drawn, rows.slice(place)).length)
      const best = places.filter((_, n) => lacks[n] === Math.min(...lacks))
      const next = best.length === 1 ? best[0]! : places.find(place => place === expected)
      if (next !== undefined && Math.min(kept, next) >= least) return [kept, next]
    }
  }
  return undefined
}

/** What is known after the history has shown these rows, its end, and what was drawn but isn't among them. */
export function merge(known: TalkItem[], recent: TalkItem[], rows: TalkItem[], place?: [kept: number, next: number]) {
  const [kept, next] = place ?? [0, 0]
  const missing = [...place ? known.slice(kept) : [], ...recent]
  const before = known.slice(0, kept).filter((item, n) => n < kept - next || rows.some(row => isSame(item, row)))
  const since = Date.now()
  return {
    known: [...before, ...rows.slice(next).map(row => {
      const found = missing.findIndex(item => isSame(item, row))
      const [drawn] = missing.splice(found, found < 0 ? 0 : 1)
      return { ...row, key: drawn?.key ?? row.key, since: drawn?.id ? 0 : since } // it stays where it is drawn
    })],
    missing,
  }
}

/** What has been drawn and isn't among these rows. */
export const lacking = (drawn: TalkItem[], rows: TalkItem[]) => merge([], drawn, rows).missing
