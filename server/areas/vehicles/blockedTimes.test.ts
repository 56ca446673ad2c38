/*
 * Tests the periods in which an owner keeps a motorcycle from being rented, using the app's own
 * calls on seeded data. The first test adds, moves and removes periods and compares the reply
 * codes with what a rider sees; its steps build on one another, so their order matters. The second
 * checks which motorcycles can be chosen for blocking.
 */
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { addOrUpdateCarNotTime, carNotTenantableTime, queryMyCarNotTimeVehicle, removeCarNotTenantableTime, updateCarNotTenantableTime } from '../../../src/api/user'
import { vehicleDetails } from '../../../src/api/vehicle'
import { orderStatus } from '../../../src/shared/orders/orderStatus'
import { db } from '../../database'
import { people, seed } from '../../seed'
import { orderIn } from '../../seed/orders'
import { orderBy } from '../../orders/step'
import { day } from '../../seed/tools'
import { notRentTimes } from '../../tables'

beforeAll(() => {
  seed()
  // The exact lists expected below allow for no blocked times from the seed.
  db.delete(notRentTimes).run()
})

/** Has an order that the owner has accepted. */
const vehicleId = '2027'
const from = (first: number, last: number) => ({ startTime: day(first), endTime: day(last) })

test('an owner blocks a week, and riders see it', async () => {
  const [owner, rider] = [await phone(people.owner), await phone(people.rider)]
  const times = async () => (await owner(carNotTenantableTime, { vehicleId })).result
  // An id changes that period, no id adds a new one; just the reply code is of interest.
  const refusal = async (period: object, id?: string) =>
    (await (id ? owner(updateCarNotTenantableTime, { id, ...period }) : owner(addOrUpdateCarNotTime, { vehicleId, ...period }))).code

  expect(await owner(addOrUpdateCarNotTime, { vehicleId, ...from(30, 37) })).toMatchObject({ code: 200 })
  const [{ id } = { id: '' }] = await times()

  // With the days that others have paid for: riders are led here when these are in their way.
  const { lbCollectionTime, lbReturnTime } = orderBy(orderIn(orderStatus.accepted))
  const shown = async () => (await rider(vehicleDetails, { vehicleId })).result.lbVehicleNotRentTimes
    .map(({ lbNotRentStartTime, lbNotRentEndTime }) => [lbNotRentStartTime, lbNotRentEndTime])
  expect(await shown()).toEqual([[lbCollectionTime, lbReturnTime], [day(30), day(37)]])
  // The requests depend on their order. 36 to 40 runs into 30 to 37, but 37 to 40 merely touches
  // it and is added. Moving the first period to 31 to 38 then meets the added one, while 31 to 37
  // overlaps nothing but itself. Code 222 stands for a clash, 500 for a period that is empty, over
  // or unreadable.
  expect(await Promise.all([
    refusal(from(36, 40)),
    refusal(from(37, 40)), // begins as the other ends
    refusal({ startTime: lbCollectionTime, endTime: lbReturnTime }),
    refusal(from(31, 38), id),
    refusal(from(31, 37), id), // only itself in the way
    refusal(from(41, 41)),
    refusal(from(-9, -8)),
    refusal({ startTime: 'soon', endTime: day(50) }),
  ])).toEqual([222, 200, 222, 222, 200, 500, 500, 500])
  expect((await times()).map(time => time.lb_not_rent_start_time)).toEqual([day(31), day(37)])
  // The owner's list keeps 31 to 37 and 37 to 40 apart, but riders see the touching periods as
  // one.
  expect(await shown()).toEqual([[lbCollectionTime, lbReturnTime], [day(31), day(40)]])

  // Days 60 to 61 are free, so these refusals come from the rider not being the owner; a clash
  // would give 222.
  expect(await rider(updateCarNotTenantableTime, { id, ...from(60, 61) })).toMatchObject({ code: 500 })
  expect(await rider(removeCarNotTenantableTime, { id })).toMatchObject({ code: 500 })
  expect(await rider(addOrUpdateCarNotTime, { vehicleId, ...from(60, 61) })).toMatchObject({ code: 500 })
  expect(await owner(removeCarNotTenantableTime, { id })).toMatchObject({ code: 200 })
  // What remains is the period from day 37 to 40.
  expect(await times()).toHaveLength(1)
})

test('an owner chooses among the own motorcycles that are for rent', async () => {
  const choices = async (who: keyof typeof people) => (await (await phone(people[who]))(queryMyCarNotTimeVehicle, { userId: people[who], type: 1 })).result
  expect((await choices('owner')).map(({ id }) => id)).toContain(vehicleId)
  expect(await choices('rider')).toEqual([]) // has one for sale
})
