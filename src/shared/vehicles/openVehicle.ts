import type { Id } from '../../api/endpoint'
import type { RentalVehicle } from '../../api/vehicle'
import { openPage } from '../../platform/pages'

/** A row of whatever list. */
type Row = Partial<RentalVehicle> & { id: Id }

let last: Row | undefined

/**
 * Opens a motorcycle by the form that it was published with, rental or sale; some lists have only the former. Its page
 * begins with what the list shows already, before the record has come.
 */
export function openVehicle(row: Row) {
  last = row
  const { id, lb_if_vendibility_rentable: form = 1 } = row
  void openPage(form === 1 ? 'pageA/carDetail/carDetail' : 'pageE/carDetail/carDetail', { vehicleId: id })
}

export const glimpseOf = (vehicleId: Id) => last?.id === vehicleId ? last : undefined
