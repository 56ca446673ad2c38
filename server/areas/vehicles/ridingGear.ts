import { eq } from 'drizzle-orm'
import { carRidingEquipment, deleteEquipment, insertEquipment, selectEquipmentById, updateEquipment } from '../../../src/api/user'
import type { GearForm } from '../../../src/api/vehicle'
import { refusedGear } from '../../../src/shared/vehicles/ridingGear'
import { answer } from '../../answer'
import { db } from '../../database'
import { checkWords } from '../../published'
import { refuse } from '../../refusal'
import { byId } from '../../rows'
import type { Asker } from '../../session'
import { ridingEquipment } from '../../tables'
import { storedPictures } from '../../files/uploads'
import { ownVehicle, visibleVehicle } from '../../vehicles'
import { gearOf } from '../../vehicles/terms'

/** The riding gear that goes with a motorcycle. */

answer(carRidingEquipment, ({ vehicleId }, asker) => gearOf(visibleVehicle(vehicleId, asker.user?.id).id).map(item => ({
  id: item.id,
  equipmentName: item.lbRidingEquipmentName,
  equipmentRent: item.lbRidingEquipmentRent,
  equipmentBrand: item.lbRidingEquipmentBrand ?? '',
  equipmentSize: item.lbRidingEquipmentSize ?? '',
  equipmentImg: item.lbRidingEquipmentImg ?? '',
})))

/** Refuses what renters couldn't order, and gives the item's columns. */
function checked(sent: Omit<GearForm, 'equipmentImg'>, pictures?: string) {
  const item = { ...sent, equipmentImg: storedPictures(pictures).slice(0, 3) }
  const refused = refusedGear(item)
  if (refused) refuse(refused)
  checkWords(item.equipmentName, item.equipmentBrand, item.equipmentSize)
  return {
    lbRidingEquipmentName: item.equipmentName.trim(),
    lbRidingEquipmentRent: Number(item.equipmentRent),
    lbRidingEquipmentBrand: item.equipmentBrand.trim(),
    lbRidingEquipmentSize: item.equipmentSize.trim(),
    lbRidingEquipmentImg: item.equipmentImg.join(),
  }
}

answer(insertEquipment, (sent, asker) => {
  const { id: lbVehicleId } = ownVehicle(sent.vehicleId, asker)
  const column = (joined = '') => joined.split(',')
  const [rents, names, sizes, brands] =
    [column(sent.equipmentRentArr), column(sent.equipmentNameArr), column(sent.equipmentSizeArr), column(sent.equipmentBrandArr)]
  const items = (sent.equipmentImgArr ?? '').split(';').map((pictures, n) => checked({
    equipmentRent: rents[n] ?? '', equipmentName: names[n] ?? '', equipmentSize: sizes[n] ?? '', equipmentBrand: brands[n] ?? '',
  }, pictures))
  // Every photo has an address of its own: the same ones again come from a phone that didn't get the first answer.
  const present = gearOf(lbVehicleId)
  const known = new Set(present.map(item => item.lbRidingEquipmentImg))
  const added = items.filter(item => !known.has(item.lbRidingEquipmentImg))
  if (present.length + added.length > 100) refuse('每辆车最多添加100件装备')
  if (added.length) db.insert(ridingEquipment).values(added.map(item => ({ ...item, lbVehicleId }))).run()
})

/** The vehicle is that of the stored item, whatever the request says. */
function ownGear(id = '', asker: Asker) {
  const item = byId(ridingEquipment, id) ?? refuse('该装备不存在')
  ownVehicle(item.lbVehicleId, asker)
  return item
}

answer(selectEquipmentById, ({ id }, asker) => {
  const item = ownGear(id, asker)
  return {
    lbRidingEquipmentName: item.lbRidingEquipmentName,
    lbRidingEquipmentRent: item.lbRidingEquipmentRent,
    lbRidingEquipmentBrand: item.lbRidingEquipmentBrand ?? '',
    lbRidingEquipmentSize: item.lbRidingEquipmentSize ?? '',
    lbRidingEquipmentImg: item.lbRidingEquipmentImg ?? '',
  }
})

answer(updateEquipment, (sent, asker) => {
  const { id } = ownGear(sent.id, asker)
  db.update(ridingEquipment).set(checked({
    equipmentName: sent.lbRidingEquipmentName ?? '',
    equipmentRent: sent.lbRidingEquipmentRent ?? '',
    equipmentBrand: sent.lbRidingEquipmentBrand ?? '',
    equipmentSize: sent.lbRidingEquipmentSize ?? '',
  }, sent.lbRidingEquipmentImg)).where(eq(ridingEquipment.id, id)).run()
})

answer(deleteEquipment, ({ id }, asker) => {
  db.delete(ridingEquipment).where(eq(ridingEquipment.id, ownGear(id, asker).id)).run()
})
