import Sqlite from 'better-sqlite3'
import { expect, test } from 'vitest'
import { bringUpToDate, isOutdated } from './schema'

/** The file of a version that differed from this one. */
function fileOf(...changes: string[]) {
  const file = new Sqlite(':memory:')
  bringUpToDate(file)
  file.exec("INSERT INTO lb_user (id, lb_autograph) VALUES ('1', '路上')")
  for (const change of changes) file.exec(change)
  return file
}

test('a file goes on working when tables and columns have come since', () => {
  const file = fileOf('DROP TABLE lb_like', 'ALTER TABLE lb_user DROP COLUMN lb_stature')
  expect([isOutdated(new Sqlite(':memory:')), isOutdated(file)]).toEqual([false, false])
  bringUpToDate(file)
  expect(file.prepare('SELECT lb_autograph, lb_stature, (SELECT count(*) FROM lb_like) likes FROM lb_user').all())
    .toEqual([{ lb_autograph: '路上', lb_stature: null, likes: 0 }])
})

test.each([
  ['a table that nobody reads any more', 'CREATE TABLE lb_evaluate_give_like (lb_user_id text)'],
  ['a column that nobody reads any more', 'ALTER TABLE lb_message ADD COLUMN lb_order_id text'],
  ['records without what they need now', 'ALTER TABLE lb_user DROP COLUMN lb_if_merchant'],
])('one with %s is left alone', (_, change) => {
  expect(isOutdated(fileOf(change))).toBe(true)
})
