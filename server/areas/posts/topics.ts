import { desc, eq } from 'drizzle-orm'
import { deleteCircleTopicAnswer, insertAnswerReport } from '../../../src/api/activity'
import { delAnswerGiveLike, insertAnswerGiveLike, insertCircleTopicAnswer, selectByIdTopic, selectByIdTopicAnswer } from '../../../src/api/circle'
import { answer } from '../../answer'
import { withAuthors } from '../../circles/posts'
import { db, together } from '../../database'
import { countView } from '../../looks'
import { commentsOn, like, likedBy, likesOf, removeOpinions, report, takesOpinions, unlike } from '../../opinions'
import { follows } from '../../people/follows'
import { checkPublished } from '../../published'
import { refuse } from '../../refusal'
import { byId } from '../../rows'
import { answers, topics } from '../../tables'

const topicBy = (id?: string) => byId(topics, id) ?? refuse('该话题已被删除')
const answerBy = (id?: string) => byId(answers, id) ?? refuse('该回答已被删除')

const inRow = (viewerId: string | undefined) => ({
  id: answers.id,
  userid: answers.userid,
  circleid: topics.circleid,
  content: answers.content,
  picture: answers.picture,
  viewsnum: answers.viewsnum,
  create_time: answers.createTime,
  likenum: likesOf('answer', answers.id),
  givelikeNum: likedBy(viewerId, 'answer', answers.id),
  countNum: commentsOn('answer', answers.id),
  mutuallyNum: follows(viewerId, answers.userid),
})

takesOpinions('answer', answerId => {
  const { id, userid: author, content: text, picture: pictures, createTime: time } = answerBy(answerId)
  return {
    id, author, shown: { text, pictures, time },
    news: isReply => isReply ? undefined : { type: 29, title: '新的评论', text: '评论了您的回答' },
  }
})

answer(selectByIdTopic, ({ id: topicId }, asker) => {
  const { id, userid, circleid, topicname, createTime } = topicBy(topicId)
  countView(topics, id, asker)
  const [topic] = withAuthors([{ id, userid, circleid, topicname, create_time: createTime }])
  return {
    ...topic!,
    topicAnswerList: withAuthors(db.select(inRow(asker.user?.id)).from(answers).innerJoin(topics, eq(topics.id, answers.topicid))
      .where(eq(answers.topicid, id)).orderBy(desc(answers.createTime), desc(answers.id)).all()),
  }
})

answer(selectByIdTopicAnswer, ({ id: answerId }, asker) => {
  const { id } = answerBy(answerId)
  countView(answers, id, asker)
  return withAuthors(db.select(inRow(asker.user?.id)).from(answers).innerJoin(topics, eq(topics.id, answers.topicid)).where(eq(answers.id, id)).all())[0]!
})

answer(insertCircleTopicAnswer, ({ topicid, userid, content = '' }, asker) => {
  const user = asker.sender(userid)
  const topic = topicBy(topicid)
  if (!content.trim()) refuse('请输入您的回答')
  if ([...content].length > 500) refuse('回答不能超过500字')
  checkPublished(user, content)
  db.insert(answers).values({ topicid: topic.id, userid: user.id, content }).run()
})

answer(deleteCircleTopicAnswer, ({ id: answerId }, asker) => {
  const user = asker.sender()
  const { id, userid, topicid } = answerBy(answerId)
  if (user.id !== userid && user.id !== topicBy(topicid).userid) refuse('抱歉您不能删除其他人的回答哦')
  together(() => {
    db.delete(answers).where(eq(answers.id, id)).run()
    removeOpinions('answer', [id])
  })
})

answer(insertAnswerGiveLike, ({ topicanswerid, userid }, asker) => like('answer', topicanswerid, asker.sender(userid)))
answer(delAnswerGiveLike, ({ topicanswerid, userid }, asker) => unlike('answer', topicanswerid, asker.sender(userid)))
answer(insertAnswerReport, ({ topicanswerid, reportuserid, reporttype }, asker) => report('answer', topicanswerid, asker.sender(reportuserid), reporttype))
