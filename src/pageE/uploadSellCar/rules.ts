import type { UsedVehicleForm } from '../../api/secondVehicle'
import { isAmount, isWhole } from '../../shared/forms/amount'
import { firstRefused, textsOf, type Given } from '../../shared/forms/formChecks'
import { refusedInformation } from '../carOtherMsg/rules'
import { refusedRental } from '../rentCarInfo/rules'

/** What is missing or wrong in the form of a vehicle for sale, or nothing. */
export function refusedSale(form: Given<UsedVehicleForm>) {
  const given = textsOf(form)
  const refused = firstRefused([
    [given('lbVehicleName') !== '', '请输入车辆名称'],
    [given('lbVehicleMileage') !== '', '请输入表现里程'],
    [given('lbVehicleTransferNum') !== '', '请输入过户次数'],
    [given('lbVehiclePurchasePrice') !== '', '请输入购入价格'],
    [given('lbVehicleRollOutPrice') !== '', '请输入转出价格'],
    [given('lbVehicleCondition') !== '', '请输入车况描述'],
    [given('lbVehicleDrivingLicense') !== '', '请上传行驶证照片'],
    [given('lbVehicleImgs') !== '', '请上传车辆照片'],
    [given('lbPromise') !== '', '请选择车辆承诺'],
    [given('lbVehicleName').length <= 50, '车辆名称不能超过50字'],
    [isAmount(given('lbVehicleMileage')), '请输入正确的表显里程'],
    [isWhole(given('lbVehicleTransferNum')), '请输入正确的过户次数'],
    [isAmount(given('lbVehiclePurchasePrice')), '请输入正确的购入价格'],
    [isAmount(given('lbVehicleRollOutPrice')) && Number(given('lbVehicleRollOutPrice')) > 0, '请输入正确的转出价格'],
    [[...given('lbVehicleCondition')].length <= 2000, '车况描述不能超过2000字'],
    [refusedInformation(form) === undefined, '请填写车辆其他信息'],
  ])
  if (refused || Number(form.lbIfOnlySell) !== 2) return refused
  return firstRefused([
    [given('lbUploadingEntrance') !== '0' || given('lbDeposit') !== '', '请去租车信息输入车辆押金'],
    [given('lbRentDay') !== '', '请去租车信息输入起租天数'],
    [given('lbVehicleDailyRent') !== '', '请去租车信息输入单日租金'],
    [!['', '999'].includes(given('lbDiscountsId')), '请去租车信息选择购车折扣'],
  ]) ?? refusedRental(form)
}
