import { expect, test } from 'vitest'
import { bikes, clubs, people } from '../../server/seed'
import { fails, front, open, screen, tap } from '../../tests/support/app'
import { selectcount, selectevaluation } from '../api/activity'
import { selectHotCircleTopic, selectUserApplyList } from '../api/circle'
import { selectOneCarEvaluate } from '../api/evaluate'
import { queryProductComments } from '../api/mall'
import { selectVehicleStory } from '../api/vehicle'
import type { PagePath } from '../pageTable'

const text = () => front().textContent.replace(/\s+/g, '')

test.each<[PagePath, Parameters<typeof fails>[0], Record<string, string>, tab: string, failed: string, there: RegExp]>([
  ['pageF/shopDetail/shopDetail', queryProductComments, { id: '7001' }, '', '用户评价', /用户评价\(\d+\)\d/],
  ['pageA/carDetail/carDetail', selectOneCarEvaluate, { vehicleId: bikes.full }, '', '用户评价', /用户评价\(\d+\)\d/],
  ['pageA/carDetail/carDetail', selectVehicleStory, { vehicleId: bikes.full }, '', '它的故事查看', /它的故事查看它来店里/],
  ['pages/circle/index', selectUserApplyList, {}, '摩友圈', '我的圈子查看更多', /我的圈子查看更多.*创建圈子热门/],
  ['pageD/circle/circle', selectHotCircleTopic, { id: clubs.full }, '', '热门话题', /热门话题#/],
  ['pageD/userEvaluation/userEvaluation', selectcount, { id: '6013' }, '', '全部好评差评', /全部\(1\)好评/],
  ['pageD/userEvaluation/userEvaluation', selectevaluation, { id: '6013' }, '', '摩友们的评分', /摩友们的评分活动体验\d/],
])('what fails alone says so, and comes at another try: %s', async (path, endpoint, query, tab, failed, there) => {
  fails(endpoint, 'offline')
  await open(path, query, { as: people.rider })
  if (tab) await tap(tab)
  expect(text()).toContain(`${failed}加载失败，点击重试`)
  fails(endpoint)
  await tap(screen().getByText('加载失败，点击重试'))
  expect(text()).toMatch(there)
})
