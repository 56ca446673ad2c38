import { and, eq, isNull, not, sql } from 'drizzle-orm'
import { circleName } from '../../src/shared/circles/circleName'
import { db, together } from '../database'
import { refuse } from '../refusal'
import { byId } from '../rows'
import { circleMembers, circles, posts, vehicleBrands, vehicleTypes, type CircleRecord } from '../tables'
import { stamp } from '../time'

export const circleBy = (id?: string) => byId(circles, id) ?? refuse('该圈子不存在')

export const isListed = eq(circles.audit, 2)

/** One that the staff have not approved is there for its creator alone; without a viewer it is there for nobody. */
export function visibleCircle(id: string | undefined, viewerId?: string): CircleRecord {
  const circle = circleBy(id)
  return circle.audit === 2 || circle.userid === viewerId ? circle : refuse('该圈子尚未通过审核')
}

export const isMember = (circleid: string, userid: string) =>
  Boolean(db.select({ userid: circleMembers.userid }).from(circleMembers).where(and(eq(circleMembers.circleid, circleid), eq(circleMembers.userid, userid))).get())

/** Tells whether the user has not been a member before. */
export const join = (circleid: string, userid: string) =>
  db.insert(circleMembers).values({ circleid, userid }).onConflictDoNothing().run().changes > 0

/** A member leaves. Without its owner a circle looks for another; one that nobody else has seen yet goes as well. */
export const leave = (circleid: string, userid: string) => together(() => {
  db.delete(circleMembers).where(and(eq(circleMembers.circleid, circleid), eq(circleMembers.userid, userid))).run()
  const owned = and(eq(circles.id, circleid), eq(circles.userid, userid))
  db.delete(circles).where(and(owned, not(isListed))).run()
  db.update(circles).set({ userid: null, circlemain: null, releasewechat: null }).where(owned).run()
})

/** What is posted from now on is new to this member. */
export const noteLook = (circleid: string, userid: string) => db.update(circleMembers).set({ seenTime: stamp() })
  .where(and(eq(circleMembers.circleid, circleid), eq(circleMembers.userid, userid))).run()

const ofCircle = eq(circleMembers.circleid, circles.id)
export const memberCount = db.$count(circleMembers, ofCircle)
export const postCount = db.$count(posts, eq(posts.circleid, circles.id))

const brandName = sql<string | null>`(SELECT ${vehicleBrands.lbName} FROM ${vehicleBrands} WHERE ${vehicleBrands.id} = ${circles.brandid})`
const modelsName = sql<string | null>`(SELECT ${vehicleTypes.lbName} FROM ${vehicleTypes} WHERE ${vehicleTypes.id} = ${circles.modelsid})`

/** Does the text stand in the name under which a circle is shown? */
export const isNamed = (text = '') => text.trim() ? sql`instr(lower(CASE ${circles.circletype} WHEN 1 THEN ${circles.circlename}
  WHEN 2 THEN ${circles.areaid} ELSE concat_ws('-', ${brandName}, ${circles.vehiclename}, ${modelsName}) END), ${text.trim().toLowerCase()})` : undefined

/** What a circle is called by. */
export const named = { circletype: circles.circletype, circlename: circles.circlename, cityName: circles.areaid, brandName, modelsName }

/** A circle as lists show it: `db.select(inRow(viewerId)).from(circles)`. */
export const inRow = (viewerId = '') => ({
  id: circles.id,
  ...named,
  vehiclename: circles.vehiclename,
  coverpicture: circles.coverpicture,
  circlemain: circles.circlemain,
  memberNum: db.$count(circleMembers, and(ofCircle, eq(circleMembers.userid, viewerId))),
  countNum: memberCount,
  recruitstate: sql<number>`${isNull(circles.userid)}`,
})

/** The same with all that its own page and its forms show. */
export const inDetail = (viewerId = '') => ({
  ...inRow(viewerId),
  areaid: circles.areaid,
  brandid: circles.brandid,
  modelsid: circles.modelsid,
  userid: circles.userid,
  releasewechat: sql<string | null>`iif(${circles.userid} = ${viewerId}, ${circles.releasewechat}, NULL)`,
  circlecontent: circles.circlecontent,
  circleinterest: circles.circleinterest,
  robottype: circles.robottype,
})

/** As notices call it. */
export const nameOfCircle = (id: string) => circleName(db.select(inRow()).from(circles).where(eq(circles.id, id)).get()!)
