import type { SaleTerms, SaleTermsForm } from '../api/vehicle'
import { typed } from './display'

export const termsOf = (terms: SaleTerms): SaleTermsForm => ({
  lbVehiclePurchasePrice: typed(terms.vehiclePurchasePrice),
  lbVehicleRollOutPrice: typed(terms.vehicleRollOutPrice),
  lbVehicleMileage: typed(terms.vehicleMileage),
  lbVehicleTransferNum: typed(terms.vehicleTransferNum),
  lbDiscountsId: typed(terms.vehicleDiscountId),
  lbRemark: typed(terms.lbRemark),
})

/** All six are always sent, empty where there are none. */
export const sentTerms = (terms: Partial<SaleTermsForm>): SaleTermsForm => ({
  lbVehiclePurchasePrice: terms.lbVehiclePurchasePrice ?? '',
  lbVehicleRollOutPrice: terms.lbVehicleRollOutPrice ?? '',
  lbVehicleMileage: terms.lbVehicleMileage ?? '',
  lbVehicleTransferNum: terms.lbVehicleTransferNum ?? '',
  lbDiscountsId: terms.lbDiscountsId ?? '',
  lbRemark: terms.lbRemark ?? '',
})
