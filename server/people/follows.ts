import { and, eq, type SQLWrapper } from 'drizzle-orm'
import { db } from '../database'
import { follows as table } from '../tables'

/** A column of a list's query: 1 where the viewer follows the row's user, else 0. */
export const follows = (viewerId: string | undefined, userid: SQLWrapper) =>
  db.$count(table, and(eq(table.userid, viewerId ?? ''), eq(table.focusid, userid)))
