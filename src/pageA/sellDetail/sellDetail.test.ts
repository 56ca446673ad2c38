import { expect, test } from 'vitest'
import { fails, front, open, refusal, sentTo, shownPage, tap } from '../../../tests/support/app'
import { bikes, people } from '../../../server/seed'
import { tenantableVendibilityEcho } from '../../api/user'
import { toast } from '../../platform/dialogs'

test('shows the terms of the sale; refused, it keeps its captions and says why', async () => {
  await open('pageA/sellDetail/sellDetail', { id: bikes.full })
  expect(sentTo(tenantableVendibilityEcho)).toEqual([{ vehicleId: bikes.full }])
  expect(front().textContent).toContain('转卖价格59800元')

  // Published by the sale form, which has its own name for the description
  await open('pageA/sellDetail/sellDetail', { id: bikes.usedForBoth })
  expect(front().textContent).toMatch(/车况描述.{10}/)

  fails(tenantableVendibilityEcho, refusal('该车辆不存在'))
  await open('pageA/sellDetail/sellDetail', { id: '0' })
  expect(front().textContent).toMatch(/转卖价格车辆里程信息.*该车辆不存在重试/)
  expect(toast.asked).toEqual([])

  fails(tenantableVendibilityEcho, 'offline')
  await open('pageA/sellDetail/sellDetail', { id: bikes.full })
  await tap('加载失败，点击重试')
  expect(sentTo(tenantableVendibilityEcho)).toHaveLength(2)
})

test('a motorcycle that the market shows can be bought without renting it first', async () => {
  await open('pageA/sellDetail/sellDetail', { id: bikes.full }, { as: people.rider })
  await tap('立即购车')
  expect([shownPage(), front().textContent]).toEqual(['pageE/confirmOrder/confirmOrder', expect.stringContaining('需付:59800元')])
})
