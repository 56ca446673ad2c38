import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import Sqlite from 'better-sqlite3'
import { is } from 'drizzle-orm'
import { drizzle } from 'drizzle-orm/better-sqlite3'
import { getTableConfig, SQLiteSyncDialect, SQLiteTable, type IndexColumn } from 'drizzle-orm/sqlite-core'
import { settings } from './settings'
import * as tables from './tables'

function open() {
  if (settings.inMemory) return new Sqlite(':memory:')
  mkdirSync(settings.dataFolder, { recursive: true })
  const file = new Sqlite(join(settings.dataFolder, 'market.db'))
  file.pragma('journal_mode = WAL')
  file.pragma('synchronous = NORMAL')
  return file
}

const sqlite = open()

const dialect = new SQLiteSyncDialect()
const name = (column: IndexColumn) => 'name' in column ? `"${column.name}"` : dialect.sqlToQuery(column, 'indexes').sql

/** Creates what `tables/` has and the file has not, so that an older file goes on working. */
function bringUpToDate(table: SQLiteTable) {
  const { name: tableName, columns, indexes, primaryKeys } = getTableConfig(table)
  const keys = primaryKeys.flatMap(key => key.columns.map(name))
  const definitions = columns.map(column =>
    `"${column.name}" ${column.getSQLType()}${column.primary ? ' PRIMARY KEY' : ''}${column.isUnique ? ' UNIQUE' : ''}`)
  if (keys.length) definitions.push(`PRIMARY KEY (${keys.join(', ')})`)
  sqlite.exec(`CREATE TABLE IF NOT EXISTS "${tableName}" (${definitions.join(', ')})`)

  const present = new Set(sqlite.prepare('SELECT name FROM pragma_table_info(?)').pluck().all(tableName))
  for (const column of columns) {
    if (!present.has(column.name)) sqlite.exec(`ALTER TABLE "${tableName}" ADD COLUMN "${column.name}" ${column.getSQLType()}`)
  }
  for (const { config } of indexes) {
    sqlite.exec(`CREATE ${config.unique ? 'UNIQUE ' : ''}INDEX IF NOT EXISTS "${config.name}" ON "${tableName}" (${config.columns.map(name).join(', ')})`)
  }
}

for (const table of Object.values(tables)) if (is(table, SQLiteTable)) bringUpToDate(table)

export const db = drizzle(sqlite)

let waiting: (() => void)[] = []

/** All or nothing. */
export function together<T>(work: () => T): T {
  const isInner = sqlite.inTransaction
  const before = waiting.length
  let result: T
  try {
    result = sqlite.transaction(work)()
  } catch (error) {
    waiting.length = before
    throw error
  }
  if (!isInner) {
    const stored = waiting
    waiting = []
    for (const then of stored) then()
  }
  return result
}

/** Tells others of a change only when it has been stored: after the present transaction, and never if that fails. */
export function onceStored(then: () => void) {
  if (sqlite.inTransaction) waiting.push(then)
  else then()
}
