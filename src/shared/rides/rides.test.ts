import { expect, test } from 'vitest'
import { refusedRide } from './refusedRide'
import { signUpBill } from './signUpBill'

const prices = { lbRidingAccident: 10, lbCarDamageInsurance: 15, lbTertiumQuid: 0.1, lbDaoQiang: 5 }
const casual = {
  lb_cycling_activities_type: 1, lb_car_damage_insurance_expire: 2, insurance_duration: null, setout_time: '2021-03-12 08:00:00', end_time: null, setout_duration: null,
  service_charge: null, registration_fee: null,
}
const tour = { ...casual, lb_cycling_activities_type: 2, end_time: '2021-03-13 18:00:00', service_charge: 5, registration_fee: 100 }
const required = { lb_car_damage_insurance_expire: 1, insurance_duration: 3 }

test.each([
  ['a casual ride without insurance', casual, {}, 1, 0],
  ['insurance by the days of a casual ride', { ...casual, setout_duration: 4 }, { lbDaoQiang: 1 }, 4, 20],
  ['a tour without insurance', tour, {}, 2, 105],
  ['several copies of several insurances', tour, { lbRidingAccident: 1, lbDaoQiang: 2 }, 2, 145],
  ['a tour of less than a day', { ...tour, end_time: '2021-03-13 07:00:00' }, { lbRidingAccident: 1 }, 1, 115],
  ['a tour of exactly a day', { ...tour, end_time: '2021-03-13 08:00:00' }, {}, 1, 105],
  ['a required policy that nobody has ticked', { ...casual, ...required }, {}, 3, 30],
  ['a required policy with two copies', { ...tour, ...required, registration_fee: 50 }, { lbRidingAccident: 2 }, 3, 115],
  ['whole fen', { ...tour, registration_fee: 7.2 }, { lbTertiumQuid: 3 }, 2, 12.8],
])('signing up: %s', (_, terms, copies, days, total) => {
  expect(signUpBill(terms, prices, copies)).toMatchObject({ days, total })
})

const now = new Date('2021-03-01T08:00')
const common = {
  lbReleaseUserName: '林远', lbReleaseMobile: '13800000001', lbReleaseWx: 'lin', lbReleaseTheme: '看海', setoutTime: '2021-3-12 8:5', collectionPlace: '北京市',
  vehicleRequirements: ' ', lbCarDamageInsuranceExpire: 1, insuranceDuration: '3', necessaryEquipment: '头盔', coverPhoto: '/a.webp', numberRequirement: 1,
}
const ride = { ...common, lbCyclingActivitiesType: '1', setoutDuration: '2' }
const group = { ...common, lbCyclingActivitiesType: '2', endTime: '2021-3-13 8:5', totalFee: '300', registrationFee: '', feePurpose: '食宿' }

test.each([
  [ride, {}, undefined], [group, {}, undefined],
  [ride, { lbReleaseWx: '', lbReleaseTheme: '' }, '请填写发布者微信'],
  [ride, { setoutTime: '请选择时间' }, '请选择出发时间'],
  [ride, { setoutTime: '2021-2-28 8:5' }, '出发时间不能早于当前时间'],
  [ride, { insuranceDuration: '' }, '请选择保险时长'],
  [ride, { insuranceDuration: '0' }, '保险时长不能少于1天'],
  [ride, { insuranceDuration: '', lbCarDamageInsuranceExpire: 2 }, undefined],
  [ride, { setoutDuration: '' }, '请输入活动天数'],
  [ride, { setoutDuration: '-1' }, '活动时长不能少于1天'],
  [ride, { numberRequirement: 2, numberCount: '0' }, undefined],
  [ride, { numberRequirement: 2, numberCount: '1.5' }, '请输入您招募的人数'],
  [group, { totalFee: '0' }, '请填写总费用'],
  [group, { totalFee: '90', registrationFee: '100' }, '报名费不能大于总费用'],
  [group, { totalFee: '100.5', registrationFee: '100.9' }, '报名费不能大于总费用'],
  [group, { registrationFee: '-1' }, '请填写正确的费用'],
  [group, { totalFee: '3000', registrationFee: '999', lbReleaseTheme: '海'.repeat(50) }, undefined],
  [group, { totalFee: '3000', registrationFee: '999.1' }, '报名费不能超过999元'],
  [ride, { lbReleaseTheme: '海'.repeat(51) }, '活动主题不能超过50字'],
  [group, { endTime: '2021-3-12 8:5' }, '活动结束时间须在开始时间之后'],
])('what keeps a ride from being published (%#)', (whole, changes, refused) => {
  expect(refusedRide({ ...whole, ...changes }, { now })).toBe(refused)
})

test('the waiver is asked for before the cover', () => {
  expect(refusedRide({ ...ride, coverPhoto: '' }, { hasAgreed: false, now })).toBe('请阅读免责协议并勾选')
})
