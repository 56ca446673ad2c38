/*
 * Lets those in charge of a motorcycle list, add, move and remove periods in which it can't be
 * rented. Access is settled first, by ownVehicle or, for a stored period, by ownTime. Added and
 * changed periods both pass through checked, which compares them with other blocked periods and
 * with paid orders before anything is written.
 */
import { and, desc, eq, inArray, isNull, ne } from 'drizzle-orm'
import {
  addOrUpdateCarNotTime, carNotTenantableTime, queryMyCarNotTimeVehicle, removeCarNotTenantableTime, updateCarNotTenantableTime,
} from '../../../src/api/user'
import { answer } from '../../answer'
import { db } from '../../database'
import { changeableBy } from '../../merchants/vehicles'
import { takenBy, timeIn } from '../../orders/periods'
import { refuse } from '../../refusal'
import { byId } from '../../rows'
import type { Asker } from '../../session'
import { notRentTimes, vehicles } from '../../tables'
import { stamp } from '../../time'
import { ownVehicle } from '../../vehicles'
import { blockedTimesOf } from '../../vehicles/terms'

/** Owners and a store's people keep a motorcycle for themselves for a while. */

answer(queryMyCarNotTimeVehicle, ({ userId }, asker) =>
  db.select({ id: vehicles.id, lb_vehicle_name: vehicles.lbVehicleName, lb_vehicle_plate: vehicles.lbVehiclePlate }).from(vehicles)
    .where(and(
      changeableBy(asker.sender(userId).id), isNull(vehicles.deletedTime),
      inArray(vehicles.lbIfRentableVendibility, [1, 2]), ne(vehicles.lbIfReserve, 2),
    ))
    .orderBy(desc(vehicles.createTime), vehicles.id).all())

answer(carNotTenantableTime, ({ vehicleId }, asker) => blockedTimesOf(ownVehicle(vehicleId, asker).id)
  .map(({ id, lbNotRentStartTime, lbNotRentEndTime }) => ({ id, lb_not_rent_start_time: lbNotRentStartTime, lb_not_rent_end_time: lbNotRentEndTime })))

/** The vehicle is that of the stored period, whatever the request says. */
function ownTime(id = '', asker: Asker) {
  const time = byId(notRentTimes, id) ?? refuse('该时间段不存在')
  ownVehicle(time.lbVehicleId, asker)
  return time
}

function checked({ startTime, endTime }: { startTime?: string; endTime?: string }, vehicleId: string, id?: string) {
  const period = { begin: timeIn(startTime), end: timeIn(endTime) }
  if (period.end <= period.begin) refuse('结束时间应大于开始时间')
  // It is the end that must lie ahead, so a period that has already begun is accepted.
  if (period.end <= stamp()) refuse('结束时间应晚于当前时间')
  // When a period is changed its own id is passed along, so that it doesn't clash with itself: 30
  // to 37 can become 31 to 37. Code 222 sets a clash apart from times that are wrong in
  // themselves.
  const taken = takenBy(vehicleId, period, id)
  if (taken === 'owner') refuse('该时间段与已设置的不可租时间重叠，请重新选择', 222)
  if (taken === 'tenant') refuse('该时间段内已有租客付款的订单，请重新选择', 222)
  return { lbNotRentStartTime: period.begin, lbNotRentEndTime: period.end }
}

answer(addOrUpdateCarNotTime, ({ vehicleId, ...sent }, asker) => {
  const { id } = ownVehicle(vehicleId, asker)
  // With 99 periods one more fits, with 100 none; existing ones can still be changed.
  if (blockedTimesOf(id).length >= 100) refuse('每辆车最多设置100个不可租时间段')
  db.insert(notRentTimes).values({ lbVehicleId: id, ...checked(sent, id) }).run()
})

answer(updateCarNotTenantableTime, ({ id, ...sent }, asker) => {
  const before = ownTime(id, asker)
  db.update(notRentTimes).set(checked(sent, before.lbVehicleId, before.id)).where(eq(notRentTimes.id, before.id)).run()
})

answer(removeCarNotTenantableTime, ({ id }, asker) => {
  // ownTime runs while the condition is being built, so its refusal comes before the delete.
  db.delete(notRentTimes).where(eq(notRentTimes.id, ownTime(id, asker).id)).run()
})
