import { expect, test } from 'vitest'
import { fails, front, open, refusal, screen, sentTo, tap, toEnd } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { giveLikeOrCancelGiveLikeProductCommentLike, queryProductComments } from '../../api/mall'
import { toast } from '../../platform/dialogs'

const gloves = '7015'
const openReviews = (id: string) => open('pageF/carComment/index', { id }, { as: people.rider })
const texts = () => [...front().querySelectorAll('article p')].map(text => text.textContent)

test('all reviews can be read, a like leaves them where they are, and a class that fails leaves the one in sight', async () => {
  await openReviews(gloves)
  expect(sentTo(queryProductComments)).toEqual([{ productId: gloves, pageNum: '0', pageSize: '10', userId: people.rider, type: '0', status: '2' }])
  expect(front().textContent).toMatch(/总体评分：4\.\d分商品评价快递包装送货速度全部评价：全部\(13\)好评\(9\)中评\(2\)差评\(1\)/)
  expect(texts()).toHaveLength(10)
  await toEnd()
  const all = texts()
  expect(new Set(all).size).toBe(13)

  const last = () => screen().getAllByLabelText(/^点赞/).at(-1)!
  const likes = Number(last().textContent)
  last().click()
  await tap(last())
  expect([Number(last().textContent), last().getAttribute('aria-pressed'), texts()]).toEqual([likes + 1, 'true', all])
  expect([sentTo(giveLikeOrCancelGiveLikeProductCommentLike).length, toast.asked]).toEqual([1, [['操作成功']]])

  fails(queryProductComments, refusal('稍后再试'))
  await tap('差评(1)')
  expect([texts(), toast.asked.at(-1)]).toEqual([all, ['稍后再试']])
  fails(queryProductComments)
  await tap('差评(1)')
  expect(texts()).toEqual(['一周就开线了，还好给换了新的。'])
})

test.each([{ totalNum: 12 }, {}])('reviews go on after the first ten where only %j tells how many there are', async counts => {
  const page = (...ids: number[]) => ({ body: { code: 200, message: '', result: { ...counts, pageInfo: { list: ids.map(id => ({ id, lb_count: `第${id}条` })) } } } })
  fails(queryProductComments, page(1, 2, 3, 4, 5, 6, 7, 8, 9, 10))
  await openReviews(gloves)
  fails(queryProductComments, page(11, 12))
  await toEnd()
  expect(texts()).toHaveLength(12)
})

test('a product that nobody has reviewed', async () => {
  await openReviews('7002')
  expect(front().textContent).toMatch(/总体评分：0分.*全部\(0\).*暂无评价~/)
})
