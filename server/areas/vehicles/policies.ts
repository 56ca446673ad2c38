import { queryOneByVehicleId, updateInsurance } from '../../../src/api/user'
import { day } from '../../../src/shared/display'
import { newDate, timeText } from '../../../src/shared/newDate'
import { policies, refusedPolicies } from '../../../src/shared/vehicles/policies'
import { answer } from '../../answer'
import { db } from '../../database'
import { mayChange } from '../../merchants/vehicles'
import { refuse } from '../../refusal'
import { vehicleInsurances } from '../../tables'
import { storedPictures } from '../../files/uploads'
import { ownVehicle, visibleVehicle } from '../../vehicles'
import { policiesFor, storedPolicies } from '../../vehicles/terms'

/** The owner's own insurances of a motorcycle. */

answer(queryOneByVehicleId, ({ vehicleId }, asker) => {
  const viewer = asker.user?.id
  const vehicle = visibleVehicle(vehicleId, viewer)
  return (viewer && mayChange(viewer, vehicle) ? storedPolicies(vehicle.id) : policiesFor(vehicle.id)) ?? {}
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
