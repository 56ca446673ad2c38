/*
 * Lists the riding gear stored for a vehicle, in order of id. gearOf gives the rows as they are,
 * and the handler renames their columns and turns a missing brand, size or picture into an empty
 * string.
 */
import { eq } from 'drizzle-orm'
import { carRidingEquipment } from '../../src/api/user'
import { answer } from '../answer'
import { db } from '../database'
import { ridingEquipment } from '../tables'

export const gearOf = (vehicleId: string) =>
  db.select().from(ridingEquipment).where(eq(ridingEquipment.lbVehicleId, vehicleId)).orderBy(ridingEquipment.id).all()

answer(carRidingEquipment, ({ vehicleId = '' }) => gearOf(vehicleId).map(item => ({
  id: item.id,
  equipmentName: item.lbRidingEquipmentName,
  equipmentRent: item.lbRidingEquipmentRent,
  equipmentBrand: item.lbRidingEquipmentBrand ?? '',
  equipmentSize: item.lbRidingEquipmentSize ?? '',
  equipmentImg: item.lbRidingEquipmentImg ?? '',
})))
