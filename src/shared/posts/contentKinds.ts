import {
  delAnswerCommentGiveLike, delAnswerGiveLike, delArticleCommentGiveLike, delDynamicCommentGiveLike, delVideoCommentGiveLike,
  insertAnswerCommentGiveLike, insertAnswerGiveLike, insertArticleComment, insertArticleCommentGiveLike, insertArticleEvaReport, insertArticleReply,
  insertCircleArticle, insertCircleTopic, insertCircleVideo, insertDynamicComment, insertDynamicCommentGiveLike, insertDynamicEvaReport,
  insertDynamicReply, insertTopicComment, insertTopicReply, insertVideoComment, insertVideoCommentGiveLike, insertVideoEvaReport, insertVideoReply,
  selectArticleCommentList, selectByIdArticle, selectByIdDynamic, selectByIdTopicAnswer, selectByIdVideo, selectDynamicCommentList,
  selectTopicCommentList, selectVideoCommentList, type ArticleBlock, type CommentNode, type NewComment, type NewReply, type Paging,
} from '../../api/circle'
import type { Id, Page, Reply } from '../../api/endpoint'
import { addDynamic, updateArticleForwardNum, updateDynamicForwardNum, updateTopicForwardNum, updateVideoForwardNum } from '../../api/publish'
import { config } from '../../config'
import { picturesIn } from '../display'
import { withoutCommas } from '../forms/withoutCommas'
import type { Source } from '../people/person'
import { isPicture } from './articleBlocks'
import { topicPicture } from './shareSettings'
import { article, dynamic, video, type LikedKind, type ListedPost, type OpenedKind } from './postKinds'

/** What the pages of each kind of content read and send. They are drawn alike, by `<ContentPage>`. */

export interface Content extends Omit<ListedPost, 'circleid'> {
  /** Of articles, in reading order */
  blocks?: ArticleBlock[]
  /** Of answers: what was asked */
  topicname?: string
}

/** The comments below it. */
export interface ThreadKind {
  heading: string
  /** How the wire names a comment and a reply: `lbCircleDynamicComment`, `lbCircleDynamicReply` */
  wire: string
  first: 0 | 1
  size: number
  /** Only the pages that tell a total go on after the first. */
  read: (id: Id, query: Paging & { userid: Id }) => Promise<Reply<CommentNode<string>[] | Page<CommentNode<string>>>>
  comment: (id: Id, comment: NewComment) => Promise<Reply<unknown>>
  reply: (reply: NewReply) => Promise<Reply<unknown>>
  liked?: LikedKind
  report?: typeof insertDynamicEvaReport
  /** What has been posted doesn't stand in the panel when it opens again. */
  forgets?: true
  /** See `mayPost` */
  wordsFirst?: true
}

/** What is known of it when it is passed on. */
export type Shared = Partial<Content> & { id: Id }

export interface Sharing {
  title: (content: Shared) => string
  /** None: the operator's */
  picture?: (content: Shared) => string | undefined
  /** Pages of the mini-program that a card opens; the second is for a card that could not be sent. */
  pages: [first: string, second?: string]
  /** The pages learn who has shared. */
  tellsSharer?: true
  /** The second card keeps the picture. */
  keepsPicture?: true
  /** Links lead to the operator's older page. */
  older?: true
  /** Links show the operator's picture. */
  plainLinks?: true
  count?: (share: { id: Id }) => Promise<Reply<unknown>>
  /** A second card doesn't count. */
  countsFirst?: true
  /** What the mini-program's own menu shares: the title is the content's where there is none, and `card` another way to write the page. */
  menu?: { title?: string; page: string; card?: string; cardPicture?: (content: Shared) => string | undefined; momentsPicture?: string }
}

/** How it is posted anew in a circle of the user's. */
export interface Forwarding {
  forward: (content: Shared, to: { circleid: Id; userid: Id }) => Promise<Reply<unknown>>
  forwarded: [text: string, look?: { icon: 'success' }]
  /** The share sheet stays open after that. */
  keepsSheet?: true
  /** For whoever has joined no circle, where it isn't the usual text. */
  withoutCircle?: string
}

export interface ContentKind extends LikedKind, Forwarding {
  read: (id: Id, userid: Id) => Promise<Reply<Content>>
  /** "该…发布于" */
  called: '文章' | '视频'
  /** Where the author's name and picture come from first */
  names?: Source[]
  /** The way to the app is the sharer's, and can be saved. */
  hasAppCode?: true
  /** Where nothing has been said the page tells what else the app is for. */
  invites?: true
  thread: ThreadKind
  sharing: Sharing
}

/** The record of a reply that holds more than that. */
export async function taken<Result, Taken>(request: Promise<Reply<Result>>, take: (result: Result) => Taken): Promise<Reply<Taken>> {
  const reply = await request
  return { ...reply, result: reply.result && take(reply.result) }
}

export const place = ({ location = '' }: Partial<Content>) => ({ location })

export const dynamicContent: ContentKind = {
  ...dynamic,
  read: (id, userid) => selectByIdDynamic({ id, userid }),
  called: '文章',
  hasAppCode: true,
  thread: {
    heading: '文章点评专区', wire: 'lbCircleDynamic', first: 0, size: 30,
    read: (dynamicid, query) => selectDynamicCommentList({ dynamicid, ...query }),
    comment: (dynamicid, comment) => insertDynamicComment({ dynamicid, ...comment }),
    reply: insertDynamicReply,
    liked: {
      name: '动态评论',
      like: (dynamiccomid, userid) => insertDynamicCommentGiveLike({ dynamiccomid, userid }),
      unlike: (dynamiccomid, userid) => delDynamicCommentGiveLike({ dynamiccomid, userid }),
    },
    report: insertDynamicEvaReport,
  },
  sharing: {
    title: ({ dynamiccontent = '' }) => dynamiccontent, picture: ({ picture }) => picturesIn(picture)[0],
    pages: ['pageB/DynamicDetail/DynamicDetail'], tellsSharer: true, count: updateDynamicForwardNum,
    menu: {
      title: '我分享了一篇动态', page: '/pageB/DynamicDetail/DynamicDetail', cardPicture: ({ picture }) => picturesIn(picture)[0] ?? config.sharePicture,
    },
  },
  forward: (content, to) => addDynamic({ ...to, dynamiccontent: content.dynamiccontent ?? '', picture: picturesIn(content.picture), ...place(content), ifactivity: 2 }),
  forwarded: ['发表成功', { icon: 'success' }],
}

export const videoContent: ContentKind = {
  ...video,
  read: (id, userid) => selectByIdVideo({ id, userid }),
  called: '视频',
  hasAppCode: true,
  thread: {
    heading: '视频点评专区', wire: 'lbCircleVideo', first: 0, size: 30,
    read: (videoid, query) => selectVideoCommentList({ videoid, ...query }),
    comment: (videoid, comment) => insertVideoComment({ videoid, ...comment }),
    reply: insertVideoReply,
    liked: {
      name: '视频评论',
      like: (videocomid, userid) => insertVideoCommentGiveLike({ videocomid, userid }),
      unlike: (videocomid, userid) => delVideoCommentGiveLike({ videocomid, userid }),
    },
    report: insertVideoEvaReport,
  },
  sharing: {
    title: ({ content = '' }) => content, picture: ({ surfaceplot = '' }) => surfaceplot,
    pages: ['pageB/videoDetail/videoDetail', 'pageD/videoDetail/videoDetail'], tellsSharer: true, count: updateVideoForwardNum, countsFirst: true,
    menu: { title: '我分享了一个视频', page: '/pageB/videoDetail/videoDetail' },
  },
  forward: (video, to) => {
    const { content = '', videolink = '', surfaceplot = '' } = video
    return insertCircleVideo({ ...to, content, videolink, surfaceplot, ...place(video) })
  },
  forwarded: ['转发成功'],
}

export const articleContent: ContentKind = {
  ...article,
  read: (id, userid) => taken(selectByIdArticle({ id, userid }), ({ articleSource, articleDetailsList: blocks }) => ({ ...articleSource, blocks })),
  called: '文章',
  hasAppCode: true,
  thread: {
    heading: '文章点评专区', wire: 'lbCircleArticle', first: 1, size: 10,
    read: (articleid, query) => selectArticleCommentList({ articleid, ...query }),
    comment: (articleid, comment) => insertArticleComment({ articleid, ...comment }),
    reply: insertArticleReply,
    liked: {
      name: '文章评论',
      like: (articlecomid, userid) => insertArticleCommentGiveLike({ articlecomid, userid }),
      unlike: (articlecomid, userid) => delArticleCommentGiveLike({ articlecomid, userid }),
    },
    report: insertArticleEvaReport,
    forgets: true,
  },
  sharing: {
    title: ({ title = '' }) => title,
    picture(content) {
      const last = content.blocks?.at(-1)
      return last && isPicture(last, content) ? last.content : undefined
    },
    pages: ['pageB/articleDetail/articleDetail', 'pageD/articleDetail/articleDetail'], tellsSharer: true, keepsPicture: true, older: true,
    count: updateArticleForwardNum,
    menu: { title: '我分享了一篇文章', page: '/pageD/articleDetail/articleDetail' },
  },
  forward: ({ title = '', imagesarr, blocks = [], ...content }, to) => insertCircleArticle({
    ...to, title, content: blocks.map(({ content }) => withoutCommas(content)), paragraph: blocks.map(({ paragraph }) => paragraph),
    imagesarr: picturesIn(imagesarr), ...place(content), boutique: 2, placedtop: 2,
  }),
  forwarded: ['转发成功'],
  keepsSheet: true,
}

export const answerKind: OpenedKind = {
  name: '回答',
  page: 'pageB/answerDetail/answerDetail',
  like: (topicanswerid, userid) => insertAnswerGiveLike({ topicanswerid, userid }),
  unlike: (topicanswerid, userid) => delAnswerGiveLike({ topicanswerid, userid }),
}

export const answerContent: ContentKind = {
  ...answerKind,
  read: (id, userid) => selectByIdTopicAnswer({ id, userid }),
  called: '文章',
  thread: {
    heading: '回答点评专区', wire: 'lbCircleTopic', first: 1, size: 10,
    read: (answerid, query) => selectTopicCommentList({ answerid, ...query }),
    comment: (answerid, comment) => insertTopicComment({ answerid, ...comment }),
    reply: insertTopicReply,
    liked: {
      name: '回答评论',
      like: (answercomid, userid) => insertAnswerCommentGiveLike({ answercomid, userid }),
      unlike: (answercomid, userid) => delAnswerCommentGiveLike({ answercomid, userid }),
    },
  },
  sharing: {
    title: ({ content = '' }) => content, pages: ['pageB/answerDetail/answerDetail'],
    menu: { title: '我分享了一篇话题', page: '/pageB/answerDetail/answerDetail' },
  },
  // What goes on is the question.
  forward: ({ topicname = '' }, to) => insertCircleTopic({ ...to, topicname }),
  forwarded: ['转发成功', { icon: 'success' }],
}

export const topicKind = { name: '话题', page: 'pageB/topicDetail/topicDetail' } as const

export const topicSharing: Sharing = {
  title: ({ topicname = '' }) => topicname, pages: ['pageB/topicDetail/topicDetail'], tellsSharer: true, older: true, count: updateTopicForwardNum,
  menu: {
    page: '/pageB/topicDetail/topicDetail', card: 'pageB/topicDetail/topicDetail', cardPicture: () => topicPicture, momentsPicture: topicPicture,
  },
}
