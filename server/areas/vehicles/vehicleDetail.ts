import { and, eq } from 'drizzle-orm'
import { addVehicleCollect, deleteByCollectId } from '../../../src/api/comment'
import { selectAllocationInfo } from '../../../src/api/usedCar'
import { addVehicleBrowse, vehicleDetails } from '../../../src/api/vehicle'
import { recommendVehicles } from '../../../src/api/vehicleList'
import { answer } from '../../answer'
import { db } from '../../database'
import { isFirstLook } from '../../looks'
import { merchantOf } from '../../merchants'
import { offeredServices } from '../../merchants/promotion'
import { takenTimes } from '../../orders/periods'
import { byId, wire } from '../../rows'
import { allocationItems, users, vehicleBrowses, vehicleCollects, vehicles, vehicleTypes } from '../../tables'
import { collectOf, lookAt, vehicleBy, visibleVehicle } from '../../vehicles'
import { gearOf, rebates, tiersOf } from '../../vehicles/terms'
import { listedBeside } from '../../vehicles/vehicleSearch'

answer(vehicleDetails, ({ vehicleId }, asker) => {
  const viewer = asker.user?.id
  const vehicle = lookAt(vehicleId, asker)
  const merchant = merchantOf(vehicle)
  const owner = byId(users, merchant?.ownerId ?? vehicle.lbUploadingUserId)
  const services = offeredServices(merchant?.headId ?? '')
  const collect = collectOf(vehicle.id, viewer)
  return {
    ...wire(vehicles, vehicle),
    lb_vehicle_driving_license: null, // the owner's garage has it
    lbName: rebates.get(vehicle.lbDiscountsId ?? '') ?? null,
    lb_if_merchant: owner?.lbIfMerchant ?? 1,
    lb_merchant_grade: owner?.lbMerchantGrade ?? null,
    merchantId: merchant?.headId ?? null,
    vehicleServe: services.length ? 0 : 1,
    vehicleServeList: services,
    longRentDiscounts: tiersOf(vehicle.id).map(({ lbProportion }) => ({ lb_proportion: lbProportion })),
    vehicleEquipment: gearOf(vehicle.id).length,
    lbVehicleNotRentTimes: takenTimes(vehicle.id).map(({ begin, end }) => ({ lbNotRentStartTime: begin, lbNotRentEndTime: end })),
    ifCollect: collect ? 1 : 0,
    vehicleCollectId: collect?.id ?? null,
  }
})

// What somebody likes. Visitors who aren't signed in send it, too: a refusal would ask them to.
answer(addVehicleBrowse, ({ vehicleTypeId }, asker) => {
  const userId = asker.user?.id
  const type = byId(vehicleTypes, vehicleTypeId)
  if (userId && type && isFirstLook('type', type.id, asker)) db.insert(vehicleBrowses).values({ vehicleTypeId: type.id, userId }).run()
})

answer(selectAllocationInfo, ({ vehicleid }, asker) => db.select().from(allocationItems)
  .where(eq(allocationItems.vehicleid, visibleVehicle(vehicleid, asker.user?.id).id)).orderBy(allocationItems.position).all())

/** Of those that the rental form has published. */
answer(recommendVehicles, ({ vehicleId, pageNum, pageSize }) =>
  listedBeside(vehicleBy(vehicleId), 'lbVehicleDailyRent', eq(vehicles.lbIfVendibilityRentable, 1), pageNum, pageSize))

answer(addVehicleCollect, ({ userId, vehicleId }, asker) => {
  const collect = { userId: asker.sender(userId).id, vehicleId: vehicleBy(vehicleId).id }
  // Kept already on another phone: the favourite that there is.
  const target = [vehicleCollects.userId, vehicleCollects.vehicleId]
  return db.insert(vehicleCollects).values(collect).onConflictDoUpdate({ target, set: collect }).returning().get().id
})

answer(deleteByCollectId, ({ id = '' }, asker) => {
  db.delete(vehicleCollects).where(and(eq(vehicleCollects.id, id), eq(vehicleCollects.userId, asker.sender().id))).run()
})
