import type { SaleTerms, SaleTermsForm } from '../../api/vehicle'
import { isAmount } from '../forms/amount'
import { typed } from '../display'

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

/** What a port allows that takes a service fee: the owner can't give away the rent that the fee is a part of. */
const refusedRebates = [[], ['购车免租金'], ['购车免租金', '购车享租金1折']]

export const isOffered = (rebate: string, port: number) => refusedRebates[port]?.includes(rebate) === false

/** What is missing or wrong in the sale terms, or nothing. */
export function refusedTerms(terms: { [Key in keyof SaleTermsForm]?: string | number | null }) {
  const amounts = [
    [terms.lbVehiclePurchasePrice, '请输入车辆购入价', '请输入正确的车辆购入价'],
    [terms.lbVehicleRollOutPrice, '请输入车辆车辆转卖价', '请输入正确的车辆转卖价'],
    [terms.lbVehicleMileage, '请输入表显里程', '请输入正确的表显里程'],
    [terms.lbVehicleTransferNum, '请输入过户次数', '请输入正确的过户次数'],
  ] as const
  if (!terms.lbDiscountsId) return '请选择租金比例'
  for (const [value, missing, wrong] of amounts) {
    if (value == null || value === '') return missing
    if (!isAmount(value)) return wrong
  }
  return String(terms.lbRemark ?? '').trim() ? undefined : '请输入车辆概况'
}
