import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import {
  addOrCancelProductCollect, giveLikeOrCancelGiveLikeProductCommentLike, queryProductComments, queryProductDetails, queryProductRecommend,
  queryProductRecommendAndColour, type Product,
} from '../../api/mall'
import { toast } from '../../platform/dialogs'
import { viewPictures } from '../../platform/media'
import { openPage, pressBack } from '../../platform/pages'
import { share } from '../../platform/share'

const gloves = '7015' // four colours in three sizes, thirteen reviews
const openProduct = (id: string, as?: string) => open('pageF/shopDetail/shopDetail', { id, twoId: '' }, { as })
const text = () => front().textContent.replace(/\s+/g, '')
const bought = () => JSON.parse((openPage.asked.at(-1)![1] as { obj: string }).obj) as object

test('what was chosen goes to the confirmation page, the colour with it', async () => {
  await openProduct(gloves)
  await tap('立即购买')
  await tap('L')
  await tap('烈焰红')
  expect(text()).toContain('颜色：烈焰红规格：M数量：1')
  await tap(front().querySelector<HTMLElement>('.van-stepper__plus')!)
  await tap('XL')
  openPage.answers(undefined)
  await tap('确定')
  expect(openPage.asked).toEqual([['pageF/confirmOrder/confirmOrder', { id: gloves, obj: expect.any(String) as string }]])
  const choice = { ruleMoney: 129, choseRule: 'XL', choseColor: '烈焰红', num: 2, ifHaveColour: 1 }
  expect(bought()).toMatchObject(choice)

  const { result } = await queryProductRecommendAndColour({ productId: gloves })
  const nameless = JSON.parse(JSON.stringify(result).replace(/"lbProductColour":"烈焰红"\}/g, '"lbProductColour":null}')) as object
  fails(queryProductRecommendAndColour, { body: { code: 200, message: '', result: nameless } })
  await openProduct(gloves)
  await tap('立即购买')
  await tap('烈焰红')
  openPage.answers(undefined)
  await tap('确定')
  expect(bought()).toMatchObject({ choseColor: '烈焰红', num: 1 })
})

test('nothing is bought unseen: a tap loads what there is to choose', async () => {
  fails(queryProductRecommendAndColour, 'offline')
  await openProduct('7009')
  await tap('立即购买')
  fails(queryProductRecommendAndColour)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('确定')
  await tap('确定')
  expect(openPage.asked).toEqual([])
  vi.advanceTimersByTime(500)
  openPage.answers(undefined)
  await tap('L')
  await tap('确定')
  expect(bought()).toMatchObject({ num: 1, choseRule: 'L' })
})

test('a product that is gone says so once', async () => {
  await openProduct('70')
  expect([toast.asked, text().match(/该商品不存在/g)]).toEqual([[], ['该商品不存在']])
})

test('"back" closes what was opened for buying, then the page', async () => {
  await open('pageF/home/home')
  await tap('暮野 夏季短款骑行手套')
  expect(sentTo(queryProductDetails)).toHaveLength(1)
  await tap('立即购买')
  await pressBack()
  expect(shownPage()).toBe('pageF/shopDetail/shopDetail')
  await tap('分享')
  await pressBack()
  expect(shownPage()).toBe('pageF/home/home')
})

test.each<[Partial<Product>, string, string?]>([
  [{ minproductMoney: 99, maxproductMoney: 129 }, '￥99~129'],
  [{ minproductMoney: 99, maxproductMoney: 99 }, '￥99', '￥99~'],
  [{ productParameter: Array.from({ length: 5 }, (_, n) => ({ lbParameterName: `参数${n}`, lbParameterContent: '' })) }, '参数4', '展开更多'],
  [{ productParameter: [] }, '产品详情', '产品参数'],
  [{ address: null }, '服务', '地址'],
])('a product with %j reads %s', async (own, seen, unseen) => {
  const { result } = await queryProductDetails({ productId: '7009', userId: '' })
  fails(queryProductDetails, { body: { code: 200, message: '', result: { ...result, ...own } } })
  await openProduct('7009')
  expect(text()).toContain(seen)
  if (unseen) expect(text()).not.toContain(unseen)
})

test('the sixth parameter comes with a tap', async () => {
  await openProduct('7001')
  expect(text()).not.toContain('卡扣')
  await tap('展开更多')
  expect(text()).toMatch(/卡扣.*适用季节四季产品详情/)
})

test('a review is liked and its pictures are seen without leaving the page', async () => {
  await openProduct('7001', people.rider)
  viewPictures.answers(undefined)
  await tap(screen().getAllByAltText('评价图片')[1]!)
  expect(viewPictures.asked).toEqual([[expect.any(Array), 1]])
  await tap('点赞 0')
  expect([screen().getByLabelText('点赞 1').getAttribute('aria-pressed'), openPage.asked]).toEqual(['true', []])
  expect([sentTo(giveLikeOrCancelGiveLikeProductCommentLike).length, sentTo(queryProductComments).length]).toEqual([1, 2])
  openPage.answers(undefined)
  await tap('内置镜片一推就下来，进隧道太方便了。')
  expect(openPage.asked).toEqual([['pageF/carComment/index', { id: '7001' }]])

  await openProduct('7002')
  expect(text()).toMatch(/用户评价0分暂无评价~/)
})

test('a star is set and taken back, as the back end says', async () => {
  await openProduct(gloves, people.rider)
  const star = () => screen().getByText('收藏').getAttribute('aria-pressed')
  expect(star()).toBe('false')
  screen().getByText('收藏').click()
  await tap('收藏')
  expect([star(), sentTo(addOrCancelProductCollect).length]).toEqual(['true', 1])
  fails(addOrCancelProductCollect, refusal('稍后再试'))
  await tap('收藏')
  expect([star(), toast.asked]).toEqual(['true', [['稍后再试']]])
})

test('further recommendations come at the end, and one opens above', async () => {
  await openProduct(gloves)
  await toEnd()
  await toEnd()
  await toEnd()
  expect(sentTo(queryProductRecommend).map(({ pageNum }) => pageNum)).toEqual(['0', '1', '2'])
  openPage.answers(undefined)
  await tap('暮野 冬季保暖防水手套')
  expect(openPage.asked).toMatchObject([['pageF/shopDetail/shopDetail', { id: '7016' }]])
})

test('friends get a card, once however often it is tapped; the moments a link', async () => {
  await openProduct(gloves, people.rider)
  await tap('分享')
  share.answers('failed', 'sent', 'sent')
  screen().getByText('微信好友').click()
  await tap('微信好友')
  await tap('朋友圈')
  const title = '暮野 夏季短款骑行手套'
  expect(share.asked.map(([card]) => card)).toEqual([
    { to: 'chat', title, imageUrl: expect.stringContaining('goods-gloves') as string, path: `pageF/shopDetail/shopDetail?id=${gloves}&userId=${people.rider}` },
    expect.objectContaining({ to: 'chat', imageUrl: expect.stringContaining('banner') as string }),
    { to: 'moments', title, imageUrl: expect.stringContaining('goods-gloves') as string, href: expect.stringContaining('/html/download_page.html') as string },
  ])
})

test('the service is asked about the product, which can be sent there as a card', async () => {
  await openProduct(gloves, people.rider)
  await tap('客服')
  expect(text()).toContain('与商城客服的聊天')
  await tap('发送链接')
  await calm()
  await tap('暮野 夏季短款骑行手套')
  expect(shownPage()).toBe('pageF/shopDetail/shopDetail')
})
