import { expect, test, vi } from 'vitest'
import { people } from '../../../server/seed/people'
import { bikes } from '../../../server/seed/vehicles'
import { calm, fails, front, open, screen, sentTo, shownPage, tap } from '../../../tests/support/app'
import { queryOneByVehicleId, updateInsurance } from '../../api/user'
import { pickDate } from '../../platform/datePicker'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { refusedPolicies } from '../../shared/vehicles/policies'
import { useStore } from '../../store'

const policy = '/pictures/paper-policy.webp'

test.each([
  [{}, undefined],
  [{ lbDaoQiang: ' ', lbDaoQiangImg: '' }, undefined],
  [{ lbDaoQiang: '8' }, '请上传盗抢险的照片'],
  [{ lbDaoQiang: '8', lbDaoQiangImg: policy }, '请选择盗抢险到期时间'],
  [{ lbDaoQiang: '8', lbCarDamageInsuranceImg: policy }, '请输入车损保险单日金额'],
  [{ lbCarDamageInsurance: '25', lbCarDamageInsuranceImg: policy }, '请选择车损险到期时间'],
  [{ lbTertiumQuidExpireDate: '2030-01-01', lbTertiumQuidImg: policy }, '请输入第三者险的单日金额'],
  [{ lbRidingAccident: '1.2.3', lbRidingAccidentImg: policy, lbRidingAccidentExpireDate: '2030-01-01' }, '请输入正确的骑行意外险单日金额'],
  [{ lbRidingAccident: '10', lbRidingAccidentImg: policy, lbRidingAccidentExpireDate: 'soon' }, '请选择骑行意外险到期时间'],
])('of the entries %j an owner reads: %s', (form, refused) => expect(refusedPolicies(form)).toBe(refused))

test('an owner sees the policies held, enters one more, and ends another', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const id = '2014'
  const held = { lbTertiumQuid: '12', lbTertiumQuidImg: policy, lbTertiumQuidExpireDate: '2020-05-01' }
  await open('pages/mine/mine', {}, { as: people.owner })
  await updateInsurance({ id, ...held, lbDaoQiang: '8', lbDaoQiangImg: policy, lbDaoQiangExpireDate: '2099-01-01' })

  fails(queryOneByVehicleId, 'offline')
  void openPage('pageA/insuranceSet/insuranceSet', { id })
  await calm()
  expect(screen().queryByText('确定')).toBeNull()
  fails(queryOneByVehicleId)
  await tap('加载失败，点击重试')
  expect(front().textContent).toContain('2020-05-01（已过期）')

  await tap('清空盗抢险')
  pickDate.answers(new Date(), new Date(2099, 0, 2))
  const [, damage] = screen().getAllByText('保险到期日')
  await tap(damage!)
  expect(toast.asked.at(-1)).toEqual(['保险到期日需大于当前时间'])
  await tap(damage!)
  await tap('确定')
  expect(toast.asked.at(-1)).toEqual(['请上传车损险的照片'])
  await tap('清空车损险')
  await tap('确定')
  expect(toast.asked.at(-1)).toEqual(['修改成功'])
  expect(sentTo(updateInsurance)[1]).toMatchObject({ id, ...held, lbDaoQiang: '', lbDaoQiangImg: '', lbCarDamageInsuranceExpire: '' })
  expect((await queryOneByVehicleId({ vehicleId: id })).result).toMatchObject({ lbIfDaoQiang: 1, lbDaoQiang: null, lbIfTertiumQuid: 2, lbTertiumQuid: 12 })
})

test('for a new motorcycle the follow-up page finds them in the store, even when there are none', async () => {
  await open('pages/mine/mine', {}, { as: people.owner })
  void openPage('pageA/insuranceSet/insuranceSet')
  await calm()
  await tap('确定')
  expect([shownPage(), Object.keys(useStore().setInsurance).length]).toEqual(['pages/mine/mine', 12])
})

test('nobody else changes them', async () => {
  await open('pages/mine/mine', {}, { as: people.rider })
  expect(await updateInsurance({ id: bikes.full })).toMatchObject({ code: 500, message: '无权查看或操作' })
})
