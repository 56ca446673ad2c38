import { eq } from 'drizzle-orm'
import { queryOneByVehicleId, updateInsurance } from '../../../src/api/user'
import { day } from '../../../src/shared/display'
import { newDate, timeText } from '../../../src/shared/newDate'
import { policies, refusedPolicies } from '../../../src/shared/vehicles/policies'
import { answer } from '../../answer'
import { db } from '../../database'
import { refuse } from '../../refusal'
import { vehicleInsurances } from '../../tables'
import { stamp } from '../../time'
import { storedPictures } from '../../files/uploads'
import { ownVehicle, vehicleBy } from '../../vehicles'

/** The owner's own insurances of a motorcycle. */

const storedPolicies = (vehicleId: string) =>
  db.select().from(vehicleInsurances).where(eq(vehicleInsurances.lbVehicleId, vehicleId)).get()

/** As riders know them: one whose last day is over is none. */
export function policiesFor(vehicleId: string) {
  const row = storedPolicies(vehicleId)
  const over = policies.filter(({ expires }) => day(row?.[expires]) < day(stamp()))
  return row && {
    ...row,
    ...Object.fromEntries(over.flatMap(({ flag, price, photo, expires }) => [[flag, 1], [price, null], [photo, null], [expires, null]])),
  }
}

answer(queryOneByVehicleId, ({ vehicleId }, asker) => {
  const vehicle = vehicleBy(vehicleId)
  const isOwn = asker.user?.id === vehicle.lbUploadingUserId
  return (isOwn ? storedPolicies(vehicle.id) : policiesFor(vehicle.id)) ?? {}
})

answer(updateInsurance, ({ id, ...sent }, asker) => {
  const lbVehicleId = ownVehicle(id, asker).id
  for (const { photo } of policies) sent[photo] = storedPictures(sent[photo])[0]
  const refused = refusedPolicies(sent)
  if (refused) refuse(refused)
  const row = Object.fromEntries(policies.flatMap(({ flag, price, photo, expires }) => {
    const isHeld = Boolean(sent[photo])
    return [
      [flag, isHeld ? 2 : 1],
      [price, isHeld ? Number(sent[price]) : null],
      [photo, isHeld ? sent[photo] : null],
      [expires, isHeld ? day(timeText(newDate(sent[expires] ?? ''))) : null],
    ]
  }))
  db.insert(vehicleInsurances).values({ ...row, lbVehicleId }).onConflictDoUpdate({ target: vehicleInsurances.lbVehicleId, set: row }).run()
})
