import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import { db } from '../database'
import { stamp } from '../time'

export const insert = <Table extends SQLiteTable>(table: Table, rows: Table['$inferInsert'][]) => void db.insert(table).values(rows).run()

export const picture = (name: string) => `/pictures/${name}.webp`
export const pictures = (...names: string[]) => names.map(picture).join(',')

/** A time relative to today, so that the market never looks old: `day(-3, '18:20')`. */
export function day(days: number, time = '10:00') {
  const date = new Date()
  date.setDate(date.getDate() + days)
  return `${stamp(date).slice(0, 10)} ${time}:00`
}

/** The entry number `n` of a list that begins again after its last one. */
export function turn<Entry>(list: readonly Entry[], n: number): Entry {
  const entry = list[n % list.length]
  if (entry === undefined) throw new Error('an empty list has no turns')
  return entry
}
