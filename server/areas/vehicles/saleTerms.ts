import { tenantableVendibilityEcho } from '../../../src/api/user'
import { answer } from '../../answer'
import { vehicleBy } from '../../vehicles'
import { conditionOf, rebates } from '../../vehicles/terms'

answer(tenantableVendibilityEcho, ({ vehicleId }) => {
  const vehicle = vehicleBy(vehicleId)
  return {
    vehiclePurchasePrice: vehicle.lbVehiclePurchasePrice,
    vehicleRollOutPrice: vehicle.lbVehicleRollOutPrice,
    vehicleMileage: vehicle.lbVehicleMileage,
    vehicleTransferNum: vehicle.lbVehicleTransferNum,
    vehicleDiscountId: vehicle.lbDiscountsId,
    lbName: rebates.get(vehicle.lbDiscountsId ?? '') ?? null,
    lbRemark: conditionOf(vehicle),
  }
})
