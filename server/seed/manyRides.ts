import { eq, sql } from 'drizzle-orm'
import { rides, signUps } from '../tables'
import { multiply, whole } from './many'
import { trips } from './rides'

/** Adds rides of three years with ten places taken in each. They have no group rooms. */
export function seedManyRides(count: number): void {
  if (!count) return
  const near = (column: string) => sql`datetime(old.${sql.identifier(column)}, (i * 37 % 1000 - 800) || ' days')`
  const made = (first: string) => sql`${first} || (100000000 + i)`
  const id = made('6')
  multiply(rides, count, {
    id, chatRoomId: id, setoutTime: near('setout_time'), endTime: near('end_time'), overTime: near('over_time'), createTime: near('create_time'),
  }, eq(rides.calledOff, false))
  multiply(signUps, count * 10, {
    id: made('7'), activityId: sql`'6' || (100000001 + i % ${whole(count)})`, userId: made('6'), feeHeld: sql`FALSE`,
  }, eq(signUps.activityId, trips.over))
}
