import { eq, getTableName, sql } from 'drizzle-orm'
import { db } from './database'
import type { Asker } from './session'
import type { answers, areaPosts, posts, topics } from './tables'
import { stamp } from './time'

let today = { day: '', looks: new Set<string>() }

/** A reader's looks of one day count once. Visitors are told apart by their network. */
export function isFirstLook(what: string, id: string, { user, network }: Asker) {
  const day = stamp().slice(0, 10)
  if (day !== today.day) today = { day, looks: new Set() }
  const look = [what, id, user?.id ?? network].join(' ')
  return !today.looks.has(look) && Boolean(today.looks.add(look))
}

/** Only the first look of a day counts. */
export function countView(table: typeof posts | typeof topics | typeof answers | typeof areaPosts, id: string, asker: Asker) {
  if (isFirstLook(getTableName(table), id, asker)) db.update(table).set({ viewsnum: sql`${table.viewsnum} + 1` }).where(eq(table.id, id)).run()
}
