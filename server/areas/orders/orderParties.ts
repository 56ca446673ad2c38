import { and, eq, inArray } from 'drizzle-orm'
import { selUserInfo } from '../../../src/api/order'
import { profileOf } from '../../people/accounts'
import { answer } from '../../answer'
import { db } from '../../database'
import { scoresOf } from '../../opinions/evaluations'
import { hasRentedFrom } from '../../orders/rentedFrom'
import { finished } from '../../orders/statuses'
import { refuse } from '../../refusal'
import { orders, users, vehicleEvaluations, vehicles } from '../../tables'
import { isShown } from '../../vehicles/vehicleSearch'

/** What the two sides of an order read of each other. Names and papers only once the order is paid, an owner's own never. */
answer(selUserInfo, ({ userId = '', vehicleId = '' }, asker) => {
  const reader = asker.sender()
  const ofUser = eq(vehicles.lbUploadingUserId, users.id)
  const { user, ...counts } = db.select({
    user: users,
    rentCount: db.$count(orders, and(eq(orders.lbOwnerId, users.id), inArray(orders.lbStatus, finished))),
    carNum: db.$count(vehicles, and(ofUser, isShown)),
  }).from(users).where(eq(users.id, userId)).get() ?? refuse('未找到该用户')
  const isTenant = hasRentedFrom(user.id, reader.id)
  const isOwner = user.id === reader.id || hasRentedFrom(reader.id, user.id)
  const { lbName, lbIdCard, lbIdCardUrl, lbDrivingLicenceImg } = user

  const mayReadLicence = user.id === reader.id || hasRentedFrom(reader.id, user.id, vehicleId)
  const vehicle = mayReadLicence && db.select().from(vehicles).where(and(eq(vehicles.lbUploadingUserId, user.id), eq(vehicles.id, vehicleId))).get()
  const { totalEvaluate: pingjunzhi, attitudeEvaluate: fuwu } = scoresOf(vehicleEvaluations)
  const stars = db.select({ pingjunzhi, fuwu }).from(vehicleEvaluations)
    .innerJoin(vehicles, eq(vehicles.id, vehicleEvaluations.lbVehicleId)).where(eq(vehicles.lbUploadingUserId, user.id)).get()!
  return {
    user: {
      ...profileOf(user, reader.id),
      ...(isTenant || isOwner) && { lbName },
      ...isTenant && { lbIdCard, lbIdCardUrl, lbDrivingLicenceImg },
    },
    pingjunfen: { ...counts, ...stars },
    vehicle: { lbVehicleDrivingLicense: vehicle ? vehicle.lbVehicleDrivingLicense : null },
  }
})
