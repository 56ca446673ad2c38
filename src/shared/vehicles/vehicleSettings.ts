import type { Id } from '../../api/endpoint'
import { insertEquipment, insertProportion, updateInsurance } from '../../api/user'
import { useStore } from '../../store'
import { accepted } from '../reply'
import { gearColumns } from './ridingGear'

/** What the settings pages leave in the store for a motorcycle that has just been published. */

export function forgetSettings() {
  const store = useStore()
  store.SET_DISCOUNT([])
  store.SET_CAREQUIPMENT([])
  store.SET_INSURANCE({})
  store.SET_CARSET([])
}

/** One after the other, until one is refused: then false, and another try goes on from there. */
export async function sendSettings(vehicleId: Id, order: ('SetDiscount' | 'carEquipment' | 'setInsurance')[]) {
  const store = useStore()
  const { SetDiscount: tiers, carEquipment: gear, setInsurance: insurance } = store
  const settings = {
    SetDiscount: {
      isSet: tiers.length > 0,
      send: () => insertProportion({ vehicleId, lb_typeArr: [1, 2, 3, 4], lb_proportionArr: tiers }),
      forget: () => store.SET_DISCOUNT([]),
    },
    carEquipment: {
      isSet: gear.length > 0,
      send: () => insertEquipment({ vehicleId, ...gearColumns(gear) }),
      forget: () => store.SET_CAREQUIPMENT([]),
    },
    setInsurance: {
      isSet: Object.keys(insurance).length > 0,
      send: () => updateInsurance({ id: vehicleId, ...insurance }),
      forget: () => store.SET_INSURANCE({}),
    },
  }
  for (const { isSet, send, forget } of order.map(name => settings[name])) {
    if (!isSet) continue
    if (!await accepted(send())) return false
    forget()
  }
  return true
}
