import { tenantableVendibilityEcho } from '../../../src/api/user'
import { answer } from '../../answer'
import { visibleVehicle } from '../../vehicles'
import { conditionOf, rebates } from '../../vehicles/terms'

answer(tenantableVendibilityEcho, ({ vehicleId }, asker) => {
  const vehicle = visibleVehicle(vehicleId, asker.user?.id)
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
