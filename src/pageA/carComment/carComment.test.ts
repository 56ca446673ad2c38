import { expect, test } from 'vitest'
import { calm, fails, front, open, screen, sentTo, tap } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { bikes } from '../../../server/seed/vehicles'
import { delEvaluateGiveLike, insertEvaluateGiveLike, selectOneCarEvaluate } from '../../api/evaluate'
import { toast } from '../../platform/dialogs'
import { viewPictures } from '../../platform/media'

const openComments = (carId: string, as?: string) => open('pageA/carComment/index', { carId }, { as })
const rows = () => front().querySelectorAll('article').length

test('shows the scores, and of each class the newest ten', async () => {
  await openComments(bikes.full, people.rider)
  expect(sentTo(selectOneCarEvaluate)).toEqual([{ userId: people.rider, lbVehicleId: bikes.full, page: '0', size: '10', status: '2', type: '0' }])
  expect(front().textContent).toMatch(/总体评分：4\.\d分/)
  expect(rows()).toBe(10)
  await tap('差评(2)')
  expect(rows()).toBe(2)

  fails(selectOneCarEvaluate, 'offline')
  await tap('好评(13)')
  expect([rows(), screen().getByText('差评(2)').parentElement!.getAttribute('aria-pressed')]).toEqual([2, 'true'])

  await openComments(bikes.plain)
  expect(front().textContent).toContain('加载失败')
})

test('a motorcycle that nobody has evaluated', async () => {
  await openComments(bikes.plain)
  expect(front().textContent).toContain('总体评分：0分')
  expect(front().textContent).toMatch(/全部\(0\)好评\(0\)中评\(0\)差评\(0\)\s*暂无评价~/)
})

test('a like is given once, counted by the back end, and taken back', async () => {
  await openComments(bikes.full, people.unverified)
  const button = () => screen().getAllByLabelText(/^点赞/)[0]!
  const before = Number(button().textContent)
  button().click()
  await tap(button())
  expect([Number(button().textContent), button().getAttribute('aria-pressed')]).toEqual([before + 1, 'true'])
  await tap(button())
  expect([Number(button().textContent), button().getAttribute('aria-pressed')]).toEqual([before, 'false'])
  expect([sentTo(insertEvaluateGiveLike).length, sentTo(delEvaluateGiveLike).length]).toEqual([1, 1])
  expect(toast.asked).toEqual([['操作成功'], ['操作成功']])

  const evaluation = sentTo(insertEvaluateGiveLike)[0]!.lbVehicleEvaluateId!
  expect((await insertEvaluateGiveLike({ lbUserId: people.rider, lbVehicleEvaluateId: evaluation })).message).toBe('该用户不存在')
  await calm()
})

test('a picture opens among those of its evaluation', async () => {
  await openComments(bikes.full)
  viewPictures.answers(undefined)
  await tap(screen().getAllByAltText('评价图片')[1]!)
  expect(viewPictures.asked).toEqual([[['/pictures/scene-1.webp', '/pictures/scene-2.webp', '/pictures/scene-3.webp'], 1]])
})
