/*
 * Answers with the terms on which a vehicle is sold, and refuses an unknown vehicle. The wording
 * of the discount is looked up in rebates by the stored id: 2 gives 购车享租金1折, while a missing id or
 * one outside the table gives null in lbName.
 */
import { eq } from 'drizzle-orm'
import { tenantableVendibilityEcho } from '../../src/api/user'
import { answer } from '../answer'
import { db } from '../database'
import { refuse } from '../refusal'
import { vehicles } from '../tables'

/** How much of the rent a renter who then buys the motorcycle still pays, by `lbDiscountsId`. */
export const rebates: Record<string, string> = { 1: '购车免租金', 2: '购车享租金1折', 3: '购车享租金2折', 4: '购车享租金3折' }

answer(tenantableVendibilityEcho, ({ vehicleId = '' }) => {
  const vehicle = db.select().from(vehicles).where(eq(vehicles.id, vehicleId)).get() ?? refuse('该车辆不存在')
  return {
    vehiclePurchasePrice: vehicle.lbVehiclePurchasePrice,
    vehicleRollOutPrice: vehicle.lbVehicleRollOutPrice,
    vehicleMileage: vehicle.lbVehicleMileage,
    vehicleTransferNum: vehicle.lbVehicleTransferNum,
    vehicleDiscountId: vehicle.lbDiscountsId,
    lbName: rebates[vehicle.lbDiscountsId ?? ''] ?? null,
    lbRemark: vehicle.lbRemark,
  }
})
