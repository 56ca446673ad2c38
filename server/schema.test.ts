/*
 * Checks how an existing database file is brought to the present structure. Each case builds a
 * current file in memory, bends it into another shape with SQL and runs bringUpToDate again. The
 * first group expects the structure of an untouched file and the same record, the second an error
 * and not a byte changed.
 */
import Sqlite from 'better-sqlite3'
import { expect, test } from 'vitest'
import { bringUpToDate } from './schema'

/** The file of a version that differed from this one. */
function fileOf(...changes: string[]) {
  const file = new Sqlite(':memory:')
  bringUpToDate(file)
  // One record makes lb_user a table in use, so its differences can't be settled by dropping the
  // table and creating it afresh.
  file.exec("INSERT INTO lb_user (id, lb_autograph) VALUES ('1', '路上')")
  for (const change of changes) file.exec(change)
  return file
}

/**
 * Sorts columns by name, because ALTER TABLE adds at the end: lb_stature dropped and added again
 * counts as the same structure. Indexes are listed by name too.
 */
const structure = (file: Sqlite.Database) =>
  file.prepare("SELECT name, (SELECT group_concat(name || ' ' || type) FROM (SELECT * FROM pragma_table_info(m.name) ORDER BY name)) FROM sqlite_master m ORDER BY name").raw().all()

test.each([
  ['a table has come', 'DROP TABLE lb_like'],
  ['a column has come', 'ALTER TABLE lb_user DROP COLUMN lb_stature'],
  ['an empty table has gone', 'CREATE TABLE lb_ride_photo (id text PRIMARY KEY)'],
  ['an empty table has other columns now', 'DROP TABLE lb_like', 'CREATE TABLE lb_like (lb_user_id text PRIMARY KEY)'],
  ['an empty column has gone, and what was found by it', 'ALTER TABLE lb_user ADD COLUMN lb_motto text', 'CREATE INDEX user_motto ON lb_user (lb_motto)'],
  ['an empty column has another type now', 'ALTER TABLE lb_user DROP COLUMN lb_stature', 'ALTER TABLE lb_user ADD COLUMN lb_stature text'],
])('a file goes on working, with all its records, when %s since', (_, ...changes) => {
  const file = fileOf(...changes)
  bringUpToDate(file)
  expect(structure(file)).toEqual(structure(fileOf()))
  expect(file.prepare('SELECT id, lb_autograph FROM lb_user').raw().all()).toEqual([['1', '路上']])
})

test.each([
  ['a table that nobody reads any more', '"lb_ride_photo"', 'CREATE TABLE lb_ride_photo (id text)', 'INSERT INTO lb_ride_photo VALUES (1)'],
  ['a column that nobody reads any more', '"lb_motto"', 'ALTER TABLE lb_user ADD COLUMN lb_motto text', "UPDATE lb_user SET lb_motto = ''"],
  ['a column of another type', '"lb_stature"', 'ALTER TABLE lb_user DROP COLUMN lb_stature', "ALTER TABLE lb_user ADD COLUMN lb_stature text DEFAULT '175'"],
  ['records without what they need now', '"lb_if_merchant"', 'ALTER TABLE lb_user DROP COLUMN lb_if_merchant'],
])('one with %s is left alone', (_, reason, ...changes) => {
  // lb_empty is dropped before the reason to refuse is found, so equal bytes afterwards prove that
  // the drop was rolled back.
  const file = fileOf('CREATE TABLE lb_empty (id text)', ...changes)
  const before = file.serialize()
  expect(() => bringUpToDate(file)).toThrow(reason)
  expect(file.serialize().equals(before)).toBe(true)
})
