import { and, eq, getTableColumns, inArray, sql } from 'drizzle-orm'
import { cover, platform } from '../orders/offer'
import { db } from '../database'
import { refuse } from '../refusal'
import { byId } from '../rows'
import { rides, signUps } from '../tables'
import { stamp } from '../time'
import { coming } from './signUps'

/** What a policy costs, in yuan per copy and day, and what it covers. */
export const insurancePrices = {
  lbRidingAccident: platform.accident, lbCarDamageInsurance: platform.damage, lbTertiumQuid: 8, lbDaoQiang: 5,
}
export const insuranceTerms = {
  lbRidingAccidentCoverage: cover.lbRidingAccidentCoverage,
  lbCarDamageInsuranceCoverage: cover.lbCarDamageInsuranceCover,
  lbTertiumQuidCoverage: cover.lbTertiumQuidCoverage,
  lbTertiumQuidRatio: cover.lbTertiumQuidRatio,
  lbDaoQiangCoverage: cover.lbDaoQiangCoverage,
  lbDaoQiangRatio: cover.lbDaoQiangProportion,
}

const isFull = sql`${rides.numberCount} <= ${db.$count(signUps, and(eq(signUps.activityId, rides.id), inArray(signUps.status, coming)))}`

/** A column: where a ride stands. Riders who have their place needn't know that no other is left. */
export const staty = (isClosed = isFull) => sql<string>`CASE
  WHEN ${rides.overTime} <= ${stamp()} THEN '已结束' WHEN ${rides.setoutTime} <= ${stamp()} OR ${isClosed} THEN '报名截止' ELSE '进行中' END`
export const statyForRiders = () => staty(sql`FALSE`)

export const rideBy = (id?: string) => byId(rides, id) ?? refuse('该活动不存在')

/** The same with where it stands. */
export const rideToday = (id = '') =>
  db.select({ ...getTableColumns(rides), staty: staty() }).from(rides).where(eq(rides.id, id)).get() ?? refuse('该活动不存在')

/** A ride as lists show it: `db.select(inRow()).from(rides)`. */
export const inRow = (state = staty()) => ({
  id: rides.id,
  staty: state,
  cover_photo: rides.coverPhoto,
  lb_release_theme: rides.lbReleaseTheme,
  city: rides.city,
  setout_time: rides.setoutTime,
  end_time: rides.endTime,
})
