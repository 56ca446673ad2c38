import { sql, type SQLWrapper } from 'drizzle-orm'
import { vehicleEvaluations } from '../tables'

/** With one decimal, as scores are shown; 0 before the first evaluation. */
const average = (stars: SQLWrapper) => sql<number>`coalesce(round(avg(${stars}), 1), 0)`

type Stars = Record<'lbBasicsCarCondition' | 'lbDriveExperience' | 'lbOwnerAttitude', SQLWrapper>

/** Averages over evaluations. Stars that somebody hasn't given enter none. */
export function scoresOf({ lbBasicsCarCondition: basics, lbDriveExperience: drive, lbOwnerAttitude: attitude }: Stars) {
  const all = [basics, drive, attitude]
  const sum = sql.join(all.map(stars => sql`ifnull(${stars}, 0)`), sql` + `)
  const given = sql.join(all.map(stars => sql`(${stars} IS NOT NULL)`), sql` + `)
  return {
    totalEvaluate: average(sql`1.0 * (${sum}) / nullif(${given}, 0)`),
    basicsEvaluate: average(basics),
    driveEvaluate: average(drive),
    attitudeEvaluate: average(attitude),
  }
}

export const scores = scoresOf(vehicleEvaluations)
