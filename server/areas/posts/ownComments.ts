import { and, desc, eq, isNull } from 'drizzle-orm'
import type { AnySQLiteColumn } from 'drizzle-orm/sqlite-core'
import {
  delCircleArticleComment, deleteUserDynamicComment, deleteUserVideoComment, getCircleArticle, selectUserDynamicComList, selectUserVideoComList,
} from '../../../src/api/comment'
import { answer } from '../../answer'
import { db } from '../../database'
import { commentBy, removeComment } from '../../opinions'
import { refuse } from '../../refusal'
import { page } from '../../rows'
import type { Asker } from '../../session'
import { comments, posts, type PostKind } from '../../tables'

/** What somebody has said about posts. Replies go with the comment that they stand below. */

interface Asked {
  userid?: string
  page?: string
  size?: string
}

const commentsOf = <Post extends Record<string, AnySQLiteColumn>>(kind: PostKind, post: Post) => ({ userid, page: number, size }: Asked, asker: Asker) => page(
  db.select({ id: comments.id, create_time: comments.createTime, comdetails: comments.comdetails, ...post })
    .from(comments).innerJoin(posts, eq(posts.id, comments.recordId))
    .where(and(eq(comments.userid, asker.sender(userid).id), eq(comments.kind, kind), isNull(comments.commentbackid)))
    .orderBy(desc(comments.createTime), desc(comments.id)),
  number, size)

answer(getCircleArticle, commentsOf('article', { title: posts.content }))
answer(selectUserDynamicComList, commentsOf('dynamic', { picture: posts.othertext, dynamiccontent: posts.content }))
answer(selectUserVideoComList, commentsOf('video', { surfaceplot: posts.othertext, videocontent: posts.content }))

const removes = (kind: PostKind) => ({ id }: { id?: string }, asker: Asker) => {
  const comment = commentBy(id)
  if (comment.userid !== asker.sender().id || comment.kind !== kind) refuse('该留言不存在')
  removeComment(comment.id)
}
answer(delCircleArticleComment, removes('article'))
answer(deleteUserDynamicComment, removes('dynamic'))
answer(deleteUserVideoComment, removes('video'))
