import type { Id } from '../../api/endpoint'
import { selectSecondVehicle, vehicleDetails } from '../../api/start'
import type { RentalVehicle } from '../../api/vehicle'
import { openPage } from '../../platform/pages'
import { ownId } from '../../platform/storage'
import { question } from '../question'

/** A row of whatever list. That of motorcycles for rent and sale spells its form in the other way. */
type Row = Partial<RentalVehicle> & { id: Id; lbIfVendibilityRentable?: number }

let last: Row | undefined

export const rentalVehicle = (vehicleId: Id) => question(vehicleDetails, () => ({ vehicleId, userId: ownId() }))
export const usedVehicle = (vehicleId: Id) => question(selectSecondVehicle, () => ({ vehicleid: vehicleId, userid: ownId() }))

/**
 * Opens a motorcycle by the form that it was published with, rental or sale; some lists have only the former. Its page
 * begins with what the list shows already, before the record has come.
 */
export function openVehicle(row: Row) {
  last = row
  const { id } = row
  const form = row.lb_if_vendibility_rentable ?? row.lbIfVendibilityRentable ?? 1
  void (form === 1 ? rentalVehicle : usedVehicle)(id).ahead()
  void openPage(form === 1 ? 'pageA/carDetail/carDetail' : 'pageE/carDetail/carDetail', { vehicleId: id })
}

export const glimpseOf = (vehicleId: Id) => last?.id === vehicleId ? last : undefined
