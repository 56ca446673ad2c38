import { and, desc, eq, getTableColumns, inArray, isNull } from 'drizzle-orm'
import { longestComment } from '../../src/shared/longestComment'
import { nameOf } from '../../src/shared/people/person'
import { db, together } from '../database'
import { tell } from '../events'
import { facesOf } from '../people/faces'
import { checkPublished } from '../published'
import { refuse } from '../refusal'
import { isOneOf, page } from '../rows'
import { comments, type User } from '../tables'
import { about, commentBy, likedBy, likesOf, subjectOf, withReplies, type Subject } from '.'

type Comment = typeof comments.$inferSelect

/** A reply as pages show it: below a comment (`commentbackstatus` 0) or below another reply (1). */
export interface Reply {
  id: string
  commentbackid: string
  commentbackstatus: number
  userid: string
  username: string
  headportrait: string
  /** Whom it answers */
  becommentname: string
  comdetails: string
  createTime: string
  replies: Reply[]
}

interface Paging {
  page?: string
  size?: string
  /** The number of the first page */
  first?: number
}

/** A page of the comments on a record, the newest first, with all replies. The area puts them under the keys of its endpoint. */
export function thread(kind: string, id: string | undefined, viewerId: string | undefined, { page: number, size, first = 0 }: Paging) {
  const { id: recordId } = subjectOf(kind, id, viewerId)
  const { list, ...counts } = page(
    db.select({ ...getTableColumns(comments), likenum: likesOf('comment', comments.id), givelikenum: likedBy(viewerId, 'comment', comments.id) })
      .from(comments).where(and(about(comments, kind, recordId), isNull(comments.commentbackid)))
      .orderBy(desc(comments.createTime), desc(comments.id)),
    number, size, first)
  const rows = db.select().from(comments).where(inArray(comments.id, withReplies(isOneOf(comments.id, list.map(({ id }) => id)))))
    .orderBy(comments.createTime, comments.id).all()
  const faceOf = facesOf(rows.flatMap(({ userid, beuserid }) => [userid, beuserid]))

  const shown = ({ id, userid, comdetails, createTime }: Comment) => ({ id, userid, ...faceOf(userid), comdetails, createTime })
  const below = new Map<string, Comment[]>(rows.map(({ id }) => [id, []]))
  for (const row of rows) below.get(row.commentbackid ?? '')?.push(row)
  const repliesTo = (commentbackid: string, commentbackstatus = 0): Reply[] => below.get(commentbackid)!.map(reply => ({
    ...shown(reply), commentbackid, commentbackstatus, becommentname: faceOf(reply.beuserid).username, replies: repliesTo(reply.id, 1),
  }))
  return { ...counts, list: list.map(({ likenum, givelikenum, ...comment }) =>
    ({ ...shown(comment), likenum, givelikenum, replies: repliesTo(comment.id) })) }
}

// --- writing -------------------------------------------------------------------------------------

function write(user: User, comment: typeof comments.$inferInsert, news: Subject['news']) {
  const { comdetails } = comment
  if (!comdetails.trim()) refuse('请输入您想说的')
  if (comdetails.length > longestComment) refuse(`内容不能超过${longestComment}字`)
  checkPublished(user, comdetails)
  together(() => {
    const { id } = db.insert(comments).values(comment).returning({ id: comments.id }).get()
    const told = comment.beuserid === user.id ? undefined : news?.(Boolean(comment.commentbackid))
    if (told) tell(comment.beuserid, { about: { kind: 'comment', id }, ...told, text: `${nameOf(user)}${told.text}：${comdetails}` })
  })
}

export function comment(kind: string, id: string | undefined, user: User, comdetails: string) {
  const { id: recordId, author, news } = subjectOf(kind, id, user.id)
  write(user, { kind, recordId, userid: user.id, beuserid: author, comdetails }, news)
}

/** Answers a comment or reply on a record of any kind: its author, or of those who have written there the one of that name. */
export function reply(id: string | undefined, user: User, comdetails: string, name?: string) {
  const asked = commentBy(id)
  let above = asked
  // Pages show three levels: whatever answers the third stands on it, too.
  const parent = above.commentbackid && commentBy(above.commentbackid)
  if (parent && parent.commentbackid) above = parent
  const { kind, recordId } = above
  const { news } = subjectOf(kind, recordId, user.id)
  const there = [above, ...above.commentbackid ? db.select().from(comments).where(eq(comments.commentbackid, above.id)).all() : []]
  const faceOf = facesOf(there.map(({ userid }) => userid))
  const answered = name === undefined ? asked : there.findLast(({ userid }) => faceOf(userid).username === name) ?? above
  write(user, { kind, recordId, commentbackid: above.id, userid: user.id, beuserid: answered.userid, comdetails }, news)
}
