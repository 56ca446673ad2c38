/*
 * Follows two of an owner's policies from entry to booking: one long expired, one ending in four
 * days. The owner, the rider, the offer and the order each have to treat them by their end dates.
 */
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../tests/support/phone'
import { generateOrder, selectAffirmOrder } from '../../src/api/order'
import { queryOneByVehicleId, updateInsurance } from '../../src/api/user'
import { newDate } from '../../src/shared/newDate'
import { bookingBill } from '../../src/shared/rentalPrice'
import { people, seed } from '../seed'
import { day } from '../seed/tools'

beforeAll(seed)

test('a policy that has ended is for its owner alone, and one that ends before the motorcycle is back is not sold', async () => {
  const [owner, rider] = [await phone(people.owner), await phone(people.rider)]
  const [vehicleId, policy] = ['2010', '/pictures/paper-policy.webp']
  const lastDay = day(4).slice(0, 10)
  await owner(updateInsurance, {
    id: vehicleId, lbRidingAccident: '99', lbRidingAccidentImg: policy, lbRidingAccidentExpireDate: '2020-05-01',
    lbDaoQiang: '8', lbDaoQiangImg: policy, lbDaoQiangExpireDate: lastDay,
  })
  // The owner still reads the expired policy, with 2 and the price 99, while the rider gets 1 and
  // nulls for it.
  expect((await owner(queryOneByVehicleId, { vehicleId })).result).toMatchObject({ lbIfRidingAccident: 2, lbRidingAccident: 99 })
  expect((await rider(queryOneByVehicleId, { vehicleId })).result).toMatchObject({
    lbIfRidingAccident: 1, lbRidingAccident: null, lbRidingAccidentImg: null, lbIfDaoQiang: 2, lbDaoQiangExpireDate: lastDay,
  })
  const offer = (await rider(selectAffirmOrder, { id: vehicleId, userId: people.rider })).result
  // The offer drops the owner's 99 for the expired policy and shows 10, but keeps the price 8 of
  // the valid one.
  expect(offer).toMatchObject({ ifRidingAccident: 1, vehicleAccident: 10, ifDaoQiang: 2, vehicleQiang: 8 })

  const order = (returnTime: string) => {
    // The sum is worked out from the offer with bookingBill, so it fits each return time and the
    // date of the policy is what decides.
    const booking = { begin: newDate(day(2)), end: newDate(returnTime), gear: [], copies: { ifDaoqiangInsurance: 1 } }
    return rider(generateOrder, {
      vehicleId, userId: people.rider, type: 2, collectionTime: day(2), returnTime, ifDaoqiangInsurance: 2, ifDaoqiangInsuranceNum: 1,
      practicalMoney: bookingBill(offer, booking).toPay.toFixed(2),
    })
  }
  // Returning on day 5 is past the last day, day 4, and is refused. Returning on day 4 itself is
  // still covered.
  expect(await order(day(5))).toMatchObject({ code: 500, message: '车主的保险在还车前到期，请取消该保险后再下单' })
  expect(await order(day(4))).toMatchObject({ code: 200 })
})
