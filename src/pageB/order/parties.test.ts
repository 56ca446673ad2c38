import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { front, open, screen, tap } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { bikes, people } from '../../../server/seed'
import { orders, users } from '../../../server/tables'
import { selUserInfo } from '../../api/order'
import { viewPictures } from '../../platform/media'

const { rider, owner } = people
const parties = { userId: rider, vehicleId: '2002' }
const shown = () => front().textContent.replace(/\s+/g, ' ')

test('an owner reads name, number and papers of whoever has paid, and nobody else does', async () => {
  await open('pageB/order/user-information', parties, { as: owner })
  const { lbName, lbIdCard, lbIdCardUrl } = db.select().from(users).where(eq(users.id, rider)).get()!
  expect(shown()).toContain(`姓名：${lbName}`)
  expect(shown()).toContain(`身份证：${lbIdCard}`)
  await tap('查看身份证照片')
  expect(viewPictures.asked).toEqual([[[lbIdCardUrl]]])

  db.update(orders).set({ lbStatus: 3 }).where(eq(orders.lbTenantId, rider)).run()
  await open('pageB/order/user-information', parties, { as: owner })
  for (const secret of [lbName, lbIdCard]) expect(shown()).not.toContain(secret)
  expect(screen().getAllByText('付款后可见')).toHaveLength(4)
  db.update(orders).set({ lbStatus: 14 }).where(eq(orders.lbTenantId, rider)).run()
})

test('a renter reads an owner’s name and the licence of the motorcycle, but no personal papers', async () => {
  await open('pageB/order/car-information', { userId: owner, vehicleId: '2002' }, { as: rider })
  expect(shown()).toContain('姓名：陈家树')
  expect(screen().getByLabelText('查看行驶证照片')).toBeTruthy()
  const { result: { user } } = await selUserInfo({ userId: owner, vehicleId: '2002' })
  expect(user).toMatchObject({ lbIdCard: null, lbIdCardUrl: null, lbDrivingLicenceImg: null, lbSignaTure: null })

  // Neither somebody else's motorcycle nor another one of the same owner brings its licence along.
  for (const vehicleId of ['2102', bikes.offTheShelf]) {
    expect((await selUserInfo({ userId: owner, vehicleId })).result.vehicle.lbVehicleDrivingLicense).toBeNull()
  }
  await open('pageB/order/car-information', { userId: owner, vehicleId: '2002' }, { as: people.banned })
  expect(shown()).not.toContain('陈家树')
})
