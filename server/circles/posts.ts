import { and, desc, eq, sql, type SQL } from 'drizzle-orm'
import type { PersonInRow } from '../../src/api/user'
import { db } from '../database'
import { commentsOn, likedBy } from '../opinions'
import { peopleInRows } from '../people/accounts'
import { refuse } from '../refusal'
import { isOneOf, page } from '../rows'
import { articleBlocks, identities, posts, type PostKind } from '../tables'

export const newest = [desc(posts.createTime), desc(posts.id)]

const contentTypes = { article: 1, dynamic: 2, video: 3 } as const satisfies Record<PostKind, number>

/** A post of one kind; ids travel with their kind. */
export const postBy = (kind: PostKind, id = '') =>
  db.select().from(posts).where(and(eq(posts.id, id), eq(posts.kind, kind))).get() ?? refuse('该内容已被删除')

/** Of an article, be it a circle's or an area's. */
export const blocksOf = (articleid: string) => db.select({ content: articleBlocks.content, paragraph: articleBlocks.paragraph }).from(articleBlocks)
  .where(eq(articleBlocks.articleid, articleid)).orderBy(articleBlocks.paragraph).all()

/** Puts the author's names and pictures to each row: those of the identity where the staff have posted. */
export function withAuthors<Row extends { userid: string; robotid?: string | null }>(rows: Row[]) {
  const personOf = peopleInRows(rows.map(({ userid }) => userid))
  const posing = new Map(db.select().from(identities).where(isOneOf(identities.id, rows.flatMap(({ robotid }) => robotid ?? []))).all()
    .map(({ id, robotName, robotUrl }): [string, PersonInRow] => [id, {
      lb_wechat_nickname: robotName, lb_alipay_nickname: robotName, lb_nickname: robotName,
      lb_wechat_url: robotUrl, lb_alipay_url: robotUrl, lb_head_url: robotUrl,
    }]))
  return rows.map(({ robotid, ...row }) =>
    ({ ...row, ...posing.get(robotid ?? '') ?? personOf(row.userid), robotstate: robotid ? 2 : 1 }))
}

/** A post as lists show it: `db.select(postInRow(viewerId)).from(posts)`. */
export const postInRow = (viewerId: string | undefined) => ({
  id: posts.id,
  kind: posts.kind,
  userid: posts.userid,
  robotid: posts.robotid,
  circleid: posts.circleid,
  content: posts.content,
  othertext: posts.othertext,
  videolink: sql<string>`ifnull(${posts.videolink}, '')`,
  location: posts.location,
  boutique: posts.boutique,
  placedtop: posts.placedtop,
  likenum: posts.likenum,
  viewsnum: posts.viewsnum,
  create_time: posts.createTime,
  countNum: commentsOn(posts.kind, posts.id),
  givelikeNum: likedBy(viewerId, posts.kind, posts.id),
})

/** One page of a list that mixes the kinds, in this order, else the newest first. */
export function mixedPosts(which: SQL | undefined, viewerId: string | undefined, { page: number, size }: { page?: string; size?: string }, ...order: SQL[]) {
  const { list, ...counts } = page(db.select(postInRow(viewerId)).from(posts).where(which).orderBy(...order, ...newest), number, size)
  return { ...counts, list: withAuthors(list).map(({ kind, ...row }) => ({ ...row, contenttype: contentTypes[kind] })) }
}
