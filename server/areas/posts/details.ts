import { eq, sql } from 'drizzle-orm'
import { selectByIdArticle, selectByIdDynamic, selectByIdVideo } from '../../../src/api/circle'
import { updateArticleForwardNum, updateDynamicForwardNum, updateTopicForwardNum, updateVideoForwardNum } from '../../../src/api/publish'
import { answer } from '../../answer'
import { blocksOf, postBy, postInRow, withAuthors } from '../../circles/posts'
import { db } from '../../database'
import { countView } from '../../looks'
import { follows } from '../../people/follows'
import type { Asker } from '../../session'
import { posts, topics, type PostKind } from '../../tables'

/** A post on its own page. */
function readPost(wanted: PostKind, postId: string | undefined, asker: Asker) {
  const { id } = postBy(wanted, postId)
  countView(posts, id, asker)
  const viewer = asker.user?.id
  const [post] = withAuthors(db.select({ ...postInRow(viewer), mutuallyNum: follows(viewer, posts.userid) })
    .from(posts).where(eq(posts.id, id)).all())
  const { kind: _, ...shown } = post!
  return shown
}

answer(selectByIdDynamic, ({ id }, asker) => {
  const { content: dynamiccontent, othertext: picture, ...post } = readPost('dynamic', id, asker)
  return { ...post, dynamiccontent, picture }
})

answer(selectByIdArticle, ({ id }, asker) => {
  const { content: title, othertext: imagesarr, ...post } = readPost('article', id, asker)
  return { articleSource: { ...post, title, imagesarr }, articleDetailsList: blocksOf(post.id) }
})

answer(selectByIdVideo, ({ id }, asker) => {
  const { othertext, ...post } = readPost('video', id, asker)
  return { ...post, surfaceplot: othertext ?? '' }
})

/** Whoever has shared something may be a visitor. */
const countForward = (table: typeof posts | typeof topics) => ({ id = '' }: { id?: string }) =>
  void db.update(table).set({ forwardnum: sql`${table.forwardnum} + 1` }).where(eq(table.id, id)).run()

for (const endpoint of [updateArticleForwardNum, updateDynamicForwardNum, updateVideoForwardNum]) answer(endpoint, countForward(posts))
answer(updateTopicForwardNum, countForward(topics))
