import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { at, front, go, newPhone, rewriteReplies, signIn, tap } from './support/browser'

/** Signs in to the partner account beside the user's own, without the form. */
async function signInAsPartner(phone: Page, lbAccountNumber: string) {
  const reply = await phone.request.post('/jeecg-boots/App/lbAreaPartner/selectPartnerAppLogin', { form: { lbAccountNumber, lbPassworld: 'motuo123' } })
  const { result } = await reply.json() as { result: { id: string } }
  await phone.addInitScript(id => localStorage.setItem('partnerId', JSON.stringify(id)), result.id)
}

async function write(phone: Page, tool: string, text: string) {
  await tap(phone, tool)
  await at(phone, 'pageB/writetArticles/title')
  await front(phone).locator('textarea').fill(text)
  await tap(phone, '完成')
  await at(phone, 'pageD/partnerIndex/writetArticles')
}

test('a partner’s article reaches another partner’s console, who answers it and passes it on into a circle', async () => {
  const [author, reader] = [await newPhone(), await newPhone()]
  await Promise.all([author, reader].map(rewriteReplies))
  await signIn(author, '13800000006')
  await signInAsPartner(author, '13900000006')
  await signIn(reader, '13800000005')
  await signInAsPartner(reader, '13900000005')

  await go(author, 'pageD/partnerIndex/partnerIndex')
  await tap(author, '分享内容库')
  await at(author, 'pageD/partnerIndex/sharedLibrary')
  await front(author).getByLabel('发布').tap()
  await tap(author, '写文章')
  await at(author, 'pageD/partnerIndex/writetArticles')
  await write(author, '请创建你的标题', '九溪的落叶能看到元旦')
  await write(author, '文字', '早上七点以前, 路上没有人')
  const chooser = author.waitForEvent('filechooser')
  await tap(author, '相册')
  await (await chooser).setFiles('src/assets/night-ride.webp')
  await front(author).locator('img').waitFor()
  await tap(author, '发布')
  await at(author, 'pageD/partnerIndex/sharedLibrary')
  await front(author).getByText('九溪的落叶能看到元旦').waitFor()

  await go(reader, 'pageD/partnerIndex/partnerIndex')
  await tap(reader, '九溪的落叶能看到元旦')
  await at(reader, 'pageA/platformArticleDetail/platformArticleDetail')
  await tap(reader, '聊点啥吧...')
  await reader.getByPlaceholder('聊点什么吧').fill('周末就去')
  await tap(reader, '确定')
  await front(reader).locator('.comment-thread').getByText('周末就去').waitFor()
  await reader.goBack()
  await at(reader, 'pageD/partnerIndex/partnerIndex')
  const row = front(reader).locator('.post-row', { hasText: '九溪的落叶能看到元旦' })
  await row.getByLabel('分享').tap()
  await reader.getByText('摩友圈', { exact: true }).tap()
  await reader.getByText('确定', { exact: true }).tap()
  await reader.getByText('转发成功').waitFor()

  await go(author, 'pageD/circle/circle', { id: '5010' })
  await at(author, 'pageD/circle/circle')
  await tap(author, '九溪的落叶能看到元旦')
  await at(author, 'pageD/articleDetail/articleDetail')
  await front(author).getByText('早上七点以前， 路上没有人').waitFor()
})
