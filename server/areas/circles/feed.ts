import { and, desc, eq, inArray, isNull, or, sql, type SQL } from 'drizzle-orm'
import { selectCircleArticle, selectCircleDynamic, selectCircleVideo, selectFocusCircleDynamic } from '../../../src/api/circle'
import { answer } from '../../answer'
import { mixedPosts } from '../../circles/posts'
import { db } from '../../database'
import { mapRows } from '../../rows'
import { follows, posts, type PostKind } from '../../tables'

type Asked = Parameters<typeof mixedPosts>[2] & { location?: string }

/** What has been posted into several circles at once is there once. */
const listed = (kind: PostKind, which: SQL | undefined, viewerId: string | undefined, paging: Asked) =>
  mixedPosts(and(eq(posts.kind, kind), or(isNull(posts.batchid), eq(posts.batchid, posts.id)), which), viewerId, paging)

/** Posts of a city, and those that name none. */
const near = ({ location }: Asked) => location ? or(isNull(posts.city), eq(posts.city, location)) : undefined

answer(selectCircleArticle, (asked, { user }) => mapRows(
  listed('article', near(asked), user?.id, asked), post => ({ ...post, title: post.content, imagesarr: post.othertext })))

const dynamics = (found: ReturnType<typeof listed>) => mapRows(found, post => ({ ...post, dynamiccontent: post.content, picture: post.othertext }))

answer(selectCircleDynamic, (asked, { user }) => dynamics(listed('dynamic', near(asked), user?.id, asked)))

/** The latest of those whom the user follows; what they post for the platform is not theirs. */
answer(selectFocusCircleDynamic, ({ userid, ...paging }, asker) => {
  const { id } = asker.sender(userid)
  const followed = db.select({ id: follows.focusid }).from(follows).where(eq(follows.userid, id))
  // In the order of the feed's index SQLite would look through everybody's.
  const latest = db.select({ id: posts.id }).from(posts).where(and(eq(posts.kind, 'dynamic'), isNull(posts.robotid), inArray(posts.userid, followed)))
    .orderBy(sql`+${posts.createTime} DESC`, desc(posts.id)).limit(100)
  return dynamics(mixedPosts(inArray(posts.id, latest), id, paging))
})

answer(selectCircleVideo, (asked, { user }) => mapRows(
  listed('video', near(asked), user?.id, asked), post => ({ ...post, surfaceplot: post.othertext ?? '', createTime: post.create_time })))
