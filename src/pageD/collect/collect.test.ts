import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { front, open, screen, sentTo, tap, toEnd } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { bikes, people } from '../../../server/seed'
import { vehicles } from '../../../server/tables'
import { getVehicleCollect } from '../../api/comment'
import { addOrCancelProductCollect } from '../../api/mall'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'

const rows = () => [...front().querySelectorAll('[role=tabpanel][tabindex="0"] article')].map(row => row.textContent.replace(/\s+/g, ''))
const openFavourites = () => open('pageD/collect/collect', {}, { as: people.rider })

test('lists what is for rent and what is for sale, page by page; each opens the page of its form', async () => {
  await openFavourites()
  await toEnd()
  await toEnd()
  expect(sentTo(getVehicleCollect)).toEqual(['0', '1'].map(pageNo => ({ userid: people.rider, type: '', pageNo, pageSize: '6' })))
  expect(rows()[0]).toMatch(/^苍隼R600赤焰红京B\*\*\*01￥328\/天￥388\/天已收藏$/)
  openPage.answers(undefined, undefined)
  await tap('苍隼 R600 赤焰红')

  await tap('出售车辆')
  await tap('出售车辆')
  expect(sentTo(getVehicleCollect).slice(2)).toEqual([{ userid: people.rider, type: '1', pageNo: '0', pageSize: '6' }])
  expect(rows()[0]).not.toContain('￥')
  await tap(screen().getAllByText('苍隼 R600 赤焰红').at(-1)!)
  expect(openPage.asked).toEqual([['pageA/carDetail/carDetail', { vehicleId: bikes.full }], ['pageE/carDetail/carDetail', { vehicleId: bikes.full }]])
})

test('one that is off the shelf says so, one that nobody may see is left out, and a missing plate breaks nothing', async () => {
  db.update(vehicles).set({ lbIsShelf: 2, lbVehiclePlate: null, lbVehicleImg: null }).where(eq(vehicles.id, bikes.full)).run()
  db.update(vehicles).set({ lbVehicleAudit: 3 }).where(eq(vehicles.id, '2004')).run()
  db.update(vehicles).set({ deletedTime: '2026-01-01 10:00:00' }).where(eq(vehicles.id, '2007')).run()
  await openFavourites()
  expect(rows()[0]).toBe('苍隼R600赤焰红已下架￥328/天￥388/天已收藏')
  expect(rows().join()).not.toMatch(/屿风T1250雪峰白|铁雀B750松林绿/)
})

test('products stand newest first; one is taken off once, however often its star is tapped', async () => {
  await openFavourites()
  await tap('商品')
  expect([rows().length, rows()[0]]).toEqual([4, '平台自营岚盾追风者头盔全盔双镜片防雾品牌：岚盾包邮￥5991291人已付款'])
  openPage.answers(undefined)
  await tap('岚盾 追风者头盔 全盔 双镜片防雾')
  screen().getAllByLabelText('取消收藏')[0]!.click()
  await tap(screen().getAllByLabelText('取消收藏')[0]!)
  expect(sentTo(addOrCancelProductCollect)).toEqual([{ productId: '7001', userId: people.rider }])
  expect([rows().length, toast.asked, openPage.asked]).toEqual([3, [['取消收藏成功']], [['pageF/shopDetail/shopDetail', { id: '7001', twoId: '7010' }]]])

  await addOrCancelProductCollect({ productId: '7016', userId: people.rider }) // on its own page
  await tap(screen().getAllByLabelText('取消收藏')[0]!)
  expect(rows()).toHaveLength(2)
})
