import { eq } from 'drizzle-orm'
import { carLongRentDiscount, insertProportion, updateProportion } from '../../../src/api/user'
import { refusedTier } from '../../../src/pageA/longRent/tiers'
import { answer, type Sent } from '../../answer'
import { db, together } from '../../database'
import { refuse } from '../../refusal'
import type { Asker } from '../../session'
import { longRentDiscounts, vehicles } from '../../tables'
import { ownVehicle, visibleVehicle } from '../../vehicles'
import { tiersOf } from '../../vehicles/terms'

answer(carLongRentDiscount, ({ vehicleId }, asker) =>
  tiersOf(visibleVehicle(vehicleId, asker.user?.id).id).map(({ lbProportion }) => ({ lb_proportion: lbProportion })))

/** Both requests replace all four: the page that sends them can't know what another phone has set meanwhile. */
function setTiers({ vehicleId, lb_proportionArr = '' }: Sent<typeof updateProportion>, asker: Asker) {
  const { id } = ownVehicle(vehicleId, asker)
  const values = lb_proportionArr.split(',').slice(0, 4)
  const refused = refusedTier(values)
  if (refused) refuse(refused)
  together(() => {
    db.delete(longRentDiscounts).where(eq(longRentDiscounts.lbVehicleId, id)).run()
    db.insert(longRentDiscounts).values(values.map((value, n) => ({ lbVehicleId: id, lbType: n + 1, lbProportion: Number(value) }))).run()
    db.update(vehicles).set({ lbIfDiscounts: 2 }).where(eq(vehicles.id, id)).run()
  })
}
answer(insertProportion, setTiers)
answer(updateProportion, setTiers)
