import type { VehicleForm } from '../../api/vehicle'
import { isAmount } from '../../shared/forms/amount'
import { firstRefused, isPast, isPlace, textsOf, type Given } from '../../shared/forms/formChecks'

/** What is missing or wrong in a rental vehicle's form, or nothing. */
export function refusedVehicle(form: Given<VehicleForm>) {
  const given = textsOf(form)
  const needsDeposit = Number(form.lbUploadingEntrance) === 0
  return firstRefused([
    [given('lbVehicleName') !== '', '请输入车辆名称'],
    [given('lbVehicleName').length <= 50, '车辆名称不能超过50字'],
    [Number(given('lbVehicleType')) > 0, '请选择车辆类型'],
    [!needsDeposit || given('lbDeposit') !== '', '请输入车辆押金'],
    [given('lbDeposit') === '' || isAmount(given('lbDeposit')), '请输入正确的车辆押金'],
    [given('lbDisplacement') !== '', '请输入车辆排量'],
    [isAmount(given('lbDisplacement')), '请输入正确的车辆排量'],
    [given('lbVehiclePlate') !== '', '请输入车牌号码'],
    [given('lbVehiclePlate').length <= 20, '请输入正确的车牌号码'],
    [isPast(given('lbLicensePlateTime')), '请选择首次上牌日'],
    [given('lbVehicleDailyRent') !== '', '请输入单日租金'],
    [isAmount(given('lbVehicleDailyRent')) && Number(given('lbVehicleDailyRent')) > 0, '请输入正确的单日租金'],
    [isPlace(given('lbDispatchVarAddress'), given('lng'), given('lat')), '请选择还车地址'],
    [given('lbVehicleImgs') !== '', '请上传车辆照片'],
    [given('lbVehicleDrivingLicense') !== '', '请上传行驶证照片'],
  ])
}
