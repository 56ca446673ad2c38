import { and, desc, eq, inArray, isNull, ne } from 'drizzle-orm'
import {
  delAnswerCommentGiveLike, delArticleCommentGiveLike, delDynamicCommentGiveLike, delVideoCommentGiveLike, insertAnswerCommentGiveLike,
  insertArticleComment, insertArticleCommentGiveLike, insertArticleEvaReport, insertArticleReply, insertDynamicComment,
  insertDynamicCommentGiveLike, insertDynamicEvaReport, insertDynamicReply, insertTopicComment, insertTopicReply, insertVideoComment,
  insertVideoCommentGiveLike, insertVideoEvaReport, insertVideoReply, selectArticleCommentList, selectDynamicCommentList,
  selectTopicCommentList, selectVideoCommentList, type CommentNode, type ReplyNode,
} from '../../../src/api/circle'
import { selectUserCommentList } from '../../../src/api/message'
import {
  insertAreaArticleComment, insertAreaArticleReply, insertAreaDynamicComment, insertAreaDynamicReply, insertAreaVideoComment, insertAreaVideoReply,
  selectAreaArticleCommentList, selectAreaDynamicCommentList, selectAreaVideoCommentList,
} from '../../../src/api/partner'
import { picturesIn } from '../../../src/shared/display'
import { answer } from '../../answer'
import { db } from '../../database'
import { like, report, subjectOf, unlike } from '../../opinions'
import { comment, reply, thread, type Reply } from '../../opinions/comments'
import { facesOf } from '../../people/faces'
import { mapRows, page } from '../../rows'
import { comments } from '../../tables'

/** What riders say about posts, answers and what partners publish: one thread, under the keys of each kind. */

const replyNodes = <Kind extends string>(wire: Kind, all: Reply[]): ReplyNode<Kind>[] => all.map(({ replies, ...reply }) => ({
  [`${wire}Reply`]: { ...reply, becommentname: reply.commentbackstatus ? reply.becommentname : null }, replyNodes: replyNodes(wire, replies),
}) as ReplyNode<Kind>)

const nodes = <Kind extends string>(wire: Kind, ...asked: Parameters<typeof thread>) => mapRows(
  thread(...asked), ({ replies, ...comment }) => ({ [`${wire}Comment`]: comment, replyNodes: replyNodes(wire, replies) }) as CommentNode<Kind>)

answer(selectArticleCommentList, ({ articleid, ...paging }, { user }) => nodes('lbCircleArticle', 'article', articleid, user?.id, { ...paging, first: 1 }).list)
answer(selectDynamicCommentList, ({ dynamicid, ...paging }, { user }) => nodes('lbCircleDynamic', 'dynamic', dynamicid, user?.id, paging).list)
answer(selectVideoCommentList, ({ videoid, ...paging }, { user }) => nodes('lbCircleVideo', 'video', videoid, user?.id, paging).list)
answer(selectTopicCommentList, ({ answerid, ...paging }, { user }) => nodes('lbCircleTopic', 'answer', answerid, user?.id, { ...paging, first: 1 }).list)
answer(selectAreaArticleCommentList, ({ articleid, ...paging }, { user }) => nodes('lbAreaArticle', 'areaArticle', articleid, user?.id, paging))
answer(selectAreaDynamicCommentList, ({ dynamicid, ...paging }, { user }) => nodes('lbAreaDynamic', 'areaDynamic', dynamicid, user?.id, paging))
answer(selectAreaVideoCommentList, ({ videoid, ...paging }, { user }) => nodes('lbAreaVideo', 'areaVideo', videoid, user?.id, paging))

answer(insertArticleComment, ({ articleid, userid, comdetails = '' }, asker) => comment('article', articleid, asker.sender(userid), comdetails))
answer(insertDynamicComment, ({ dynamicid, userid, comdetails = '' }, asker) => comment('dynamic', dynamicid, asker.sender(userid), comdetails))
answer(insertVideoComment, ({ videoid, userid, comdetails = '' }, asker) => comment('video', videoid, asker.sender(userid), comdetails))
answer(insertTopicComment, ({ answerid, userid, comdetails = '' }, asker) => comment('answer', answerid, asker.sender(userid), comdetails))
answer(insertAreaArticleComment, ({ articleid, userid, comdetails = '' }, asker) => comment('areaArticle', articleid, asker.sender(userid), comdetails))
answer(insertAreaDynamicComment, ({ dynamicid, userid, comdetails = '' }, asker) => comment('areaDynamic', dynamicid, asker.sender(userid), comdetails))
answer(insertAreaVideoComment, ({ videoid, userid, comdetails = '' }, asker) => comment('areaVideo', videoid, asker.sender(userid), comdetails))

// A comment's id says where it stands: "互动消息" answers all kinds by the first of these.
for (const endpoint of [
  insertArticleReply, insertDynamicReply, insertVideoReply, insertTopicReply, insertAreaArticleReply, insertAreaDynamicReply, insertAreaVideoReply,
]) {
  answer(endpoint, ({ commentbackid, commentbackstatus, userid, comdetails = '', becommentname }, asker) =>
    reply(commentbackid, asker.sender(userid), comdetails, commentbackstatus === '1' ? becommentname : undefined))
}

answer(insertArticleCommentGiveLike, ({ articlecomid, userid }, asker) => like('comment', articlecomid, asker.sender(userid)))
answer(delArticleCommentGiveLike, ({ articlecomid, userid }, asker) => unlike('comment', articlecomid, asker.sender(userid)))
answer(insertDynamicCommentGiveLike, ({ dynamiccomid, userid }, asker) => like('comment', dynamiccomid, asker.sender(userid)))
answer(delDynamicCommentGiveLike, ({ dynamiccomid, userid }, asker) => unlike('comment', dynamiccomid, asker.sender(userid)))
answer(insertVideoCommentGiveLike, ({ videocomid, userid }, asker) => like('comment', videocomid, asker.sender(userid)))
answer(delVideoCommentGiveLike, ({ videocomid, userid }, asker) => unlike('comment', videocomid, asker.sender(userid)))
answer(insertAnswerCommentGiveLike, ({ answercomid, userid }, asker) => like('comment', answercomid, asker.sender(userid)))
answer(delAnswerCommentGiveLike, ({ answercomid, userid }, asker) => unlike('comment', answercomid, asker.sender(userid)))

for (const endpoint of [insertArticleEvaReport, insertDynamicEvaReport, insertVideoEvaReport]) {
  answer(endpoint, ({ evaluationid, userid, reportid }, asker) => report('comment', evaluationid, asker.sender(userid), reportid))
}

/** What others have said about what the user has made. */
answer(selectUserCommentList, ({ userid, ...paging }, asker) => {
  const { id: own } = asker.sender(userid)
  const { list, ...counts } = page(
    db.select().from(comments).where(and(
      eq(comments.beuserid, own), isNull(comments.commentbackid), ne(comments.userid, own),
      inArray(comments.kind, ['article', 'dynamic', 'video', 'answer', 'areaArticle', 'areaDynamic', 'areaVideo']),
    )).orderBy(desc(comments.createTime), desc(comments.id)),
    paging.page, paging.size)
  const faceOf = facesOf(list.map(({ userid }) => userid))
  return {
    ...counts,
    list: list.map(({ id, kind, recordId, userid, comdetails, createTime }) => {
      const { text = '', pictures, time = '' } = subjectOf(kind, recordId, own).shown ?? {}
      return {
        id, comdetails, create_time: createTime, username: faceOf(userid).username,
        contentimage: picturesIn(pictures)[0] ?? null, contenttext: text, contenttime: time,
      }
    }),
  }
})
