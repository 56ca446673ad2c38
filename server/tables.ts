import { customType, index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'

/**
 * The records of the market. A column's name is its key on the wire in snake_case, its field the one in camelCase, so
 * both spellings of a record come from one row. Ids are texts, times are local "2021-06-01 08:30:00", and every column
 * may be empty unless it is told otherwise.
 */

/** Yuan in the app, whole fen in the file: sums stay exact. */
export const yuan = customType<{ data: number; driverData: number }>({
  dataType: () => 'integer',
  toDriver: value => Math.round(value * 100),
  fromDriver: value => value / 100,
})

const id = () => text('id').primaryKey()

export const users = sqliteTable('lb_user', {
  id: id(),
  lbMobile: text('lb_mobile').unique(),
  lbNickname: text('lb_nickname'),
}, table => [index('user_mobile').on(table.lbMobile)])

export const settingsRows = sqliteTable('settings', { name: id(), value: integer('value') })
