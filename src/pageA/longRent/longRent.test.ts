import { expect, test, vi } from 'vitest'
import { calm, front, open, screen, sentTo, shownPage, tap } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { bikes } from '../../../server/seed/vehicles'
import { carLongRentDiscount, insertProportion, updateProportion } from '../../api/user'
import { vehicleDetails } from '../../api/vehicle'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { useStore } from '../../store'
import { refusedTier } from './tiers'

const inputs = () => [...front().querySelectorAll('input')]
const values = () => inputs().map(input => input.value)

async function enter(...texts: string[]) {
  inputs().forEach((input, n) => {
    input.value = texts[n]!
    input.dispatchEvent(new Event('input'))
  })
  await tap('确定')
}

test.each([
  [['1', '10', '8.5', '9'], undefined],
  [['0.5', '10.5', '', '9'], '一周租赁'],
  [['9', '10.5', '', '9'], '两周租赁'],
  [['9', '8', '', '0'], '三周租赁'],
  [['9', '8', '7', '0x5'], '四周租赁'],
])('of the values %j the one for %s is refused', (tiers, name) =>
  expect(refusedTier(tiers)).toBe(name && `请正确输入“${name}”折扣`))

test('renters read the discounts as people say them, and change nothing', async () => {
  await open('pageA/longRent/longRent', { id: bikes.full, watch: '1' })
  expect([values(), inputs().every(input => input.disabled), screen().queryByText('确定')]).toEqual([['9', '85', '8', '7'], true, null])
})

test('an owner sets them, then changes them; nobody else can', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const id = '2010'
  await open('pageA/longRent/longRent', { id }, { as: people.owner })
  await enter('9', '8', '', '7')
  await enter('9', '8.5', '8', '7')
  expect(sentTo(insertProportion)).toEqual([{ vehicleId: id, lb_typeArr: '1,2,3,4', lb_proportionArr: '9,8.5,8,7' }])
  expect((await vehicleDetails({ vehicleId: id })).result).toMatchObject({ lb_if_discounts: 2, longRentDiscounts: { length: 4 } })

  await open('pageA/longRent/longRent', { id }, { as: people.owner })
  expect(values()).toEqual(['9', '8.5', '8', '7'])
  await enter('9', '8', '7', '6')
  expect(sentTo(updateProportion)).toHaveLength(1)
  expect(toast.asked).toEqual([['请正确输入“三周租赁”折扣'], ['添加成功'], ['修改成功']])

  await open('pageA/longRent/longRent', { id }, { as: people.rider })
  await enter('1', '1', '1', '1')
  expect((await carLongRentDiscount({ vehicleId: id })).result.map(tier => tier.lb_proportion)).toEqual([9, 8, 7, 6])
})

test('for a motorcycle about to be published the form finds them in the store', async () => {
  await open('pageA/sellDetail/sellDetail', { id: bikes.full })
  openPage('pageA/longRent/longRent')
  await calm()
  await enter('9', '8.5', '8', '7')
  expect([shownPage(), useStore().SetDiscount]).toEqual(['pageA/sellDetail/sellDetail', ['9', '8.5', '8', '7']])
  openPage('pageA/longRent/longRent')
  await calm()
  expect(values()).toEqual(['9', '8.5', '8', '7'])
})
