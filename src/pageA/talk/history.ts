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

/** So many messages in a row are no coincidence. */
export const sure = 4
/** So many of the last ones may have been deleted. */
const mostDeleted = 5

/**
 * Where rows go on with what is here: after so many messages from here come the rows from that one on. Nothing when they
 * don't meet, or could meet at several places, as people repeat themselves; then only the `expected` one counts.
 */
export function joint(here: TalkItem[], rows: TalkItem[], expected?: number): [kept: number, next: number] | undefined {
  const length = Math.min(rows.some(({ id }) => id) ? 1 : sure, here.length)
  for (let kept = here.length; length && kept >= Math.max(length, here.length - mostDeleted); kept--) {
    const run = here.slice(kept - length, kept)
    const places = rows.map((_, n) => n + 1).filter(next => run.every((item, n) => {
      const row = rows[next - length + n] // none before the first row, where the run may have begun
      return !row || isSame(item, row)
    }))
    const next = places.length === 1 ? places[0]! : places.find(place => place === expected)
    if (next !== undefined && next >= length) return [kept, next]
  }
  return undefined
}

/** What is known after the history has shown these rows, its end, and what was drawn but isn't among them. */
export function merge(known: TalkItem[], recent: TalkItem[], rows: TalkItem[]) {
  const place = joint(known, rows)
  const [kept, next] = place ?? [0, 0]
  const missing = [...place ? known.slice(kept) : [], ...recent]
  const before = known.slice(0, kept).filter((item, n) => n < kept - next || rows.some(row => isSame(item, row)))
  const since = Date.now()
  return {
    known: [...before, ...rows.slice(next).map(row => {
      const found = missing.findIndex(item => isSame(item, row))
      const { key, id } = missing.splice(found, found < 0 ? 0 : 1)[0] ?? row
      return { ...row, key, id: row.id ?? id, since } // it stays where it is drawn
    })],
    missing,
  }
}
