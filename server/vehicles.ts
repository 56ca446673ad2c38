import { eq } from 'drizzle-orm'
import { db } from './database'
import { refuse } from './refusal'
import type { Asker } from './session'
import { vehicles } from './tables'

export const vehicleBy = (id = '') => db.select().from(vehicles).where(eq(vehicles.id, id)).get() ?? refuse('该车辆不存在')

/** For what nobody but its owner may change. */
export function ownVehicle(id: string | undefined, asker: Asker) {
  const vehicle = vehicleBy(id)
  asker.party(vehicle.lbUploadingUserId)
  return vehicle
}
