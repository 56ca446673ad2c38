import type { RentalTerms } from '../../api/secondVehicle'
import { isAmount, isWhole } from '../../shared/forms/amount'
import { firstRefused, textsOf, type Given } from '../../shared/forms/formChecks'

/** What is missing or wrong in the rental terms of a vehicle for sale, or nothing. Only without a service fee a deposit is asked. */
export function refusedRental(terms: Given<RentalTerms>) {
  const given = textsOf(terms)
  const needsDeposit = Number(terms.lbUploadingEntrance) === 0
  return firstRefused([
    [given('lbRentDay') !== '', '请输入起租天数'],
    [isWhole(given('lbRentDay')), '请输入正确的起租天数'],
    [given('lbVehicleDailyRent') !== '', '请输入单日租金'],
    [isAmount(given('lbVehicleDailyRent')) && Number(given('lbVehicleDailyRent')) > 0, '请输入正确的单日租金'],
    [['1', '2', '3', '4'].includes(given('lbDiscountsId')), '请选择租赁折扣'],
    [!needsDeposit || Number(given('lbDeposit')) !== 0, '请输入押金'],
    [given('lbDeposit') === '' || isAmount(given('lbDeposit')), '请输入正确的押金'],
  ])
}
