import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { db } from '../database'
import { bikes, people, seed } from '../seed'
import { vehicles, type Vehicle } from '../tables'
import { storeBy, storeWith } from '.'
import { changeableBy, inMerchant, inOwnGarage, inStore, mayChange } from './vehicles'

test('lists have the same motorcycles as the rules for a single one', () => {
  seed()
  // One that is only for sale, and an owner's that was published elsewhere
  db.update(vehicles).set({ lbIfRentableVendibility: 0 }).where(eq(vehicles.id, bikes.ofPrincipal)).run()
  db.update(vehicles).set({ type2: '' }).where(eq(vehicles.lbUploadingUserId, people.merchantA)).run()
  const all = db.select().from(vehicles).all()
  const listed = (which: ReturnType<typeof inStore>) => db.select({ id: vehicles.id }).from(vehicles).where(which).all().map(({ id }) => id).sort()
  const those = (fits: (vehicle: Vehicle) => boolean) => all.filter(fits).map(({ id }) => id).sort()

  const [head, branch] = [storeBy('501')!, storeBy('511')!]
  expect(listed(inMerchant(branch))).toEqual(those(vehicle => storeWith(vehicle)?.headId === head.storeId))
  expect(listed(inStore(branch))).toEqual(those(vehicle => storeWith(vehicle)?.storeId === branch.storeId))
  for (const who of [people.merchantA, people.principal, people.clerk, people.owner]) {
    expect(listed(changeableBy(who))).toEqual(those(vehicle => mayChange(who, vehicle)))
    const isOwner = who === people.merchantA
    expect(listed(inOwnGarage(who))).toEqual(those(vehicle => isOwner ? mayChange(who, vehicle) : vehicle.lbUploadingUserId === who && !storeWith(vehicle)))
  }
})
