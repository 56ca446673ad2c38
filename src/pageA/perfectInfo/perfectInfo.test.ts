import { fireEvent } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { people } from '../../../server/seed/people'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { insertEquipment, insertProportion, updateInsurance, updateVehicleInfo } from '../../api/user'
import { vehicleDetails } from '../../api/vehicle'
import { toast } from '../../platform/dialogs'
import { openPage, pressBack } from '../../platform/pages'
import { useStore } from '../../store'

const [vehicleId, agreement] = ['2010', '同意《摩托车租赁居间合同》']
const told = () => toast.asked.at(-1)?.[0]

/** As the form leaves it: the new motorcycle is known, and what was set for an earlier one may still lie about. */
async function openFollowUp(id = vehicleId) {
  await open('pages/mine/mine', {}, { as: people.owner })
  const store = useStore()
  store.SET_UPLOADCARID(id)
  store.SET_DISCOUNT(['1', '1', '1', '1'])
  store.SET_CARSET({ configList: [], carInfo: 'of another one' })
  void openPage('pageA/perfectInfo/perfectInfo')
  await calm()
  return store
}

test('the settings are sent one after the other; a refused one stays, and the next try goes on from it', async () => {
  const store = await openFollowUp()
  expect(front().textContent).not.toContain('已设置')
  store.SET_DISCOUNT(['9', '8.5', '8', '7'])
  store.SET_CAREQUIPMENT([
    { equipmentName: '全盔,带耳机', equipmentRent: '20', equipmentBrand: '屿风', equipmentSize: 'L', equipmentImg: ['/uploads/a.webp', '/uploads/b.webp'] },
    { equipmentName: '手套', equipmentRent: '0', equipmentBrand: '鹿野', equipmentSize: 'M', equipmentImg: ['/uploads/c.webp'] },
  ])
  store.SET_INSURANCE({ lbDaoQiang: '' })
  store.SET_CARSET({ configList: [{ select: '有', config_name: 'ABS系统' }], carInfo: '高风挡' })
  await calm()
  expect(screen().getAllByText('已设置')).toHaveLength(4)

  for (const [refused, answer] of [
    ['请先同意Quelmar平台《摩托车租赁居间合同》', () => tap(agreement)],
    ['请输入起租天数', () => type('请输入起租天数', '1.5')],
    ['请输入正确的起租天数', () => type('请输入起租天数', '3')],
    ['请输入日限里程', () => type('请输入日限里程数', '260')],
  ] as const) {
    await tap('提交审核')
    expect(told()).toBe(refused)
    await answer()
  }
  expect(sentTo(insertProportion)).toEqual([])

  fails(updateInsurance, refusal('保险信息有误'))
  await tap('提交审核')
  expect([told(), shownPage(), sentTo(updateVehicleInfo)]).toEqual(['保险信息有误', 'pageA/perfectInfo/perfectInfo', []])
  expect([store.SetDiscount, store.carEquipment, store.setInsurance]).toEqual([[], [], { lbDaoQiang: '' }])

  fails(updateInsurance)
  await tap('提交审核')
  expect([shownPage(), store.setInsurance, store.setCarSet]).toEqual(['pages/index/index', {}, []])
  expect([insertProportion, insertEquipment, updateInsurance, updateVehicleInfo].map(endpoint => sentTo(endpoint).length)).toEqual([1, 1, 2, 1])
  expect(sentTo(insertEquipment)).toEqual([{
    vehicleId, equipmentNameArr: '全盔，带耳机,手套', equipmentRentArr: '20,0', equipmentBrandArr: '屿风,鹿野', equipmentSizeArr: 'L,M',
    equipmentImgArr: '/uploads/a.webp,/uploads/b.webp;/uploads/c.webp',
  }])
  expect((await vehicleDetails({ vehicleId })).result).toMatchObject({
    lb_rent_day: 3, lb_daily_limit_distance: 260, lb_if_discounts: 2, vehicleEquipment: 2,
    lb_vehicle_configuration: '[{"select":"有","config_name":"ABS系统"}]', lb_vehicle_other_configuration: '高风挡',
  })
})

test('a reload on the page of one setting loses neither the others nor the motorcycle', async () => {
  await openFollowUp()
  await tap('长租折扣')
  for (const [n, field] of screen().getAllByPlaceholderText('请输入1~10的数字').entries()) fireEvent.input(field, { target: { value: String(9 - n) } })
  await tap('确定')
  await tap('骑行装备')
  await reload()
  pressBack()
  await calm()
  expect(screen().getAllByText('已设置')).toHaveLength(1)
  await tap(agreement)
  await type('请输入起租天数', '3')
  await type('请输入日限里程数', '260')
  await tap('提交审核')
  expect(sentTo(insertProportion)).toEqual([{ vehicleId, lb_typeArr: '1,2,3,4', lb_proportionArr: '9,8,7,6' }])
})

test('a motorcycle that came without its id is found in the garage', async () => {
  await openFollowUp('')
  expect(shownPage()).toBe('pageD/myGarage/myGarage')
})

test('from the garage an owner changes the two limits alone, and may leave one that was never set', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const { result: before } = await vehicleDetails({ vehicleId })
  await open('pageA/perfectInfo/perfectInfo', { id: vehicleId, day: '3', mileage: '' }, { as: people.owner })
  expect([screen().queryByText('长租折扣'), screen().getByDisplayValue('3')]).toEqual([null, expect.anything()])
  await type('请输入起租天数', '')
  await tap('修改')
  expect(told()).toBe('请输入起租天数')
  await type('请输入起租天数', '2')
  await tap('修改')
  expect([told(), sentTo(updateVehicleInfo)]).toEqual(['修改成功', [{ id: vehicleId, lb_rent_day: '2', lb_daily_limit_distance: '' }]])
  expect((await vehicleDetails({ vehicleId })).result).toEqual({ ...before, lb_rent_day: 2 })
})
