import {
  delArticleGiveLike, delDynamicGiveLike, delVideoGiveLike, insertArticleGiveLike, insertArticleReport, insertDynamicGiveLike, insertDynamicReport,
  insertVideoGiveLike, insertVideoReport, type Article, type Dynamic, type MixedPost, type Post, type Video,
} from '../../api/circle'
import type { Id, Reply } from '../../api/endpoint'
import type { PagePath } from '../../pageTable'
import { picturesIn } from '../display'

/** Whatever has a heart. */
export interface LikedKind {
  name: string
  like: (id: Id, userid: Id) => Promise<Reply<unknown>>
  unlike: (id: Id, userid: Id) => Promise<Reply<unknown>>
}

/** Whatever has a page of its own. */
export interface OpenedKind extends LikedKind {
  page: PagePath
}

export interface PostKind extends OpenedKind {
  /** Lists show its cover in place of pictures. */
  hasCover?: true
  report?: (id: Id, report: Omit<Parameters<typeof insertArticleReport>[0], 'articleid'>) => Promise<Reply<unknown>>
}

export const article: PostKind = {
  name: '文章',
  page: 'pageD/articleDetail/articleDetail',
  like: (articleid, userid) => insertArticleGiveLike({ articleid, userid }),
  unlike: (articleid, userid) => delArticleGiveLike({ articleid, userid }),
  report: (articleid, report) => insertArticleReport({ articleid, ...report }),
}
export const dynamic: PostKind = {
  name: '动态',
  page: 'pageB/DynamicDetail/DynamicDetail',
  like: (dynamicid, userid) => insertDynamicGiveLike({ dynamicid, userid }),
  unlike: (dynamicid, userid) => delDynamicGiveLike({ dynamicid, userid }),
  report: (dynamicid, report) => insertDynamicReport({ dynamicid, ...report }),
}
export const video: PostKind = {
  name: '视频',
  page: 'pageB/videoDetail/videoDetail',
  hasCover: true,
  like: (videoid, userid) => insertVideoGiveLike({ videoid, userid }),
  unlike: (videoid, userid) => delVideoGiveLike({ videoid, userid }),
  report: (videoid, report) => insertVideoReport({ videoid, ...report }),
}

/** What a circle's owner has pinned or picked are articles, even if the list doesn't say so. */
export const kindOf = ({ contenttype }: Pick<ListedPost, 'contenttype'>) => (contenttype ?? 1) === 1 ? article : contenttype === 2 ? dynamic : video

/** A post from any list: each has keys of its own for text and pictures. Lists of one kind may lack `contenttype`. */
export type ListedPost = Post & Partial<Article & Dynamic & Video & MixedPost>

export const textOf = ({ dynamiccontent, title, content }: Partial<ListedPost>) => dynamiccontent || title || content || ''
export const picturesOf = ({ picture, imagesarr, othertext }: Partial<ListedPost>) => picturesIn(picture || imagesarr || othertext)
/** Where the author has left the question unanswered there is none; that of videos has no question mark. */
export const placeOf = ({ location }: Pick<ListedPost, 'location'>) => location?.replace(/^你在哪里？?$/, '')
export const coverOf = ({ surfaceplot, othertext }: Partial<ListedPost>) => surfaceplot || othertext
