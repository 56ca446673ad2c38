import { beforeAll, expect, test } from 'vitest'
import { people, seed } from '../seed'
import { bikes } from '../seed/vehicles'
import { vehicleBy } from '../vehicles'
import { rentableBy } from './booking'

beforeAll(seed)

test('nobody rents what is rented out, off the shelf, for sale only or their own', () => {
  const { rider } = people
  expect(rentableBy(rider, bikes.full).id).toBe(bikes.full)
  expect(() => rentableBy(vehicleBy(bikes.full).lbUploadingUserId, bikes.full)).toThrow('不能租赁自己的车辆')
  expect(() => rentableBy(rider, bikes.rentedOut)).toThrow('该车辆正在出租中')
  expect(() => rentableBy(rider, bikes.usedForSale)).toThrow('该车辆仅供出售')
  for (const bike of [bikes.offTheShelf, bikes.underReview]) expect(() => rentableBy(rider, bike)).toThrow('该车辆已下架')
})
