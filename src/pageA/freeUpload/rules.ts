import type { VehicleForm } from '../../api/vehicle'
import { isAmount } from '../../shared/amount'
import { newDate } from '../../shared/newDate'

type Given = { [Key in keyof VehicleForm]?: VehicleForm[Key] | string | number | null }

const isDegrees = (text: string) => text !== '' && Math.abs(Number(text)) <= 180

/** What is missing or wrong in a vehicle's form, or nothing. The form asks it before it sends, the back end before it stores. */
export function refusedVehicle(form: Given) {
  const given = (key: keyof VehicleForm) => String(form[key] ?? '').trim()
  const registered = newDate(given('lbLicensePlateTime'))
  const needsDeposit = Number(form.lbUploadingEntrance) === 0
  const checks: [passed: boolean, refusal: string][] = [
    [given('lbVehicleName') !== '', '请输入车辆名称'],
    [given('lbVehicleName').length <= 50, '车辆名称不能超过50字'],
    [Number(given('lbVehicleType')) > 0, '请选择车辆类型'],
    [!needsDeposit || given('lbDeposit') !== '', '请输入车辆押金'],
    [given('lbDeposit') === '' || isAmount(given('lbDeposit')), '请输入正确的车辆押金'],
    [given('lbDisplacement') !== '', '请输入车辆排量'],
    [isAmount(given('lbDisplacement')), '请输入正确的车辆排量'],
    [given('lbVehiclePlate') !== '', '请输入车牌号码'],
    [given('lbVehiclePlate').length <= 20, '请输入正确的车牌号码'],
    [registered <= new Date(), '请选择首次上牌日'],
    [given('lbVehicleDailyRent') !== '', '请输入单日租金'],
    [isAmount(given('lbVehicleDailyRent')) && Number(given('lbVehicleDailyRent')) > 0, '请输入正确的单日租金'],
    [given('lbDispatchVarAddress') !== '' && ['lng', 'lat'].every(key => isDegrees(given(key as 'lng'))), '请选择还车地址'],
    [given('lbVehicleImgs') !== '', '请上传车辆照片'],
    [given('lbVehicleDrivingLicense') !== '', '请上传行驶证照片'],
  ]
  return checks.find(([passed]) => !passed)?.[1]
}
