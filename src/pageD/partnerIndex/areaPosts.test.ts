import { expect, test, vi } from 'vitest'
import { partnerId, people } from '../../../server/seed'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { insertCircleArticle, insertCircleVideo } from '../../api/circle'
import type { Endpoint } from '../../api/endpoint'
import {
  deleteAreaArticleInfo, insertAreaArticle, insertAreaDynamic, insertAreaVideo, selectAreaDynamicCommentList, selectUserAreaArticle,
} from '../../api/partner'
import { addDynamic } from '../../api/publish'
import { toast } from '../../platform/dialogs'
import { choosePictures, chooseVideo } from '../../platform/media'
import { openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { share } from '../../platform/share'

const partner = { as: people.partner, partnerId }
const toasts = () => toast.asked.map(([text]) => text)
const row = (text: string) => screen().getByText(text).closest<HTMLElement>('.post-row')!
const inRow = (text: string, label: string) => [...row(text).querySelectorAll('button')].find(button => [button.textContent, button.getAttribute('aria-label')].includes(label))!
const stored = (result: string) => fails({ path: '/UploadFile/uploadFile' }, { body: { code: 200, message: '', result } })
const common = { userid: people.partner, location: expect.stringMatching(/./) as string }

test('what has been published stands in the list to which the editor leads back, past the menu', async () => {
  await open('pageD/partnerIndex/sharedLibrary', {}, partner)
  await tap('发布')
  await tap('写动态')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('是否同步到平台内容库')
  await tap('发布')
  await type('分享这一刻途中的快乐...', '龙井问茶')
  await tap('发布')
  expect([toasts(), shownPage()]).toEqual([['请写点什么，或者添加图片', '发表成功'], 'pageD/partnerIndex/writedynamic'])
  vi.advanceTimersByTime(1000)
  await calm()
  expect([shownPage(), front().querySelector('.post-row p')!.textContent]).toEqual(['pageD/partnerIndex/sharedLibrary', '龙井问茶'])
  expect(sentTo(insertAreaDynamic).at(-1)).toEqual({ ...common, dynamiccontent: '龙井问茶', picture: '', detailslibrary: '1' })
})

test('an article is published whole, for all partners unless its author wants it otherwise', async () => {
  await open('pageD/partnerIndex/writetArticles', {}, partner)
  const add = async (tool: string, placeholder: string, text: string) => {
    await tap(tool)
    await type(placeholder, text)
    await tap('完成')
  }
  await add('文字', '和更多人分享你的故事吧...', '先降速')
  await tap('发布')
  await add('请创建你的标题', '请创建你的标题', '雨天怎么骑')
  await tap('发布')
  expect(toasts()).toEqual(['请完善信息', '发布成功'])
  expect(sentTo(insertAreaArticle)).toEqual([{ ...common, title: '雨天怎么骑', content: '先降速', paragraph: '0', imagesarr: '', detailslibrary: '2' }])
})

test('a video is published with its cover', async () => {
  await open('pageD/partnerIndex/smallVideo', {}, partner)
  await type('分享这一刻途中的快乐...', '江边')
  chooseVideo.answers(new File(['1'], 'a.mp4'))
  stored('/uploads/a.mp4')
  await tap('添加视频')
  await tap('发布')
  choosePictures.answers([new File(['1'], '1')])
  stored('/uploads/a.jpeg')
  await tap('添加照片')
  await tap('发布')
  expect(toasts()).toEqual(['请完善信息', '发布成功'])
  expect(sentTo(insertAreaVideo)).toEqual([{ ...common, content: '江边', videolink: '/uploads/a.mp4', surfaceplot: '/uploads/a.jpeg', detailslibrary: '2' }])
})

test.each<[string, string, Pick<Endpoint<never, unknown>, 'path'>, object]>([
  ['下雨天的龙井路不适合压弯，适合喝茶。', 'pageD/partnerIndex/dynamicDetail', addDynamic, { picture: '/pictures/scene-3.webp' }],
  ['第一次租车，取车时看这五处', 'pageA/platformArticleDetail/platformArticleDetail', insertCircleArticle,
    { content: '轮胎、刹车、灯、油量、后视镜。,/pictures/gear-helmet.webp,拍一圈视频，一分钟就够。', paragraph: '0,1,2', imagesarr: '/pictures/gear-helmet.webp' }],
  ['下班后的钱塘江边，十公里，一脚油门吹走一整天。', 'pageD/partnerIndex/videoDetail', insertCircleVideo, { videolink: '/pictures/clip-2.webm', surfaceplot: '/pictures/clip-2.webp' }],
])('“%s” opens its page, and goes from the list to WeChat and whole into a circle', async (text, page, forward, sent) => {
  await open('pageD/partnerIndex/sharedLibrary', {}, partner)
  await tap(inRow(text, '分享'))
  share.answers('sent')
  await tap('微信')
  expect(share.asked).toEqual([[{ to: 'chat', title: text, imageUrl: expect.stringMatching(/^\/pictures\/(scene-3|gear-helmet|clip-2)/) as string, path: expect.stringMatching(/^pageB\/DynamicDetail\/DynamicDetail\?id=79\d\d$/) as string }]])
  pickColumns.answers([0])
  await tap('摩友圈')
  expect(sentTo(forward)).toMatchObject([{ ...sent, userid: people.partner, circleid: expect.stringMatching(/^5/) as string }])
  expect(toasts()).toEqual([expect.stringContaining('成功')])
  openPage.answers(undefined)
  await tap(text)
  expect(openPage.asked.at(-1)).toEqual([page, { id: expect.stringMatching(/^79/) as string }])
})

test('a row that has a text of its own shows it, and its content goes on', async () => {
  const rows = [{ id: '1', contenttype: 2, dynamiccontent: '', title: '标题', content: '内容' }, { id: '2', contenttype: 2, topicname: '话题', content: '内容' }]
  fails(selectUserAreaArticle, { body: { code: 200, message: '', result: { list: rows, total: 2 } } })
  await open('pageD/partnerIndex/sharedLibrary', {}, partner)
  expect([...front().querySelectorAll('.post-row p')].map(({ textContent }) => textContent)).toEqual(['标题', '话题'])
  await tap(inRow('标题', '分享'))
  share.answers('sent')
  await tap('微信')
  pickColumns.answers([0])
  await tap('摩友圈')
  expect([share.asked[0]![0].title, sentTo(addDynamic)[0]!.dynamiccontent]).toEqual(['内容', '内容'])
})

test('a post is deleted by one tap, and stays when that is refused', async () => {
  await open('pageD/partnerIndex/sharedLibrary', {}, partner)
  const text = '第一次租车，取车时看这五处'
  expect(row(text).querySelector('time')!.textContent).toMatch(/^\d\d\d\d月$/)
  fails(deleteAreaArticleInfo, refusal('系统繁忙'))
  await tap(inRow(text, '删除'))
  expect(row(text)).toBeTruthy()
  fails(deleteAreaArticleInfo)
  await tap(inRow(text, '删除'))
  expect([toasts(), screen().queryByText(text)]).toEqual([['系统繁忙', '操作成功'], null])
})

test('a video falls silent when its author’s page opens', async () => {
  await open('pageD/partnerIndex/videoDetail', { id: '7910' }, { as: people.rider })
  const pause = vi.spyOn(HTMLMediaElement.prototype, 'pause').mockReturnValue()
  await tap('西湖边的沈师傅')
  expect([shownPage(), pause.mock.contexts]).toEqual(['pageD/personalHome/personalHome', [expect.objectContaining({ autoplay: true })]])
})

test('a reply without a list of comments has none', async () => {
  fails(selectAreaDynamicCommentList, { body: { code: 200, message: '', result: { total: 0 } } })
  await open('pageD/partnerIndex/dynamicDetail', { id: '7904' }, partner)
  expect(front().textContent).toContain('了解更多精彩内容')
})
