import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { code, createTime, id } from './columns'

/**
 * What riders post in circles, in the keys of the lists that mix the kinds: opinions know a post by its `kind`, "article",
 * "dynamic" or "video".
 */
export const posts = sqliteTable('lb_circle_post', {
  id: id(),
  kind: text('kind').$type<PostKind>().notNull(),
  circleid: text('circleid').notNull(),
  /** The circle's, for lists of all circles of one kind */
  circletype: integer('circletype').notNull(),
  userid: text('userid').notNull(),
  /** Under which of the `identities` the staff have posted it */
  robotid: text('robotid'),
  /** A text, or an article's title */
  content: text('content').notNull(),
  /** Pictures joined by ","; a video's cover */
  othertext: text('othertext'),
  videolink: text('videolink'),
  location: text('location').notNull(),
  /** The city that `location` names, without its "市" */
  city: text('city'),
  /** 1 yes, 2 no */
  placedtop: code('placedtop', 2),
  boutique: code('boutique', 2),
  /** As many as there are in `likes`: kept here, too, for the order of the hottest */
  likenum: code('likenum', 0),
  viewsnum: code('viewsnum', 0),
  forwardnum: code('forwardnum', 0),
  /** Posted in several circles at once: the post that the feed shows for all of them */
  batchid: text('batchid'),
  createTime: createTime(),
}, table => [
  index('post_newest').on(table.circleid, table.createTime, table.id),
  index('post_hottest').on(table.circleid, table.likenum, table.createTime, table.id),
  index('post_boutique').on(table.circleid, table.boutique, table.createTime, table.id),
  index('post_pinned').on(table.circleid, table.placedtop, table.createTime, table.id),
  index('post_circles').on(table.circletype, table.createTime, table.id),
  index('post_feed').on(table.kind, table.createTime, table.id, table.city, table.batchid),
  // Holds all that the latest of those whom one follows are found by.
  index('post_author').on(table.userid, table.kind, table.createTime, table.id, table.robotid),
  index('post_batch').on(table.batchid),
])

export type PostKind = 'article' | 'dynamic' | 'video'
export type PostRecord = typeof posts.$inferSelect

/** The texts and pictures of an article, be it a circle's or an area's, in reading order. */
export const articleBlocks = sqliteTable('lb_circle_article_details', {
  articleid: text('articleid').notNull(),
  /** Its place, from 0 */
  paragraph: integer('paragraph').notNull(),
  content: text('content').notNull(),
}, table => [primaryKey({ columns: [table.articleid, table.paragraph] })])

/** A question to a circle. */
export const topics = sqliteTable('lb_circle_topic', {
  id: id(),
  circleid: text('circleid').notNull(),
  userid: text('userid').notNull(),
  topicname: text('topicname').notNull(),
  viewsnum: code('viewsnum', 0),
  forwardnum: code('forwardnum', 0),
  createTime: createTime(),
}, table => [index('topic_circle').on(table.circleid, table.createTime, table.id), index('topic_author').on(table.userid, table.createTime, table.id)])

export const answers = sqliteTable('lb_circle_topic_answer', {
  id: id(),
  topicid: text('topicid').notNull(),
  userid: text('userid').notNull(),
  content: text('content').notNull(),
  picture: text('picture'),
  viewsnum: code('viewsnum', 0),
  createTime: createTime(),
}, table => [index('answer_topic').on(table.topicid, table.createTime, table.id), index('answer_author').on(table.userid, table.createTime, table.id)])

/** What partners publish for their area, in the same keys. */
export const areaPosts = sqliteTable('lb_area_post', {
  id: id(),
  kind: text('kind').$type<AreaPostKind>().notNull(),
  userid: text('userid').notNull(),
  content: text('content').notNull(),
  othertext: text('othertext'),
  videolink: text('videolink'),
  location: text('location').notNull(),
  /** 2 = also in the library that all partners share, 1 = not */
  detailslibrary: code('detailslibrary'),
  viewsnum: code('viewsnum', 0),
  createTime: createTime(),
}, table => [index('area_post_author').on(table.userid, table.createTime, table.id), index('area_post_library').on(table.detailslibrary, table.createTime, table.id)])

export type AreaPostKind = 'areaArticle' | 'areaDynamic' | 'areaVideo'

/** Who the operator's staff post as. */
export const identities = sqliteTable('lb_robot', {
  id: id(),
  robotName: text('robot_name').notNull(),
  robotUrl: text('robot_url').notNull(),
})
