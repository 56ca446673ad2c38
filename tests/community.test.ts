import { test } from 'vitest'
import { addPhotos, at, front, go, newPhone, rewriteReplies, signIn, tap } from './support/browser'

test('a rider posts a picture; another finds it and says something, and the first hears of it and answers', async () => {
  const [author, reader] = [await newPhone(), await newPhone()]
  await Promise.all([author, reader].map(rewriteReplies))
  await signIn(author, '13800000011')
  await signIn(reader, '13800000001')

  await go(author, 'pages/circle/index')
  await front(author).getByLabel('发布').tap()
  await tap(author, '写动态')
  await at(author, 'pageD/writedynamic/writedynamic')
  await front(author).getByPlaceholder('分享这一刻途中的快乐...').fill('下班路上的晚霞，停下来看了十分钟')
  await addPhotos(author, '')
  await tap(author, '圈子')
  await author.getByText('确认', { exact: true }).tap()
  await tap(author, '发布')
  await at(author, 'pageD/release/release')

  await go(reader, 'pages/circle/index')
  await tap(reader, '摩友圈')
  await tap(reader, '下班路上的晚霞，停下来看了十分钟')
  await at(reader, 'pageB/DynamicDetail/DynamicDetail')
  await tap(reader, '聊点啥吧...')
  await reader.getByPlaceholder('聊点什么吧').fill('这是哪条路？')
  await tap(reader, '确定')
  await front(reader).locator('.comment-thread').getByText('这是哪条路？').waitFor()

  await go(author, 'pages/message/message')
  await tap(author, '互动消息')
  await tap(author, '评论消息')
  const message = front(author).locator('.comment', { hasText: '这是哪条路？' })
  await message.getByRole('button').tap()
  await author.getByPlaceholder(/^回复/).fill('滨江，往南第三个路口')
  await tap(author, '确定')
  await author.getByPlaceholder(/^回复/).waitFor({ state: 'hidden' })

  await reader.reload()
  await front(reader).locator('.replies').getByText('滨江，往南第三个路口').waitFor()
})
