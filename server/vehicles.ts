import { eq, sql } from 'drizzle-orm'
import { db } from './database'
import { refuse } from './refusal'
import type { Asker } from './session'
import { vehicles } from './tables'

const byId = db.select().from(vehicles).where(eq(vehicles.id, sql.placeholder('id'))).prepare()

export const vehicleBy = (id = '') => byId.get({ id }) ?? refuse('该车辆不存在')

/** For what nobody but its owner may change. */
export function ownVehicle(id: string | undefined, asker: Asker) {
  const vehicle = vehicleBy(id)
  asker.party(vehicle.lbUploadingUserId)
  return vehicle
}
