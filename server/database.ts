import { fsyncSync, mkdirSync, openSync } from 'node:fs'
import { join } from 'node:path'
import Sqlite from 'better-sqlite3'
import { drizzle } from 'drizzle-orm/better-sqlite3'
import { bringUpToDate } from './schema'
import { settings } from './settings'

function open() {
  if (settings.inMemory) return new Sqlite(':memory:')
  mkdirSync(settings.dataFolder, { recursive: true })
  const file = new Sqlite(join(settings.dataFolder, 'market.db'))
  file.pragma('journal_mode = WAL')
  file.pragma('synchronous = NORMAL')
  return file
}

const sqlite = open()

// `get` stops at the first row, and doesn't hear that what it has written found no room on the disk. `all` does.
const prepare = sqlite.prepare.bind(sqlite)
sqlite.prepare = ((text: string) => {
  const statement = prepare(text)
  return statement.readonly ? statement : Object.assign(statement, { get: (...values: unknown[]) => statement.all(...values)[0] })
}) as typeof prepare

try {
  bringUpToDate(sqlite)
} catch (error) {
  const reason = `
  The market in ${settings.dataFolder} can't go on with this version: ${(error as Error).message}. Nothing has been changed.
  It goes on with the one that it comes from. "npm run reset" removes it, and the next start brings a new one.
`
  if (import.meta.env?.DEV) throw new Error(reason) // the next change may mend it
  console.error(reason)
  process.exit(1)
}

export const db = drizzle(sqlite)

/** How many of `together` are under way. SQLite can't say: a test runs in a transaction of its own. */
let depth = 0
let waiting: (() => void)[] = []

let mustLast = false
/** For money: no power cut takes back the present transaction. To wait for the disk after every other one, too, would cost 2 ms each. */
export const outlastPowerCut = () => { mustLast = true }

let log: number | undefined
/** After a commit SQLite would do the same with `synchronous = FULL`, but that can't be switched on within a transaction. */
function reachDisk() {
  mustLast = false
  if (!settings.inMemory) fsyncSync(log ??= openSync(`${sqlite.name}-wal`, 'r+'))
}

/** All or nothing. */
export function together<T>(work: () => T): T {
  // A full disk can end the whole transaction within one step of it.
  if (depth && !sqlite.inTransaction) throw new Error('The transaction has been taken back')
  const before = waiting.length
  let result: T
  depth++
  try {
    result = sqlite.transaction(work)()
  } catch (error) {
    waiting.length = before
    throw error
  } finally {
    depth--
  }
  if (!depth) {
    if (mustLast) reachDisk()
    const stored = waiting
    waiting = []
    for (const then of stored) then()
  }
  return result
}

/** Tells others of a change only when it has been stored: after the present transaction, and never if that fails. */
export function onceStored(then: () => void) {
  if (depth) waiting.push(then)
  else then()
}
