import { expect, test } from 'vitest'
import { people } from '../../../server/seed'
import { calm, fails, front, open, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { insertCircleArticle, selectByIdArticle, selectCircleArticle } from '../../api/circle'
import { confirm, toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'
import { openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { articleLists, isPicture } from '../../shared/posts/articleBlocks'
import { useStore } from '../../store'

test.each([
  ['in the order on screen', [{ contentText: 'A' }, { Paragraph: 'B' }, { images: '/c' }], ['A', 'B', '/c'], ['/c']],
  ['with a comma that doesn’t tear them apart', [{ contentText: '一,二,\n三' }, { contentText: 'https://a.cn/1,2 看看' }], ['一，二，\n三', 'https://a.cn/1，2 看看'], []],
  ['without those that have been emptied', [{ contentText: ' ' }, { images: '/c' }, { Paragraph: '' }, { contentText: 'A' }], ['/c', 'A'], ['/c']],
  ['when there are none', [], [], []],
])('blocks are sent %s', (_, blocks, content, imagesarr) => {
  expect(articleLists(blocks)).toEqual({ content, paragraph: content.map((_, n) => n), imagesarr })
})

const add = async (tool: string, placeholder: string, text: string) => {
  await tap(tool)
  await type(placeholder, text)
  await tap('完成')
}
const pictures = async (...names: string[]) => {
  choosePictures.answers(names.map(name => new File([name], name)))
  await tap('相册')
}
const upload = { path: '/UploadFile/uploadFile' }
const look = () => open('pageB/writetArticles/writetArticles', { id: '' }, { as: people.rider })

test('an article is put together, kept while something is missing, and arrives block by block', async () => {
  await look()
  await tap('发布')
  await add('文字', '和更多人分享你的故事吧...', '先降速, 再入弯')
  await add('段落标题', '添加段落标题', '刹车')
  await add('文字', '和更多人分享你的故事吧...', ' ')
  fails(upload, 'offline')
  confirm.answers(false)
  await pictures('1')
  fails(upload, { body: { code: 200, message: '', result: '/uploads/a.jpeg' } })
  await pictures('1')
  await tap(screen().getAllByLabelText('上移').at(-1)!)
  pickColumns.answers([1])
  await tap('选择圈子')
  await tap('发布')
  await add('请创建你的标题', '请创建你的标题', '雨天怎么骑')
  await tap('发布')

  expect(toast.asked.map(([text]) => text)).toEqual(['请选择要发布的圈子', '文章标题不可为空', '发布成功'])
  expect(sentTo(insertCircleArticle)).toEqual([{
    circleid: expect.stringMatching(/^\d+$/) as string, userid: people.rider, title: '雨天怎么骑', content: '先降速， 再入弯,/uploads/a.jpeg,刹车',
    paragraph: '0,1,2', imagesarr: '/uploads/a.jpeg', location: expect.stringMatching(/./) as string, boutique: '2', placedtop: '2',
  }])
  const { id } = (await selectCircleArticle({ page: 0, size: 1, userid: people.rider, location: '' })).result.list[0]!
  const { articleSource, articleDetailsList } = (await selectByIdArticle({ id, userid: people.rider })).result
  expect(articleDetailsList.map(block => [block.content, isPicture(block, articleSource)]))
    .toEqual([['先降速， 再入弯', false], ['/uploads/a.jpeg', true], ['刹车', false]])
  expect(useStore().articleTitle).toBe('')
})

test('an unposted title is found again, and "back" changes nothing', async () => {
  await look()
  await add('请创建你的标题', '请创建你的标题', '未完')
  openPage.answers(undefined)
  await tap('未完')
  expect(openPage.asked.at(-1)).toEqual(['pageB/writetArticles/title', { id: '1', content: '未完' }])
  expect(screen().getByText('未完')).toBeTruthy()
})

test('what is written reaches the article, though the phone has reloaded the app or the browser’s "forward" has led there', async () => {
  await look()
  await add('文字', '和更多人分享你的故事吧...', '第一段')
  await tap('段落标题')
  await reload()
  await type('添加段落标题', '第二段')
  await tap('完成')
  expect(shownPage()).toBe('pageB/writetArticles/writetArticles')
  expect([...front().querySelectorAll('textarea')].map(({ value }) => value)).toEqual(['第一段', '第二段'])

  history.pushState({ place: 1 }, '', '#/pageB/writetArticles/title?id=2')
  dispatchEvent(new Event('popstate'))
  await calm()
  await type('和更多人分享你的故事吧...', '第三段')
  await tap('完成')
  await expect.poll(() => [...front().querySelectorAll('textarea')].map(({ value }) => value)).toEqual(['第一段', '第二段', '第三段'])
})
