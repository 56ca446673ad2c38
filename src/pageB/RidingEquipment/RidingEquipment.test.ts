import { expect, test } from 'vitest'
import { calm, fails, front, open, screen, shownPage, tap } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { bikes } from '../../../server/seed/vehicles'
import { selectAffirmOrder, type RidingGear } from '../../api/order'
import { openPage, pressBack } from '../../platform/pages'

/** As the order page opens it; gives what it gets back. */
async function choose(earlier: object[] = []) {
  await open('pageA/sellDetail/sellDetail', { id: bikes.full }, { as: people.rider })
  const chosen = openPage<RidingGear[]>('pageB/RidingEquipment/RidingEquipment', { id: bikes.full, selectList: JSON.stringify(earlier) })
  await calm()
  return { chosen }
}

const item = (id: string, name: string) => ({
  id, lb_riding_equipment_name: name, lb_riding_equipment_rent: 20, lb_riding_equipment_img: '/pictures/gear-helmet.webp',
  lb_riding_equipment_brand: '屿风', lb_riding_equipment_size: 'L', select: 1,
})
const ticked = () => screen().getAllByRole('checkbox', { checked: true }).length

test('hands the chosen gear back, each with a rent that can be added up', async () => {
  const { chosen } = await choose()
  expect(front().textContent).toContain('共选中：0件')
  for (const name of ['骑行手套', '全盔', '骑行手套']) await tap(name)
  await tap('确定选择')
  expect(shownPage()).toBe('pageA/sellDetail/sellDetail')
  expect(await chosen).toEqual([expect.objectContaining({ id: '20011', lb_riding_equipment_name: '全盔', lb_riding_equipment_rent: 20, select: 1 })])
})

test('an earlier choice is ticked, without what is no longer offered', async () => {
  const { chosen } = await choose([item('20011', '全盔'), item('99', '围巾')])
  expect([ticked(), front().textContent]).toEqual([1, expect.stringContaining('共选中：1件')])
  await tap('全盔')
  await tap('确定选择')
  expect(await chosen).toEqual([])
})

test('an earlier choice survives a list that does not come, and going back', async () => {
  fails(selectAffirmOrder, 'offline')
  const earlier = [item('20011', '全盔'), item('20012', '骑行手套')]
  const confirmed = await choose(earlier)
  expect([ticked(), front().textContent]).toEqual([2, expect.stringContaining('加载失败')])
  await tap('确定选择')
  expect(await confirmed.chosen).toEqual(earlier)

  const left = await choose(earlier)
  pressBack()
  expect(await left.chosen).toBeUndefined()
})
