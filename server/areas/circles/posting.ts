import { eq, ne } from 'drizzle-orm'
import { insertBatchArticle, insertBatchVideo, insertCircleArticle, insertCircleTopic, insertCircleVideo } from '../../../src/api/circle'
import { addDynamic, insertBatchDynamic, selectNoCircle } from '../../../src/api/publish'
import { answer, type Received } from '../../answer'
import { isMember, visibleCircle } from '../../circles'
import { writePost, type NewPost } from '../../circles/posting'
import { db } from '../../database'
import { onlyStored } from '../../files/uploads'
import { checkPublished } from '../../published'
import { refuse } from '../../refusal'
import type { Asker } from '../../session'
import { identities, topics, type User } from '../../tables'

/** A place is one line. */
const placeOf = (location = '') => location.slice(0, 100)

/** Posts go into circles that their author has joined. */
function joinedCircle(circleid: string | undefined, user: User) {
  if (!circleid) refuse('请选择要发布的圈子')
  const circle = visibleCircle(circleid)
  return isMember(circle.id, user.id) ? circle : refuse('请先加入该圈子，再来发布吧')
}

type Sent<Of extends (params: never) => unknown> = Received<Parameters<Of>[0]>
type Content = Omit<NewPost, 'userid'>

/** What has been sent, if there is something to post. */
function dynamicIn({ dynamiccontent = '', picture, location }: Sent<typeof addDynamic>): Content {
  const pictures = onlyStored(picture)
  if (!dynamiccontent.trim() && !pictures.length) refuse('请写点什么，或者添加图片')
  if (pictures.length > 9) refuse('最多只能上传9张图片')
  return { kind: 'dynamic', content: dynamiccontent, pictures, location: placeOf(location) }
}

function articleIn({ title = '', content = '', paragraph = '', imagesarr, location }: Sent<typeof insertCircleArticle>): Content {
  if (!title.trim()) refuse('文章标题不可为空')
  if (title.length > 30) refuse('文章标题不能超过30字')
  const blocks = content.split(',')
  if (!blocks.some(block => block.trim())) refuse('点击"文字图标"编辑文章内容')
  // A text with a comma of its own has come apart.
  if (paragraph !== blocks.map((_, place) => place).join()) refuse('文章内容有误，请修改后再发布')
  return { kind: 'article', content: title, pictures: onlyStored(imagesarr), blocks, location: placeOf(location) }
}

function videoIn({ content = '', videolink, surfaceplot, location }: Sent<typeof insertCircleVideo>): Content {
  const [[video], [cover]] = [onlyStored(videolink), onlyStored(surfaceplot)]
  if (!content.trim() || !video || !cover) refuse('请完善信息')
  return { kind: 'video', content, pictures: [cover], videolink: video, location: placeOf(location) }
}

function publish({ userid, circleid }: Sent<typeof addDynamic>, asker: Asker, read: () => Content) {
  const user = asker.sender(userid)
  const circle = joinedCircle(circleid, user)
  const post = read()
  checkPublished(user, post.content, ...post.blocks ?? [])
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
function publishForPlatform({ userid, batchIdArr = '', randomstate, robotid = '' }: Sent<typeof insertBatchDynamic>, asker: Asker, read: () => Content) {
  const user = asker.staff(userid)
  const chosen = [...new Set(batchIdArr.split(',').filter(Boolean))]
  if (!chosen.length) refuse('请选择圈子')
  const circles = chosen.map(id => visibleCircle(id))
  const identity = randomstate === '1' ? platform : robotid
  if (!db.select().from(identities).where(eq(identities.id, identity)).get()) refuse('请选择身份')
  writePost({ ...read(), userid: user.id, robotid: identity }, ...circles)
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
