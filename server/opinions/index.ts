import { and, eq, inArray, ne, sql, type SQL, type SQLWrapper } from 'drizzle-orm'
import { reportReasons } from '../../src/shared/reportReasons'
import { db, together } from '../database'
import type { News } from '../events'
import { profileCounts } from '../people/accounts'
import { refuse } from '../refusal'
import { byId, isOneOf, numberOf } from '../rows'
import { comments, likes, reports, systemMessages, type User } from '../tables'

/** Likes, reports and comments (`comments.ts`) on records of any kind. Each subject registers its own kinds. */

export interface Subject {
  id: string
  /** Whom a like or a comment concerns */
  author: string
  /** What a comment tells the author, or a reply whom it answers. Its writer's name is put before the text, the comment behind it. */
  news?: (isReply: boolean) => News | undefined
  /** What was commented on, as its author's list of comments shows it */
  shown?: { text: string; pictures: string | null; time: string }
}

/** Gives a record to whoever may see it, and refuses everybody else. Visitors have no id. */
type Find = (id: string | undefined, userId: string | undefined) => Subject

/** Stores the number of likes in the record itself, where a list is in their order. */
type KeepLikes = (id: string, likenum: number) => void

const kinds = new Map<string, { find: Find; keepLikes?: KeepLikes }>()

/** From now on records of this kind can be liked, reported and commented on. Whoever deletes one calls `removeOpinions`, too. */
export const takesOpinions = (kind: string, find: Find, keepLikes?: KeepLikes) => void kinds.set(kind, { find, keepLikes })

export function subjectOf(kind: string, ...who: Parameters<Find>) {
  const known = kinds.get(kind)
  if (!known) throw new Error(`"${kind}" takes no opinions`)
  return known.find(...who)
}

export const commentBy = (id?: string) => byId(comments, id) ?? refuse('该留言不存在')

takesOpinions('comment', (id, userId) => {
  const comment = commentBy(id)
  subjectOf(comment.kind, comment.recordId, userId)
  return { id: comment.id, author: comment.userid }
})

/** The opinions of one sort about a record, or about each row of a query. */
export const about = (table: typeof likes | typeof reports | typeof comments, kind: string | SQLWrapper, id: string | SQLWrapper = '') =>
  and(eq(table.kind, kind), eq(table.recordId, id))

// --- likes ---------------------------------------------------------------------------------------

/** Whatever adds or removes a like does so here; with a record that is deleted they go by themselves. */
const changeLikes = (kind: string, recordId: string, change: () => void) => together(() => {
  change()
  kinds.get(kind)?.keepLikes?.(recordId, numberOf(likes, about(likes, kind, recordId)))
})

export function like(kind: string, id: string | undefined, user: User) {
  const { id: recordId, author } = subjectOf(kind, id, user.id)
  changeLikes(kind, recordId, () =>
    db.insert(likes).values({ kind, recordId, userid: user.id, beuserid: author }).onConflictDoNothing().run())
}

export function unlike(kind: string, id = '', user: User) {
  changeLikes(kind, id, () => db.delete(likes).where(and(about(likes, kind, id), eq(likes.userid, user.id))).run())
}

/** For requests that like and unlike by turns. Tells whether the user likes it from now on. */
export const toggleLike = (kind: string, id = '', user: User) => together(() => {
  const isLiked = db.select().from(likes).where(and(about(likes, kind, id), eq(likes.userid, user.id))).get() !== undefined
  if (isLiked) unlike(kind, id, user)
  else like(kind, id, user)
  return !isLiked
})

/** Whoever has received a like can do without it. */
export function removeLike(kind: string, id = '', author: User) {
  const own = and(eq(likes.id, id), eq(likes.kind, kind), eq(likes.beuserid, author.id))
  const like = db.select().from(likes).where(own).get() ?? refuse('该点赞不存在')
  changeLikes(kind, like.recordId, () => db.delete(likes).where(own).run())
}

/** Others' likes of what somebody has made. */
export const praiseOf = (kind: string, userId: string) => and(eq(likes.beuserid, userId), eq(likes.kind, kind), ne(likes.userid, userId))

/** For kinds whose likes are listed for the author: the profile's number is that of the rows. */
export const countsAsPraise = (kind: string) => profileCounts(userId => ({ praise: numberOf(likes, praiseOf(kind, userId)) }))

/**
 * A column of a list's query: how many like each row. SQLite counts for all that it must sort: a long list wants an index in its
 * order, and one in the order of likes has their number in its records (`KeepLikes`).
 */
export const likesOf = (kind: string | SQLWrapper, id: SQLWrapper) => db.$count(likes, about(likes, kind, id))

/** The same: 1 where the user does, else 0. */
export const likedBy = (userId: string | undefined, kind: string | SQLWrapper, id: SQLWrapper) =>
  db.$count(likes, and(about(likes, kind, id), eq(likes.userid, userId ?? '')))

/** The same: how many comments and replies each row has. */
export const commentsOn = (kind: string | SQLWrapper, id: SQLWrapper) => db.$count(comments, about(comments, kind, id))

// --- reports -------------------------------------------------------------------------------------

export const reasons = reportReasons.map((reportname, n) => ({ id: String(n + 1), reportname }))

/** For the operator's staff. Of several by one user the last counts. */
export function report(kind: string, id: string | undefined, user: User, reportid = '') {
  const { id: recordId } = subjectOf(kind, id, user.id)
  if (!reasons.some(({ id }) => id === reportid)) refuse('请选择举报理由')
  db.insert(reports).values({ kind, recordId, userid: user.id, reportid })
    .onConflictDoUpdate({ target: [reports.kind, reports.recordId, reports.userid], set: { reportid } }).run()
}

// --- what goes with a record ---------------------------------------------------------------------

/** The ids of these comments and of all replies below them. */
export const withReplies = (those: SQL | undefined) => sql`(
  WITH RECURSIVE branch(id) AS (
    SELECT ${comments.id} FROM ${comments} WHERE ${those}
    UNION SELECT ${comments.id} FROM ${comments} JOIN branch ON ${comments.commentbackid} = branch.id
  ) SELECT id FROM branch)`

function removeComments(those: SQL | undefined) {
  const ids = withReplies(those)
  for (const table of [likes, reports, systemMessages]) db.delete(table).where(and(eq(table.kind, 'comment'), inArray(table.recordId, ids))).run()
  db.delete(comments).where(inArray(comments.id, ids)).run()
}

/** Removes a comment or reply with all that stands below it, and what it has told. Who may do so is the area's to check. */
export const removeComment = (id: string) => together(() => removeComments(eq(comments.id, id)))

/** Removes all opinions about records that are deleted. */
export const removeOpinions = (kind: string, ids: string[]) => together(() => {
  const theirs = (table: typeof likes | typeof reports | typeof comments) => and(eq(table.kind, kind), isOneOf(table.recordId, ids))
  removeComments(theirs(comments))
  for (const table of [likes, reports]) db.delete(table).where(theirs(table)).run()
})
