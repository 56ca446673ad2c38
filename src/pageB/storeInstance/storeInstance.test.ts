/*
 * Edits a merchant's introduction as its owner does, block by block, and checks the order shown,
 * the article that is published and what riders read afterwards. The section types that occur are
 * 1 for text, 2 for a title, 3 for a picture and 4 for a video. Upload replies are prepared where
 * an address must be known in advance. Other tests cover a first introduction, reloads in the
 * middle of writing, and what the server refuses.
 */
import { expect, test } from 'vitest'
import { people } from '../../../server/seed'
import { fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { addMerchantArticle, selectMerchantArticle, updateMerchantArticle } from '../../api/merchant'
import { merchantIntroduce } from '../../api/vehicle'
import { confirm, toast } from '../../platform/dialogs'
import { choosePictures, chooseVideo } from '../../platform/media'
import { useStore } from '../../store'

const merchantId = '502'
const look = (as: string = people.merchantB) => open('pageB/storeInstance/storeInstance', { id: merchantId }, { as })
const upload = { path: '/UploadFile/uploadFile' }
const stored = (name: string) => ({ body: { code: 200, message: '', result: `/uploads/${name}` } })
/**
 * A picture or video is represented by its address without the query, any other block by the text
 * of its first button.
 */
const shown = () => [...front().querySelectorAll('.article-block')].map(block => block.querySelector('img, video')?.getAttribute('src')?.split('?')[0] ?? block.querySelector('button')!.textContent)
const read = async () => (await merchantIntroduce({ merchantId })).result.section.map(({ section_type, section_content }) => [section_type, section_content])
/**
 * A block is found by the text it shows now, so after a change the new text is its handle.
 */
async function write(what: string, placeholder: string, text: string) {
  await tap(what)
  await type(placeholder, text)
  await tap('完成')
}
const words = '请编写商家介绍内容...'

test('blocks are changed where they stand, moved and taken out; riders read them in this order', async () => {
  await look()
  const [text, picture] = shown()
  await write('滨江十公里', '请创建你的标题', '浦江，慢慢骑')
  await write('段落标题', '添加段落标题', '夜骑')
  fails(upload, stored('a.mp4'))
  chooseVideo.answers(new File(['1'], 'a.mp4'))
  await tap('视频')
  expect(shown()).toEqual([text, picture, '夜骑', '/uploads/a.mp4'])

  await write(text!, words, '第一段\n第二行')
  // The query treats the line break as a space, hence this spelling. Blank text leaves the block
  // as it was, as the list below shows.
  await write('第一段 第二行', words, ' ')
  fails(upload, stored('b.webp'))
  choosePictures.answers([new File(['1'], 'b.webp')])
  await tap('更换图片')
  // The first two taps do nothing, since the first block can't go up nor the last one down. From
  // text, picture, title, video, the third gives text, picture, video, title, and the fourth
  // picture, text, video, title.
  for (const [button, n] of [['上移', 0], ['下移', 3], ['上移', 3], ['下移', 0]] as const) await tap(screen().getAllByLabelText(button)[n]!)
  expect(shown()).toEqual(['/uploads/b.webp', '第一段\n第二行', '/uploads/a.mp4', '夜骑'])
  // The title survives because the first question is answered with no; the second answer removes
  // the text at index 1.
  confirm.answers(false, true)
  await tap(screen().getAllByLabelText('删除')[3]!)
  await tap(screen().getAllByLabelText('删除')[1]!)

  // Two taps at once must publish once. The lists are compared as JSON strings, so the order of
  // the keys counts as well, and positions start at 1.
  await Promise.all([tap('发布'), tap('发布')])
  expect(sentTo(updateMerchantArticle)).toEqual([{
    article: JSON.stringify({ id: merchantId, articleContent: '浦江，慢慢骑', userId: people.merchantB, merchantId }),
    mapList: JSON.stringify([['/uploads/b.webp', 3], ['/uploads/a.mp4', 4], ['夜骑', 2]]
      .map(([sectionContent, sectionType], n) => ({ sectionContent, sectionPosition: n + 1, sectionType }))),
  }])
  expect([toast.asked.at(-1), await read()]).toEqual([['操作成功'], [[3, '/uploads/b.webp'], [4, '/uploads/a.mp4'], [2, '夜骑']]])
})

// Three ways for a reply to say that nothing is there yet.
test.each(['', {}, null])('the first introduction is added; it can be published only once the page knows that there is none: %j', async result => {
  fails(selectMerchantArticle, refusal('系统繁忙'))
  await look()
  // After a failed lookup the page can't tell whether to add or to update, so it offers no
  // publishing at all.
  expect(screen().queryByText('发布')).toBeNull()
  fails(selectMerchantArticle, { body: { code: 200, message: '', result } })
  await tap('重试')
  await write('文字', words, '新店开张')
  await tap('发布')
  expect(sentTo(addMerchantArticle)).toHaveLength(1)
  expect(sentTo(updateMerchantArticle)).toEqual([])
})

test('what is written while the phone reloads the app finds its block, and another article keeps its title', async () => {
  await look()
  const [text] = shown()
  // The store holds the title of an unfinished article from elsewhere; editing this page's title,
  // even across a reload, must not overwrite it.
  useStore().SET_ARTICLETITLE('没写完的文章')
  await tap('段落标题')
  await reload()
  await type('添加段落标题', '夜骑')
  await tap('完成')
  expect([shownPage(), shown().at(-1)]).toEqual(['pageB/storeInstance/storeInstance', '夜骑'])

  await tap(text!)
  await reload()
  await type(words, '换一段')
  await tap('完成')
  await tap('滨江十公里')
  await reload()
  await type('请创建你的标题', '浦江')
  await tap('完成')
  expect([shown()[0], screen().queryByText('浦江') !== null, useStore().articleTitle]).toEqual(['换一段', true, '没写完的文章'])
})

test('only the merchant’s owner reads and writes it here, and only with files that are stored', async () => {
  const send = (content: string, sectionType: number) => updateMerchantArticle({
    article: JSON.stringify({ merchantId, articleContent: '' }), mapList: JSON.stringify([{ sectionContent: content, sectionPosition: 1, sectionType }]),
  })
  await look(people.merchantA)
  expect([(await selectMerchantArticle({ merchantId })).code, (await send('我的店', 1)).code]).toEqual([500, 500])
  // Signed in as the owner again, so that the refusals below are due to the content and not to the
  // person.
  await look()
  // In turn: an address from elsewhere, an unknown type, an empty text, a title of 31 characters
  // and a text of 100,000.
  for (const [content, kind] of [['https://elsewhere.cn/a.webp', 3], ['一', 5], ['', 1], ['长'.repeat(31), 2], ['长'.repeat(100_000), 1]] as const) {
    expect((await send(content, kind)).code, content.slice(0, 40)).toBe(500)
  }
})
