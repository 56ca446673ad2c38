import type { insertCircleArticle, insertCircleVideo } from '../../src/api/circle'
import type { addDynamic } from '../../src/api/publish'
import type { Sent } from '../answer'
import { onlyStored, storedPictures, storedVideos } from '../files/uploads'
import { refuse } from '../refusal'
import type { NewPost } from './posting'

/** What has been sent to be posted, in a circle or for an area, if there is something to post. */

/** A place is one line. */
const placeOf = (location = '') => location.slice(0, 100)

export type PostContent = Omit<NewPost, 'userid'>

export function dynamicIn({ dynamiccontent = '', picture, location }: Sent<typeof addDynamic>): PostContent {
  const pictures = onlyStored(picture)
  if (!dynamiccontent.trim() && !pictures.length) refuse('请写点什么，或者添加图片')
  if (pictures.length > 9) refuse('最多只能上传9张图片')
  return { kind: 'dynamic', content: dynamiccontent, pictures, location: placeOf(location) }
}

/** An article's blocks without its pictures: however many there are, they don't make its text longer. */
export const textsIn = (blocks: string[] = []) => blocks.filter(block => !storedPictures(block).length)

/** Far more than anybody writes, but each reader of a list gets all pictures. */
const mostBlocks = 1000

export function articleIn({ title = '', content = '', paragraph = '', imagesarr, location }: Sent<typeof insertCircleArticle>): PostContent {
  if (!title.trim()) refuse('文章标题不可为空')
  if ([...title].length > 30) refuse('文章标题不能超过30字')
  const blocks = content.split(',')
  if (!blocks.some(block => block.trim())) refuse('点击"文字图标"编辑文章内容')
  if (blocks.length > mostBlocks) refuse(`文章不能超过${mostBlocks}段`)
  const pictures = onlyStored(imagesarr)
  // A text with a comma of its own has come apart.
  const isWhole = paragraph === blocks.map((_, place) => place).join() && blocks.every(block => block.trim()) && pictures.length <= blocks.length
  if (!isWhole) refuse('文章内容有误，请修改后再发布')
  return { kind: 'article', content: title, pictures, blocks, location: placeOf(location) }
}

export function videoIn({ content = '', videolink, surfaceplot, location }: Sent<typeof insertCircleVideo>): PostContent {
  const [[video], [cover]] = [onlyStored(videolink, storedVideos), onlyStored(surfaceplot)]
  if (!content.trim() || !video || !cover) refuse('请完善信息')
  return { kind: 'video', content, pictures: [cover], videolink: video, location: placeOf(location) }
}
