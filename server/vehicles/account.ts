/*
 * Registers two hooks as it loads: one lets users call an owner with a vehicle on show, the other
 * clears an owner's vehicles of personal details when the account closes.
 */
import { and, eq, inArray } from 'drizzle-orm'
import { db } from '../database'
import { mayCallIf } from '../people/accounts'
import { onClosing } from '../people/closing'
import { vehicleBrowses, vehicleInsurances, vehicles } from '../tables'
import { isShown } from './vehicleSearch'

const ofOwner = (userId: string) => eq(vehicles.lbUploadingUserId, userId)

// Every user may ask the owner of what is on the shelf.
mayCallIf((_, userId) => Boolean(db.select({ id: vehicles.id }).from(vehicles).where(and(ofOwner(userId), isShown)).get()))

onClosing({
  /** The vehicles stay with their orders. */
  removes({ id }) {
    // Has no `.all()`, so it runs only as a subquery inside the delete below.
    const own = db.select({ id: vehicles.id }).from(vehicles).where(ofOwner(id))
    db.delete(vehicleInsurances).where(inArray(vehicleInsurances.lbVehicleId, own)).run()
    // Also covers vehicles already deleted or sold; name, prices and owner id stay.
    db.update(vehicles)
      .set({ lbIsShelf: 2, lbVehiclePlate: null, lbVehicleDrivingLicense: null, lbDispatchVarAddress: null, lng: null, lat: null })
      .where(ofOwner(id)).run()
    // Only this user's own looks go, not those of others at their vehicles.
    db.delete(vehicleBrowses).where(eq(vehicleBrowses.userId, id)).run()
  },
})
