import { insertCircleArticle, insertCircleTopic, insertCircleVideo } from '../../../src/api/circle'
import { addDynamic } from '../../../src/api/publish'
import { answer } from '../../answer'
import { isMember, visibleCircle } from '../../circles'
import { writePost } from '../../circles/posting'
import { db } from '../../database'
import { onlyStored } from '../../files/uploads'
import { checkPublished } from '../../published'
import { refuse } from '../../refusal'
import { topics, type User } from '../../tables'

/** A place is one line. */
const placeOf = (location = '') => location.slice(0, 100)

/** Posts go into circles that their author has joined. */
function joinedCircle(circleid: string | undefined, user: User) {
  if (!circleid) refuse('请选择要发布的圈子')
  const circle = visibleCircle(circleid)
  return isMember(circle.id, user.id) ? circle : refuse('请先加入该圈子，再来发布吧')
}

answer(addDynamic, ({ circleid, userid, dynamiccontent = '', picture, location }, asker) => {
  const user = asker.sender(userid)
  const circle = joinedCircle(circleid, user)
  const pictures = onlyStored(picture)
  if (!dynamiccontent.trim() && !pictures.length) refuse('请写点什么，或者添加图片')
  if (pictures.length > 9) refuse('最多只能上传9张图片')
  checkPublished(user, dynamiccontent)
  writePost({ kind: 'dynamic', userid: user.id, content: dynamiccontent, pictures, location: placeOf(location) }, circle)
})

answer(insertCircleArticle, ({ circleid, userid, title = '', content = '', paragraph = '', imagesarr, location }, asker) => {
  const user = asker.sender(userid)
  const circle = joinedCircle(circleid, user)
  if (!title.trim()) refuse('文章标题不可为空')
  if (title.length > 30) refuse('文章标题不能超过30字')
  const blocks = content.split(',')
  if (!blocks.some(block => block.trim())) refuse('点击"文字图标"编辑文章内容')
  // A text with a comma of its own has come apart.
  if (paragraph !== blocks.map((_, place) => place).join()) refuse('文章内容有误，请修改后再发布')
  const pictures = onlyStored(imagesarr)
  checkPublished(user, title, content)
  writePost({ kind: 'article', userid: user.id, content: title, pictures, blocks, location: placeOf(location) }, circle)
})

answer(insertCircleVideo, ({ circleid, userid, content = '', videolink, surfaceplot, location }, asker) => {
  const user = asker.sender(userid)
  const circle = joinedCircle(circleid, user)
  const [[video], [cover]] = [onlyStored(videolink), onlyStored(surfaceplot)]
  if (!content.trim() || !video || !cover) refuse('请完善信息')
  checkPublished(user, content)
  writePost({ kind: 'video', userid: user.id, content, pictures: [cover], videolink: video, location: placeOf(location) }, circle)
})

/** Everybody may ask any circle something. */
answer(insertCircleTopic, ({ circleid, userid, topicname = '' }, asker) => {
  const user = asker.sender(userid)
  const circle = visibleCircle(circleid)
  if (!topicname.trim()) refuse('请输入您的话题标题')
  if (topicname.length > 30) refuse('话题标题不能超过30字')
  checkPublished(user, topicname)
  db.insert(topics).values({ circleid: circle.id, userid: user.id, topicname }).run()
})
