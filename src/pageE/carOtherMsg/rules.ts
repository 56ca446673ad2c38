import type { OtherInformation } from '../../api/secondVehicle'
import { isAmount, isWhole } from '../../shared/forms/amount'
import { firstRefused, isPast, isPlace, textsOf, type Given } from '../../shared/forms/formChecks'

/** What is missing or wrong in the other information of a vehicle for sale, or nothing. */
export function refusedInformation(form: Given<OtherInformation>) {
  const given = textsOf(form)
  return firstRefused([
    [given('lbVehiclePlate') !== '', '请输入车牌号'],
    [given('lbVehiclePlate').length <= 20, '请输入正确的车牌号'],
    [isPast(given('lbLicensePlateTime')), '请选择首次上牌日'],
    [Number(given('lbVehicleType')) > 0, '请选择车辆类型'],
    [given('lbDisplacement') !== '', '请输入排气量'],
    [isAmount(given('lbDisplacement')), '请输入正确的排气量'],
    [given('lbDailyLimitDistance') === '' || isWhole(given('lbDailyLimitDistance')), '请输入正确的日限里程'],
    [isPlace(given('lbDispatchVarAddress'), given('lng'), given('lat')), '请选择地址'],
  ])
}
