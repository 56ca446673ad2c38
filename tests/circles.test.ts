import { expect, test } from 'vitest'
import { addPhotos, at, front, go, newPhone, rewriteReplies, signIn, tap } from './support/browser'

test('a rider asks for a circle; another finds it by its letter, joins it and is listed among its members', async () => {
  const [founder, rider] = [await newPhone(), await newPhone()]
  await Promise.all([founder, rider].map(rewriteReplies))
  await signIn(founder, '13800000007')
  await signIn(rider, '13800000013')

  await go(founder, 'pageB/myCircle/myCircle')
  await at(founder, 'pageB/myCircle/myCircle')
  await go(founder, 'pageB/CreateCircle/CreateCircle', { status: '1' })
  for (const [field, text] of Object.entries({
    请输入圈子名称: '月光夜骑', 请输入圈主微信号: 'yueguang', 请输入圈子兴趣讲解: '天黑以后出门', 请输入圈子介绍: '每周三晚上九点，滨江集合。',
  })) await front(founder).getByPlaceholder(field).fill(text)
  await addPhotos(founder, '封面图片')
  await tap(founder, '申请创建')
  await founder.getByText('我知道了').tap()
  await at(founder, 'pageB/myCircle/myCircle')
  await tap(founder, '我创建的')
  await front(founder).getByText('月光夜骑').waitFor()

  // There as soon as the staff have looked at it.
  const found = front(rider).locator('.circle-row', { hasText: '月光夜骑' })
  await expect.poll(async () => {
    await go(rider, 'pageB/hotCircle/hotCircle')
    await rider.reload()
    await tap(rider, '兴趣')
    await front(rider).locator('.letter-index .circle-row').first().waitFor()
    return found.count()
  }).toBe(1)
  await front(rider).locator('[data-letter=Y]').tap()
  await found.getByText('立即加入').tap()
  await found.getByText('已加入').waitFor()
  await at(rider, 'pageD/circle/circle')
  await front(rider).getByText('月光夜骑').first().waitFor()
  await rider.goBack()
  await at(rider, 'pageB/hotCircle/hotCircle')
  await found.getByText('已加入').waitFor()

  await go(rider, 'pageB/myCircle/myCircle')
  await front(rider).getByText('月光夜骑').waitFor()
})

test('a circle with thousands of posts asks for those that it can show, also while its record is late', async () => {
  const phone = await newPhone()
  await signIn(phone, '13800000001')
  let asked = 0
  await phone.route('**/selectContentTypeList', async route => {
    const sent = new URLSearchParams(route.request().postData()!)
    asked++
    sent.set('page', '0') // further ones are as long
    const response = await route.fetch({ postData: String(sent) })
    const { result, ...reply } = await response.json() as { result: { list: { id: string }[] } }
    const list = result.list.map(post => ({ ...post, id: `${asked}${post.id}` }))
    await route.fulfill({ response, json: { ...reply, result: { list, total: 4000 } } })
  })
  let whileLate = 0
  await phone.route('**/selectCircleById', async route => {
    await new Promise(resolve => setTimeout(resolve, 1000))
    whileLate = asked
    await route.continue()
  })
  await go(phone, 'pageD/circle/circle', { id: '5001' })
  await front(phone).locator('.post-row').nth(3).waitFor()
  await phone.waitForTimeout(500)
  expect(whileLate).toBe(1)
  expect(asked).toBeLessThan(4)
})
