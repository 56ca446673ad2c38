/** Comments on what riders post in circles, and reports of both. */
import { post, type Id } from './endpoint'
import type { Paging } from './circle'

export interface Comment {
  id: Id
  userid: Id
  username: string
  headportrait: string
  comdetails: string
  createTime: string
  likenum: number
  /** 0 = the viewer has not liked it. */
  givelikenum: number
}

export interface CommentReply {
  id: Id
  /** The comment or reply that it answers. */
  commentbackid: Id
  username: string
  /** Null when it answers the comment itself. */
  becommentname: string | null
  comdetails: string
  createTime: string
}

/** A node keeps its comment or reply under a key that begins with the kind of post, such as `lbCircleDynamicComment`. */
export type CommentNode<Kind extends string> = { [Key in `${Kind}Comment`]: Comment } & { replyNodes: ReplyNode<Kind>[] }
export type ReplyNode<Kind extends string> = { [Key in `${Kind}Reply`]: CommentReply } & { replyNodes: ReplyNode<Kind>[] }

export interface NewComment {
  userid: Id
  username: string
  headportrait: string
  comdetails: string
}

export interface NewReply extends NewComment {
  commentbackid: Id
  /** 0 = answers a comment, 1 = answers a reply. */
  commentbackstatus: number
  /** Whose reply is answered. */
  becommentname?: string
}

/** Pages count from 1. */
export const selectArticleCommentList =
  post<Paging & { userid: Id; articleid: Id }, CommentNode<'lbCircleArticle'>[]>(
    '/lbCircleArticleComment/selectArticleCommentList')
export const selectDynamicCommentList =
  post<Paging & { userid: Id; dynamicid: Id }, CommentNode<'lbCircleDynamic'>[]>(
    '/lbCircleDynamicComment/selectDynamicCommentList')
export const selectVideoCommentList =
  post<Paging & { userid: Id; videoid: Id }, CommentNode<'lbCircleVideo'>[]>('/lbCircleVideoComment/selectVideoCommentList')
/** Pages count from 1. */
export const selectTopicCommentList =
  post<Paging & { userid: Id; answerid: Id }, CommentNode<'lbCircleTopic'>[]>('/lbCircleTopicComment/selectTopicCommentList')

export const insertArticleComment = post<NewComment & { articleid: Id }>('/lbCircleArticleComment/insertArticleComment')
export const insertDynamicComment = post<NewComment & { dynamicid: Id }>('/lbCircleDynamicComment/insertDynamicComment')
export const insertVideoComment = post<NewComment & { videoid: Id }>('/lbCircleVideoComment/insertVideoComment')
export const insertTopicComment = post<NewComment & { answerid: Id }>('/lbCircleTopicComment/insertTopicComment')

export const insertArticleReply = post<NewReply>('/lbCircleArticleComment/insertArticleReply')
export const insertDynamicReply = post<NewReply>('/lbCircleDynamicComment/insertDynamicReply')
export const insertVideoReply = post<NewReply>('/lbCircleVideoComment/insertVideoReply')
export const insertTopicReply = post<NewReply>('/lbCircleTopicComment/insertTopicReply')

export const insertArticleCommentGiveLike =
  post<{ articlecomid: Id; userid: Id }>('/lbCircleArticleComment/insertArticleCommentGiveLike')
export const delArticleCommentGiveLike =
  post<{ articlecomid: Id; userid: Id }>('/lbCircleArticleComment/delArticleCommentGiveLike')
export const insertDynamicCommentGiveLike =
  post<{ dynamiccomid: Id; userid: Id }>('/lbCircleDynamicComment/insertDynamicCommentGiveLike')
export const delDynamicCommentGiveLike =
  post<{ dynamiccomid: Id; userid: Id }>('/lbCircleDynamicComment/delDynamicCommentGiveLike')
export const insertVideoCommentGiveLike = post<{ videocomid: Id; userid: Id }>('/lbCircleVideoComment/insertVideoCommentGiveLike')
export const delVideoCommentGiveLike = post<{ videocomid: Id; userid: Id }>('/lbCircleVideoComment/delVideoCommentGiveLike')
export const insertAnswerCommentGiveLike =
  post<{ answercomid: Id; userid: Id }>('/lbCircleTopicComment/insertAnswerCommentGiveLike')
export const delAnswerCommentGiveLike = post<{ answercomid: Id; userid: Id }>('/lbCircleTopicComment/delAnswerCommentGiveLike')

// Reports; the reasons come from `selectReportList` of activity.ts

interface PostReport {
  /** Who reports. */
  userid: Id
  /** The author. */
  beenuserid: Id
  reportid: Id
  circleid: Id
}

interface CommentReport {
  /** Who reports. */
  userid: Id
  /** The comment's author. */
  beenuserid: Id
  reportid: Id
  /** The comment. */
  evaluationid: Id
  evaluationtype: number
  comdetails: string
}

export const insertArticleReport = post<PostReport & { articleid: Id }>('/lbCircleArticle/insertArticleReport')
export const insertDynamicReport = post<PostReport & { dynamicid: Id }>('/lbCircleDynamic/insertDynamicReport')
export const insertVideoReport = post<PostReport & { videoid: Id }>('/lbCircleVideo/insertVideoReport')
export const insertArticleEvaReport = post<CommentReport>('/lbArticleEvaluationReport/insertArticleEvaReport')
export const insertDynamicEvaReport = post<CommentReport>('/lbDynamicEvaluationReport/insertDynamicEvaReport')
export const insertVideoEvaReport = post<CommentReport>('/lbVideoEvaluationReport/insertVideoEvaReport')
