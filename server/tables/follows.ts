import { index, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { createTime } from './columns'

/** `userid` follows `focusid`. */
export const follows = sqliteTable('lb_circle_mutually', {
  userid: text('userid').notNull(),
  focusid: text('focusid').notNull(),
  createTime: createTime(),
}, table => [
  primaryKey({ columns: [table.userid, table.focusid] }),
  index('followers').on(table.focusid, table.createTime),
])
