import { tenantableVendibilityEcho } from '../../../src/api/user'
import { answer } from '../../answer'
import { vehicleBy } from '../../vehicles'

/** How much of the rent a renter who then buys the motorcycle still pays, by `lbDiscountsId`. */
export const rebates = new Map([['1', '购车免租金'], ['2', '购车享租金1折'], ['3', '购车享租金2折'], ['4', '购车享租金3折']])

answer(tenantableVendibilityEcho, ({ vehicleId }) => {
  const vehicle = vehicleBy(vehicleId)
  return {
    vehiclePurchasePrice: vehicle.lbVehiclePurchasePrice,
    vehicleRollOutPrice: vehicle.lbVehicleRollOutPrice,
    vehicleMileage: vehicle.lbVehicleMileage,
    vehicleTransferNum: vehicle.lbVehicleTransferNum,
    vehicleDiscountId: vehicle.lbDiscountsId,
    lbName: rebates.get(vehicle.lbDiscountsId ?? '') ?? null,
    lbRemark: vehicle.lbRemark,
  }
})
