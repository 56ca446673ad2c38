import { accessSync, constants, mkdirSync } from 'node:fs'
import { join } from 'node:path'
import Sqlite from 'better-sqlite3'
import { drizzle } from 'drizzle-orm/better-sqlite3'
import { bringUpToDate } from './schema'
import { settings } from './settings'

const anew = '"npm run reset" removes the market, and the next start brings a new one.'

/** In development the next change may mend it. */
function end(reason: string): never {
  if (import.meta.env?.DEV) throw new Error(reason)
  console.error(`\n  ${reason}\n`)
  process.exit(1)
}

/** For work that nothing goes on without: ends with the reason when the data folder is full, damaged or somebody else's. */
export function inFolder<Result>(work: () => Result, onOther = (error: unknown): never => { throw error }): Result {
  try {
    return work()
  } catch (error) {
    const { code = '', message } = (error instanceof Error && error.cause || error) as NodeJS.ErrnoException
    // These two of SQLite's are faults of the records.
    if (!/^(E[A-Z]+|SQLITE_(?!ERROR|CONSTRAINT)\w+)$/.test(code)) return onOther(error)
    const reason = code === 'SQLITE_IOERR_SHMSIZE' ? 'the disk is full' : message
    const isDamaged = /CORRUPT|NOTADB/.test(code)
    end(`The market can't use ${settings.dataFolder}: ${reason}.${isDamaged ? `\n  Unless you have a copy of it, ${anew}` : ''}`)
  }
}

function open() {
  if (settings.inMemory) return new Sqlite(':memory:')
  mkdirSync(settings.dataFolder, { recursive: true })
  accessSync(settings.dataFolder, constants.W_OK)
  const file = new Sqlite(join(settings.dataFolder, 'market.db'))
  accessSync(file.name, constants.W_OK) // SQLite opens it all the same, and fails later
  file.pragma('journal_mode = WAL')
  file.pragma('synchronous = FULL') // no power cut takes back what somebody has been told
  return file
}

const sqlite = inFolder(open)

// `get` stops at the first row, and doesn't hear that what it has written found no room on the disk. `all` does.
const prepare = sqlite.prepare.bind(sqlite)
sqlite.prepare = ((text: string) => {
  const statement = prepare(text)
  return statement.readonly ? statement : Object.assign(statement, { get: (...values: unknown[]) => statement.all(...values)[0] })
}) as typeof prepare

inFolder(() => bringUpToDate(sqlite), error => end(`The market in ${settings.dataFolder} can't go on with this version: ${(error as Error).message}. Nothing has been changed.
  It goes on with the one that it comes from. ${anew}`))

export const db = drizzle(sqlite)

/** How many of `together` are under way. SQLite can't say: a test runs in a transaction of its own. */
let depth = 0
let waiting: (() => void)[] = []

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
