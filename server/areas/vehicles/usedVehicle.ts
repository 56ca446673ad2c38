import { selectSecondVehicle } from '../../../src/api/usedCar'
import { mayChange } from '../../merchants/vehicles'
import { mobileFor } from '../../people/accounts'
import { answer } from '../../answer'
import { refusedBuyer } from '../../purchases/placing'
import { db } from '../../database'
import { orderOfTenant } from '../../orders/parties'
import { toMinute } from '../../orders/periods'
import { creditOf, othersHaveItUntil, rebateIdOf, reservationOf } from '../../purchases'
import { byId, wire } from '../../rows'
import { promises, users, vehicles, vehicleTypes } from '../../tables'
import { stamp } from '../../time'
import { collectOf, lookAt } from '../../vehicles'
import { conditionOf, rebates } from '../../vehicles/terms'

/** A motorcycle for sale, and what it costs who has rented it with the order `orderId`. */
answer(selectSecondVehicle, ({ vehicleid, orderId }, asker) => {
  const viewer = asker.user?.id
  const vehicle = lookAt(vehicleid, asker)
  const rental = orderId ? orderOfTenant(orderId, asker) : undefined
  const credit = rental && rental.lbVehicleId === vehicle.id ? { ...creditOf(rental, vehicle), rebateId: rebateIdOf(rental) } : undefined

  const seller = byId(users, vehicle.lbUploadingUserId)
  const type = byId(vehicleTypes, vehicle.lbVehicleType)
  const names = new Map(db.select().from(promises).all().map(({ id, promisename }) => [id, promisename]))
  const collect = collectOf(vehicle.id, viewer)
  const refusal = refusedBuyer(viewer, vehicle) ?? null
  const until = refusal === null && othersHaveItUntil(vehicle.id, viewer)
  return {
    ...wire(vehicles, vehicle),
    lb_vehicle_driving_license: vehicle.lbVehicleDrivingLicense && (viewer && mayChange(viewer, vehicle) ? vehicle.lbVehicleDrivingLicense : '已上传'),
    lb_vehicle_condition: conditionOf(vehicle),
    typename: type?.lbName ?? null,
    promisename: vehicle.lbPromise?.split(',').flatMap(id => names.get(id) ?? []).join() ?? null,
    // A tenant has what was promised with the rental.
    discountsname: rebates.get((credit ? String(credit.rebateId) : vehicle.lbDiscountsId) ?? '') ?? null,
    uploadingUserMobile: seller ? mobileFor(viewer, seller) : null,
    ifReserve: reservationOf(vehicle.id) ? 1 : 0,
    refusal,
    waiting: until ? `该车辆已有租客，${until > stamp() ? `${toMinute(until)} ` : ''}还车后才能取车` : null,
    collectnum: collect ? 1 : 0,
    collectnumId: collect?.id ?? null,
    lb_vehicle_sum_rent: credit?.lbVehicleSumRent ?? null,
    buyCarReturnMoney: credit?.lbRentMoney ?? null,
    lbDeposit: vehicle.lbDeposit,
    lbVehiclePlate: vehicle.lbVehiclePlate,
  }
})
