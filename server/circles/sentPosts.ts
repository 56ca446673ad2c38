import type { insertCircleArticle, insertCircleVideo } from '../../src/api/circle'
import type { addDynamic } from '../../src/api/publish'
import type { Received } from '../answer'
import { onlyStored } from '../files/uploads'
import { refuse } from '../refusal'
import type { NewPost } from './posting'

/** What has been sent to be posted, in a circle or for an area, if there is something to post. */

/** A place is one line. */
const placeOf = (location = '') => location.slice(0, 100)

export type Sent<Of extends (params: never) => unknown> = Received<Parameters<Of>[0]>
export type PostContent = Omit<NewPost, 'userid'>

export function dynamicIn({ dynamiccontent = '', picture, location }: Sent<typeof addDynamic>): PostContent {
  const pictures = onlyStored(picture)
  if (!dynamiccontent.trim() && !pictures.length) refuse('请写点什么，或者添加图片')
  if (pictures.length > 9) refuse('最多只能上传9张图片')
  return { kind: 'dynamic', content: dynamiccontent, pictures, location: placeOf(location) }
}

export function articleIn({ title = '', content = '', paragraph = '', imagesarr, location }: Sent<typeof insertCircleArticle>): PostContent {
  if (!title.trim()) refuse('文章标题不可为空')
  if (title.length > 30) refuse('文章标题不能超过30字')
  const blocks = content.split(',')
  if (!blocks.some(block => block.trim())) refuse('点击"文字图标"编辑文章内容')
  // A text with a comma of its own has come apart.
  if (paragraph !== blocks.map((_, place) => place).join()) refuse('文章内容有误，请修改后再发布')
  return { kind: 'article', content: title, pictures: onlyStored(imagesarr), blocks, location: placeOf(location) }
}

export function videoIn({ content = '', videolink, surfaceplot, location }: Sent<typeof insertCircleVideo>): PostContent {
  const [[video], [cover]] = [onlyStored(videolink), onlyStored(surfaceplot)]
  if (!content.trim() || !video || !cover) refuse('请完善信息')
  return { kind: 'video', content, pictures: [cover], videolink: video, location: placeOf(location) }
}
