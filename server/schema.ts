import type { Database } from 'better-sqlite3'
import { is } from 'drizzle-orm'
import { getTableConfig, SQLiteSyncDialect, SQLiteTable, type IndexColumn } from 'drizzle-orm/sqlite-core'
import * as tables from './tables'

/** The structure of the database's file, as `tables/` has it. */

const dialect = new SQLiteSyncDialect()
const name = (column: IndexColumn) => 'name' in column ? `"${column.name}"` : dialect.sqlToQuery(column, 'indexes').sql

const wanted = Object.values(tables).filter(table => is(table, SQLiteTable)).map(table => getTableConfig(table))

const columnsIn = (file: Database, table: string) => new Set(file.prepare('SELECT name FROM pragma_table_info(?)').pluck().all(table))

/**
 * Does an earlier version's file keep records where nobody reads them any more, or without something that they can't lack now?
 * Only what has come to the tables since can be added to it.
 */
export function isOutdated(file: Database) {
  const present = new Set(file.prepare("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'").pluck().all())
  return wanted.some(({ name, columns }) => {
    if (!present.delete(name)) return false
    const inFile = columnsIn(file, name)
    return columns.some(column => !inFile.delete(column.name) && column.notNull) || inFile.size > 0
  }) || present.size > 0
}

/** Creates what `tables/` has and the file has not. */
export function bringUpToDate(file: Database) {
  for (const { name: tableName, columns, indexes, primaryKeys } of wanted) {
    const keys = primaryKeys.flatMap(key => key.columns.map(name))
    const definitions = columns.map(column =>
      `"${column.name}" ${column.getSQLType()}${column.primary ? ' PRIMARY KEY' : ''}${column.isUnique ? ' UNIQUE' : ''}`)
    if (keys.length) definitions.push(`PRIMARY KEY (${keys.join(', ')})`)
    file.exec(`CREATE TABLE IF NOT EXISTS "${tableName}" (${definitions.join(', ')})`)

    const present = columnsIn(file, tableName)
    for (const column of columns) {
      if (!present.has(column.name)) file.exec(`ALTER TABLE "${tableName}" ADD COLUMN "${column.name}" ${column.getSQLType()}`)
    }
    for (const { config } of indexes) {
      file.exec(`CREATE ${config.unique ? 'UNIQUE ' : ''}INDEX IF NOT EXISTS "${config.name}" ON "${tableName}" (${config.columns.map(name).join(', ')})`)
    }
  }
}
