import type { Id } from '../api/endpoint'
import { insertEquipment, insertProportion, updateInsurance } from '../api/user'
import { useStore } from '../store'
import { accepted } from './reply'
import { gearColumns } from './ridingGear'

/** What the settings pages leave in the store for a motorcycle that has just been published. */

/** When its follow-up page starts: another motorcycle's settings have no place there. */
export function forgetSettings() {
  const store = useStore()
  store.SET_DISCOUNT([])
  store.SET_CAREQUIPMENT([])
  store.SET_INSURANCE({})
  store.SET_CARSET([])
}

/** One after the other, until one is refused: then false, and another try goes on from there. */
export async function sendSettings(vehicleId: Id) {
  const store = useStore()
  const { SetDiscount: tiers, carEquipment: gear, setInsurance: insurance } = store
  if (tiers.length) {
    if (!await accepted(insertProportion({ vehicleId, lb_typeArr: [1, 2, 3, 4], lb_proportionArr: tiers }))) return false
    store.SET_DISCOUNT([])
  }
  if (gear.length) {
    if (!await accepted(insertEquipment({ vehicleId, ...gearColumns(gear) }))) return false
    store.SET_CAREQUIPMENT([])
  }
  if (Object.keys(insurance).length) {
    if (!await accepted(updateInsurance({ id: vehicleId, ...insurance }))) return false
    store.SET_INSURANCE({})
  }
  return true
}
