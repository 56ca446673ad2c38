import type { Id } from '../../api/endpoint'
import type { RentalVehicle } from '../../api/vehicle'
import { openPage } from '../../platform/pages'

type Price = 'lb_vehicle_daily_rent' | 'lb_vehicle_roll_out_price'
type Glimpse = Partial<RentalVehicle> & { id: Id }

/** A row of whatever list; feeds have their prices as decimal texts. */
type Row = Omit<Glimpse, Price> & { [Key in Price]?: string | number | null }

let last: Glimpse | undefined

const yuan = (price: string | number | null | undefined) => price == null ? price : Number(price)

/**
 * Opens a motorcycle by the form that it was published with, rental or sale; some lists have only the former. Its page
 * begins with what the list shows already, before the record has come.
 */
export function openVehicle(row: Row) {
  const prices = { lb_vehicle_daily_rent: yuan(row.lb_vehicle_daily_rent), lb_vehicle_roll_out_price: yuan(row.lb_vehicle_roll_out_price) }
  last = { ...row, ...prices }
  const { id, lb_if_vendibility_rentable: form = 1 } = row
  void openPage(form === 1 ? 'pageA/carDetail/carDetail' : 'pageE/carDetail/carDetail', { vehicleId: id })
}

export const glimpseOf = (vehicleId: Id) => last?.id === vehicleId ? last : undefined
