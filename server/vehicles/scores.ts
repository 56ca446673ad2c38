import { sql, type SQLWrapper } from 'drizzle-orm'
import { vehicleEvaluations as evaluations } from '../tables'

/** With one decimal, as scores are shown; 0 before the first evaluation. */
const average = (stars: SQLWrapper) => sql<number>`coalesce(round(avg(${stars}), 1), 0)`

const { lbBasicsCarCondition: basics, lbDriveExperience: drive, lbOwnerAttitude: attitude } = evaluations

export const scores = {
  totalEvaluate: average(sql`(${basics} + ${drive} + ${attitude}) / 3.0`),
  basicsEvaluate: average(basics),
  driveEvaluate: average(drive),
  attitudeEvaluate: average(attitude),
}
