import { sql } from 'drizzle-orm'
import { afterEach, beforeEach } from 'vitest'
import { db } from '../../server/database'

// Whatever a test does to the back end's records is taken back after it.
beforeEach(() => void db.run(sql`SAVEPOINT test`))
afterEach(() => {
  db.run(sql`ROLLBACK TO test`)
  db.run(sql`RELEASE test`)
})
