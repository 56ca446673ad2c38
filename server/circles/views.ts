import { eq, getTableName, sql } from 'drizzle-orm'
import { db } from '../database'
import { isFirstLook } from '../looks'
import type { Asker } from '../session'
import type { answers, areaPosts, posts, topics } from '../tables'

export function countView(table: typeof posts | typeof topics | typeof answers | typeof areaPosts, id: string, asker: Asker) {
  if (isFirstLook(getTableName(table), id, asker)) db.update(table).set({ viewsnum: sql`${table.viewsnum} + 1` }).where(eq(table.id, id)).run()
}
