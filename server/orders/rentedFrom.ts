import { and, eq, notInArray } from 'drizzle-orm'
import { db } from '../database'
import { cameToNothing, unpaid } from './statuses'
import { orders } from '../tables'

/** Whether a tenant has paid for renting a motorcycle, or a certain one, of this owner: only then the two may know more of each other. */
export const hasRentedFrom = (tenantId: string, ownerId: string, vehicleId?: string) => db.select({ id: orders.id }).from(orders).where(and(
  eq(orders.lbTenantId, tenantId),
  eq(orders.lbOwnerId, ownerId),
  vehicleId === undefined ? undefined : eq(orders.lbVehicleId, vehicleId),
  notInArray(orders.lbStatus, [...unpaid, ...cameToNothing]),
)).get() !== undefined
