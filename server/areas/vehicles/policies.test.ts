import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { selectAffirmOrder } from '../../../src/api/order'
import { queryOneByVehicleId, updateInsurance } from '../../../src/api/user'
import { people, seed } from '../../seed'
import { day } from '../../seed/tools'

beforeAll(seed)

test('a policy is sold until its last day is over; then only its owner knows it', async () => {
  const [owner, rider] = [await phone(people.owner), await phone(people.rider)]
  const [vehicleId, policy] = ['2010', '/pictures/paper-policy.webp']
  const [yesterday, today] = [day(-1).slice(0, 10), day(0).slice(0, 10)]
  await owner(updateInsurance, {
    id: vehicleId, lbRidingAccident: '99', lbRidingAccidentImg: policy, lbRidingAccidentExpireDate: yesterday,
    lbDaoQiang: '8', lbDaoQiangImg: policy, lbDaoQiangExpireDate: today,
  })
  expect((await owner(queryOneByVehicleId, { vehicleId })).result).toMatchObject({ lbIfRidingAccident: 2, lbRidingAccident: 99 })
  expect((await rider(queryOneByVehicleId, { vehicleId })).result).toMatchObject({
    lbIfRidingAccident: 1, lbRidingAccident: null, lbRidingAccidentImg: null, lbIfDaoQiang: 2, lbDaoQiangExpireDate: today,
  })
  expect((await rider(selectAffirmOrder, { id: vehicleId, userId: people.rider })).result)
    .toMatchObject({ ifRidingAccident: 1, vehicleAccident: 10, ifDaoQiang: 2, vehicleQiang: 8 })
})
