import type { Database } from 'better-sqlite3'
import { is } from 'drizzle-orm'
import { getTableConfig, SQLiteSyncDialect, SQLiteTable, type IndexColumn } from 'drizzle-orm/sqlite-core'
import * as tables from './tables'

/** The structure of the database's file, as `tables/` has it. */

const dialect = new SQLiteSyncDialect()
const name = (column: IndexColumn) => 'name' in column ? `"${column.name}"` : dialect.sqlToQuery(column, 'indexes').sql

const wanted = Object.values(tables).filter(table => is(table, SQLiteTable)).map(table => getTableConfig(table))

const creations = new Map(wanted.map(({ name: table, columns, primaryKeys }) => {
  const keys = primaryKeys.flatMap(key => key.columns.map(name))
  const definitions = columns.map(column =>
    `"${column.name}" ${column.getSQLType()}${column.primary ? ' PRIMARY KEY' : ''}${column.isUnique ? ' UNIQUE' : ''}`)
  if (keys.length) definitions.push(`PRIMARY KEY (${keys.join(', ')})`)
  return [table, `CREATE TABLE "${table}" (${definitions.join(', ')})`]
}))

/**
 * Gives the file what `tables/` has, and drops what is empty and no longer there. When records would lose something, or lack what they
 * need now, it throws the reason and leaves all as it was.
 */
export const bringUpToDate = (file: Database) => file.transaction(() => {
  const isEmpty = (records: string) => !file.prepare(`SELECT 1 FROM ${records} LIMIT 1`).get()
  const present = new Map(file.prepare("SELECT name, sql FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'").raw().all() as [string, string][])

  for (const [table, creation] of present) {
    if (creation === creations.get(table)) continue
    if (isEmpty(`"${table}"`)) {
      file.exec(`DROP TABLE "${table}"`)
      present.delete(table)
    } else if (!creations.has(table)) throw new Error(`nothing reads the records of "${table}" any more`)
  }

  for (const { name: table, columns, indexes } of wanted) {
    if (!present.has(table)) file.exec(creations.get(table)!)
    // One with another type is another column.
    const surplus = new Map(file.prepare('SELECT name || lower(type), name FROM pragma_table_info(?)').raw().all(table) as [string, string][])
    const missing = columns.filter(column => !surplus.delete(column.name + column.getSQLType()))
    if (surplus.size) {
      // No column can go while an index has it.
      const names = file.prepare("SELECT name FROM sqlite_master WHERE type = 'index' AND tbl_name = ? AND sql IS NOT NULL").pluck().all(table) as string[]
      for (const index of names) file.exec(`DROP INDEX "${index}"`)
    }
    for (const column of surplus.values()) {
      if (!isEmpty(`"${table}" WHERE "${column}" IS NOT NULL`)) throw new Error(`nothing reads "${column}" in the records of "${table}" any more`)
      file.exec(`ALTER TABLE "${table}" DROP COLUMN "${column}"`)
    }
    for (const column of missing) {
      if (column.notNull) throw new Error(`the records of "${table}" lack "${column.name}", which can't be empty`)
      file.exec(`ALTER TABLE "${table}" ADD COLUMN "${column.name}" ${column.getSQLType()}`)
    }
    for (const { config } of indexes) {
      file.exec(`CREATE ${config.unique ? 'UNIQUE ' : ''}INDEX IF NOT EXISTS "${config.name}" ON "${table}" (${config.columns.map(name).join(', ')})`)
    }
  }
})()
