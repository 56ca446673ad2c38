import { and, eq, gte, sql } from 'drizzle-orm'
import { day } from '../../src/shared/display'
import { policies } from '../../src/shared/vehicles/policies'
import { db } from '../database'
import { longRentDiscounts, notRentTimes, ridingEquipment, vehicleInsurances, type Vehicle } from '../tables'
import { stamp } from '../time'

/** What an owner has set for a motorcycle beside its own record. */

export const tiersOf = (vehicleId: string) =>
  db.select().from(longRentDiscounts).where(eq(longRentDiscounts.lbVehicleId, vehicleId)).orderBy(longRentDiscounts.lbType).all()

// Prepared once: the garage asks for each of its rows.
const gear = db.select().from(ridingEquipment).where(eq(ridingEquipment.lbVehicleId, sql.placeholder('vehicleId'))).orderBy(ridingEquipment.id).prepare()
export const gearOf = (vehicleId: string) => gear.all({ vehicleId })

/** Those that are over concern nobody any more. */
export const blockedTimesOf = (vehicleId: string) => db.select().from(notRentTimes)
  .where(and(eq(notRentTimes.lbVehicleId, vehicleId), gte(notRentTimes.lbNotRentEndTime, stamp())))
  .orderBy(notRentTimes.lbNotRentStartTime).all()

const insurances = db.select().from(vehicleInsurances).where(eq(vehicleInsurances.lbVehicleId, sql.placeholder('vehicleId'))).prepare()
export const storedPolicies = (vehicleId: string) => insurances.get({ vehicleId })

/** As riders know them: one whose last day is over is none. */
export function policiesFor(vehicleId: string) {
  const row = storedPolicies(vehicleId)
  const over = policies.filter(({ expires }) => day(row?.[expires]) < day(stamp()))
  return row && {
    ...row,
    ...Object.fromEntries(over.flatMap(({ flag, price, photo, expires }) => [[flag, 1], [price, null], [photo, null], [expires, null]])),
  }
}

/** What the seller says of it: each of the two forms has a name of its own for that. */
export const conditionOf = ({ lbVehicleCondition, lbRemark }: Vehicle) => lbVehicleCondition ?? lbRemark

/** How much of the rent a renter who then buys the motorcycle still pays, by `lbDiscountsId`. */
export const rebates = new Map([['1', '购车免租金'], ['2', '购车享租金1折'], ['3', '购车享租金2折'], ['4', '购车享租金3折']])
