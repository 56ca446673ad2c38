import { expect, test, vi } from 'vitest'
import { known, ownerTitle } from '../../shared/vehicles/vehicleFacts'
import { discountLine, equipped, hasServices, rebateText, type ShownVehicle } from './rules'

test.each([
  ['购车免租金', '租金全免费'],
  ['购车享租金1折', '租金收取1折'],
  ['购车享租金2折', '租金收取2折'],
  ['购车享租金3折', '租金收取3折'],
  [null, '租金收取3折'],
])('the rebate %s reads %s', (name, text) => expect(rebateText(name)).toBe(text))

test('long-rent discounts lose their point; missing ones leave a gap, never "undefined"', () => {
  expect(discountLine([9, 8.5, 7, 6].map(lb_proportion => ({ lb_proportion }))))
    .toBe('租赁一周,享受9折每天；租赁两周,享受85折；租赁三周,享受7折')
  expect(discountLine([{ lb_proportion: 9.25 }])).toBe('租赁一周,享受925折每天；租赁两周,享受折；租赁三周,享受折')
})

test.each([
  [2, 1, 0, 'A级优质商家', true],
  [2, 2, 1, 'B级优质商家', false],
  [2, null, 0, 'C级优质商家', true],
  [3, 1, 0, '区域合伙人', true],
  [1, 1, 0, '', false],
])('an owner of kind %s and grade %s', (lb_if_merchant, lb_merchant_grade, vehicleServe, title, services) => {
  const vehicle = { id: '1', lb_if_merchant, lb_merchant_grade, vehicleServe }
  expect([ownerTitle(vehicle), hasServices(vehicle)]).toEqual([title, services])
})

test.each([
  ['[{"select":"有"},{"select":"无"},{"select":"有"}]', '有', '无'],
  ['[{"select":"有"},{"select":"请选择"}]', '有', '未填写'],
  ['[{"select":"有"}]', '未填写', '未填写'],
  ['{"0":1}', '未填写', '未填写'],
  ['[null,{}]', '未填写', '未填写'],
  ['no JSON', '未填写', '未填写'],
  ['', '未填写', '未填写'],
  [null, '未填写', '未填写'],
  [undefined, '未填写', '未填写'],
])('the configuration %s', (text, abs, phone) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  expect(equipped(text)).toEqual({ abs, phone })
})

test('what a record leaves out is a dash, what has not come yet is nothing', () => {
  const values = [200, 0, null, '', undefined].map(value => ({ id: '1', lb_daily_limit_distance: value as number }))
  const shown = (vehicles: ShownVehicle[]) => vehicles.map(vehicle => known(vehicle, 'lb_daily_limit_distance', 'KM'))
  expect(shown(values)).toEqual(['200KM', '0KM', '--', '--', '--'])
  expect(shown([{ id: '1', isGlimpse: true }])).toEqual([''])
})
