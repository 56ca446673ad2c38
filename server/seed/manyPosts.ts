import { eq, sql, type SQL } from 'drizzle-orm'
import { db } from '../database'
import { circleMembers, circles, follows, likes, posts, topics, users } from '../tables'
import { clubs } from './circles'
import { multiply, numbers, whole } from './many'
import { people } from './people'

const made = (first: number, place: SQL) => sql`${sql.raw(`'${first}'`)} || (100000000 + ${place})`

/**
 * Adds circles with five riders each, and posts with their likes. The first circle of the seed is the largest: all new
 * riders join it, and every tenth post is there. Every twentieth post is the rider's, whom they all follow.
 */
export function seedManyPosts(circleCount: number, postCount: number): void {
  const riders = whole(circleCount * 5)
  const rider = (step: number) => made(6, sql`i * ${whole(step)} % ${riders}`)
  const somewhere = made(5, sql`i * 31 % ${whole(circleCount)}`)
  const earlier = sql`datetime('now', 'localtime', '-' || (i * 37 % 700000) || ' minutes')`
  if (circleCount) {
    multiply(users, circleCount * 5, { id: made(6, sql`i - 1`), lbMobile: sql`NULL`, lbAppOpenid: sql`NULL`, lbUnionid: sql`NULL`, lbAlipayId: sql`NULL` })
    multiply(circles, circleCount, { id: made(5, sql`i - 1`), userid: rider(7), circlename: sql`old.circlename || i`, createTime: earlier }, eq(circles.audit, 2))
    const join = (circle: SQL, count: number, step: number) => db.run(sql`INSERT OR IGNORE INTO ${circleMembers} (circleid, userid, seen_time, create_time)
      SELECT ${circle}, ${rider(step)}, ${earlier}, ${earlier} FROM ${numbers(count)}`)
    join(somewhere, circleCount * 25, 1)
    join(sql`${clubs.full}`, circleCount * 5, 1)
    db.run(sql`INSERT INTO ${follows} (userid, focusid, create_time) SELECT ${rider(1)}, ${people.rider}, ${earlier} FROM ${numbers(circleCount * 5)}`)
  }
  if (!postCount) return
  const circle = circleCount ? sql`iif(i % 10, ${somewhere}, ${clubs.full})` : sql`old.circleid`
  const author = circleCount ? sql`iif(i % 20 = 3, ${people.rider}, ${rider(3)})` : sql`old.userid`
  const common = { circleid: circle, userid: author, createTime: earlier }
  multiply(posts, postCount, {
    ...common, id: made(6, sql`i - 1`), circletype: sql`(SELECT circletype FROM ${circles} WHERE id = ${circle})`, likenum: sql`0`,
    placedtop: sql`iif(i % 1000, 2, old.placedtop)`, boutique: sql`iif(i % 10, 2, old.boutique)`,
  })
  multiply(topics, Math.ceil(postCount / 20), { ...common, id: made(7, sql`i - 1`) })
  db.run(sql`INSERT OR IGNORE INTO ${likes} (id, kind, record_id, userid, beuserid, create_time)
    SELECT ${made(8, sql`i`)}, liked.kind, liked.id, ${circleCount ? rider(11) : people.rider}, liked.userid, ${earlier}
    FROM ${numbers(postCount * 3)} JOIN ${posts} AS liked ON liked.id = ${made(6, sql`i * i % ${whole(postCount)}`)}`)
  db.run(sql`UPDATE ${posts} SET likenum = (SELECT count(*) FROM ${likes} WHERE kind = ${posts.kind} AND record_id = ${posts.id})`)
}
