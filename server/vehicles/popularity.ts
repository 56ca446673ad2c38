import { sql } from 'drizzle-orm'
import { db } from '../database'
import { vehicleBrowses, vehicles } from '../tables'
import { fromNow, hour } from '../time'

/** How often each vehicle was looked at in the last 30 days (`vehicle_id`, `looks`). */
const popularity = sql.raw('temp.popularity')
db.run(sql`CREATE TEMP TABLE popularity (vehicle_id TEXT PRIMARY KEY, looks INTEGER) WITHOUT ROWID`)

let counted = 0

/** Most looked at first. The looks are counted anew at most once a minute; nobody waits for that but the first who asks. */
export function byPopularity() {
  if (Date.now() - counted > 60_000) {
    if (counted) setImmediate(countLooks)
    else countLooks()
    counted = Date.now()
  }
  return sql`(SELECT looks FROM ${popularity} WHERE vehicle_id = ${vehicles.id}) DESC`
}

function countLooks() {
  db.run(sql`DELETE FROM ${popularity}`)
  db.run(sql`INSERT INTO ${popularity} SELECT vehicle_id, count(*) FROM ${vehicleBrowses}
    WHERE vehicle_id IS NOT NULL AND create_time > ${fromNow(-30 * 24 * hour)} GROUP BY vehicle_id`)
}
