import { and, desc, eq, isNull, sql } from 'drizzle-orm'
import { selectUserCircleArticle, selectUserCircleDynamic, selectUserCircleTopic, selectUserCircleVideo, type PostedIn } from '../../../src/api/circle'
import { deleteTopicInfo } from '../../../src/api/user'
import { answer } from '../../answer'
import { named } from '../../circles'
import { mixedPosts, withAuthors } from '../../circles/posts'
import { db, together } from '../../database'
import { removeOpinions } from '../../opinions'
import { profileCounts } from '../../people/accounts'
import { refuse } from '../../refusal'
import { isOneOf, mapRows, numberOf, page } from '../../rows'
import { answers, circles, posts, topics, type PostKind } from '../../tables'

/** What one rider has posted, for everybody who looks at the rider's home page. */

interface Asked {
  userid?: string
  page?: string
  size?: string
}

/** Puts to each row which circle it stands in. */
function withCircles<Row extends { circleid: string }>(rows: Row[]) {
  const known = new Map(db.select({ id: circles.id, ...named }).from(circles).where(isOneOf(circles.id, rows.map(({ circleid }) => circleid))).all()
    .map(({ id, cityName: cityname, brandName: brandname, modelsName: modelsname, ...circle }): [string, PostedIn] => [id, { ...circle, cityname, brandname, modelsname }]))
  return rows.map(row => ({ ...row, ...known.get(row.circleid) ?? { circletype: 0, circlename: null, cityname: null, brandname: null, modelsname: null } }))
}

/** What the staff have posted for the platform is theirs to see and to delete; to others it isn't theirs. */
function postsBy(kind: PostKind, { userid = '', ...paging }: Asked, viewerId: string | undefined) {
  const which = and(eq(posts.userid, userid), eq(posts.kind, kind), userid === viewerId ? undefined : isNull(posts.robotid))
  const { list, ...counts } = mixedPosts(which, viewerId, paging)
  return { ...counts, list: withCircles(list) }
}

answer(selectUserCircleDynamic, (asked, { user }) => mapRows(
  postsBy('dynamic', asked, user?.id),
  post => ({ ...post, dynamiccontent: post.content, picture: post.othertext, dynamicCommentCount: post.countNum })))

answer(selectUserCircleArticle, (asked, { user }) => mapRows(
  postsBy('article', asked, user?.id),
  post => ({ ...post, title: post.content, imagesarr: post.othertext, articleCommentCount: post.countNum })))

answer(selectUserCircleVideo, (asked, { user }) => mapRows(
  postsBy('video', asked, user?.id),
  post => ({ ...post, surfaceplot: post.othertext ?? '', createTime: post.create_time, videoCommentCount: post.countNum })))

answer(selectUserCircleTopic, ({ userid = '', page: number, size }) => {
  const { list, ...counts } = page(
    db.select({
      id: topics.id, userid: topics.userid, circleid: topics.circleid, topicname: topics.topicname, viewsnum: topics.viewsnum,
      create_time: topics.createTime, likenum: sql<number>`0`, givelikeNum: sql<number>`0`, countNum: db.$count(answers, eq(answers.topicid, topics.id)),
    }).from(topics).where(eq(topics.userid, userid)).orderBy(desc(topics.createTime), desc(topics.id)),
    number, size)
  return { ...counts, list: withCircles(withAuthors(list)).map(topic => ({ ...topic, topicCommentCount: topic.countNum })) }
})

/** A topic goes with its answers, and they with all that has been said about them. */
answer(deleteTopicInfo, ({ id = '' }, asker) => together(() => {
  const { changes } = db.delete(topics).where(and(eq(topics.id, id), eq(topics.userid, asker.sender().id))).run()
  if (!changes) refuse('该话题不存在')
  removeOpinions('answer', db.delete(answers).where(eq(answers.topicid, id)).returning({ id: answers.id }).all().map(answer => answer.id))
}))

const isBy = (userid: string, kind: PostKind) => and(eq(posts.userid, userid), eq(posts.kind, kind))
profileCounts(userId => ({ articleCount: numberOf(posts, isBy(userId, 'article')), videoCount: numberOf(posts, isBy(userId, 'video')) }))
