import { ne } from 'drizzle-orm'
import { insertBatchArticle, insertBatchVideo, insertCircleArticle, insertCircleTopic, insertCircleVideo } from '../../../src/api/circle'
import { addDynamic, insertBatchDynamic, selectNoCircle } from '../../../src/api/publish'
import { answer, type Sent } from '../../answer'
import { isMember, visibleCircle } from '../../circles'
import { writePost } from '../../circles/posting'
import { articleIn, dynamicIn, textsIn, videoIn, type PostContent } from '../../circles/sentPosts'
import { db } from '../../database'
import { checkLength, checkPublished } from '../../published'
import { refuse } from '../../refusal'
import { byId } from '../../rows'
import type { Asker } from '../../session'
import { identities, topics, type User } from '../../tables'

/** Posts go into circles that their author has joined. */
function joinedCircle(circleid: string | undefined, user: User) {
  if (!circleid) refuse('请选择要发布的圈子')
  const circle = visibleCircle(circleid)
  return isMember(circle.id, user.id) ? circle : refuse('请先加入该圈子，再来发布吧')
}

function publish({ userid, circleid }: Sent<typeof addDynamic>, asker: Asker, read: () => PostContent) {
  const user = asker.sender(userid)
  const circle = joinedCircle(circleid, user)
  const post = read()
  checkPublished(user, post.content, ...textsIn(post.blocks))
  writePost({ ...post, userid: user.id }, circle)
}

answer(addDynamic, (sent, asker) => publish(sent, asker, () => dynamicIn(sent)))
answer(insertCircleArticle, (sent, asker) => publish(sent, asker, () => articleIn(sent)))
answer(insertCircleVideo, (sent, asker) => publish(sent, asker, () => videoIn(sent)))

/** The platform itself: requests call it "no identity picked". */
const platform = '1'

answer(selectNoCircle, (_, asker) => {
  asker.staff()
  return db.select({ id: identities.id, robot_name: identities.robotName }).from(identities).where(ne(identities.id, platform)).all()
})

/** The staff post into any circles, under a name that is nobody's. */
function publishForPlatform({ userid, batchIdArr = '', randomstate, robotid = '' }: Sent<typeof insertBatchDynamic>, asker: Asker, read: () => PostContent) {
  const user = asker.staff(userid)
  const chosen = [...new Set(batchIdArr.split(',').filter(Boolean))]
  if (!chosen.length) refuse('请选择圈子')
  const circles = chosen.map(id => visibleCircle(id))
  const identity = randomstate === '1' ? platform : robotid
  if (!byId(identities, identity)) refuse('请选择身份')
  const post = read()
  checkLength(post.content, ...textsIn(post.blocks))
  writePost({ ...post, userid: user.id, robotid: identity }, ...circles)
}

answer(insertBatchDynamic, (sent, asker) => publishForPlatform(sent, asker, () => dynamicIn(sent)))
answer(insertBatchArticle, (sent, asker) => publishForPlatform(sent, asker, () => articleIn(sent)))
answer(insertBatchVideo, (sent, asker) => publishForPlatform(sent, asker, () => videoIn(sent)))

/** Everybody may ask any circle something. */
answer(insertCircleTopic, ({ circleid, userid, topicname = '' }, asker) => {
  const user = asker.sender(userid)
  const circle = visibleCircle(circleid)
  if (!topicname.trim()) refuse('请输入您的话题标题')
  if (topicname.length > 30) refuse('话题标题不能超过30字')
  checkPublished(user, topicname)
  db.insert(topics).values({ circleid: circle.id, userid: user.id, topicname }).run()
})
