import { and, eq, isNull, or, sql, type SQL } from 'drizzle-orm'
import { selectCircleArticle, selectCircleDynamic, selectCircleVideo, selectFocusCircleDynamic } from '../../../src/api/circle'
import { answer } from '../../answer'
import { mixedPosts } from '../../circles/posts'
import { follows, posts, type PostKind } from '../../tables'

type Asked = Parameters<typeof mixedPosts>[2] & { location?: string }

/** What has been posted into several circles at once is there once. */
const listed = (kind: PostKind, which: SQL | undefined, viewerId: string | undefined, paging: Asked, ...order: SQL[]) =>
  mixedPosts(and(eq(posts.kind, kind), or(isNull(posts.batchid), eq(posts.batchid, posts.id)), which), viewerId, paging, ...order)

/** Posts of a city, and those that name none. */
const near = ({ location }: Asked) => location ? or(isNull(posts.city), eq(posts.city, location)) : undefined

answer(selectCircleArticle, (asked, { user }) => {
  const { list, ...counts } = listed('article', near(asked), user?.id, asked)
  return { ...counts, list: list.map(post => ({ ...post, title: post.content, imagesarr: post.othertext })) }
})

const dynamics = ({ list, ...counts }: ReturnType<typeof listed>) =>
  ({ ...counts, list: list.map(post => ({ ...post, dynamiccontent: post.content, picture: post.othertext })) })

answer(selectCircleDynamic, (asked, { user }) => dynamics(listed('dynamic', near(asked), user?.id, asked)))

/** What the staff post for the platform is not by the one whom somebody follows. */
answer(selectFocusCircleDynamic, ({ userid, ...paging }, asker) => {
  const { id } = asker.sender(userid)
  const followed = sql`${posts.userid} IN (SELECT ${follows.focusid} FROM ${follows} WHERE ${follows.userid} = ${id})`
  // Their own posts are sorted: in the order of the feed's index SQLite would look through everybody's.
  return dynamics(listed('dynamic', and(followed, isNull(posts.robotid)), id, paging, sql`+${posts.createTime} DESC`))
})

answer(selectCircleVideo, (asked, { user }) => {
  const { list, ...counts } = listed('video', near(asked), user?.id, asked)
  return { ...counts, list: list.map(post => ({ ...post, surfaceplot: post.othertext ?? '', createTime: post.create_time })) }
})
