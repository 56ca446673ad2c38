import type { Id } from '../api/endpoint'
import type { RentalVehicle } from '../api/vehicle'
import { openPage } from '../platform/pages'

type Glimpse = Pick<RentalVehicle, 'id' | 'lb_vehicle_img' | 'lb_vehicle_name' | 'lb_vehicle_daily_rent'>

/** A row of whatever list; feeds have their prices as decimal texts. */
type Row = Omit<Glimpse, 'lb_vehicle_daily_rent'> & { lb_vehicle_daily_rent: string | number | null }

let last: Glimpse | undefined

/** Opens a rental motorcycle. Its page begins with what the list shows already, before the record has come. */
export function openVehicle({ id, lb_vehicle_img, lb_vehicle_name, lb_vehicle_daily_rent: rent }: Row) {
  last = { id, lb_vehicle_img, lb_vehicle_name, lb_vehicle_daily_rent: rent === null ? null : Number(rent) }
  void openPage('pageA/carDetail/carDetail', { vehicleId: id })
}

export const glimpseOf = (vehicleId: Id) => last?.id === vehicleId ? last : undefined
