import type { NewActivity } from '../../api/activity'
import { isAmount, isWhole } from '../forms/amount'
import { newDate } from '../newDate'

type Sent = { [Key in keyof NewActivity]?: NewActivity[Key] | string }

/** What a ride lacks before it can be published, or nothing: the page asks in the order of its form, and the back end asks again. */
export function refusedRide(ride: Sent, { hasAgreed = true, now = new Date() } = {}): string | undefined {
  const lacks = (key: keyof NewActivity) => !String(ride[key] ?? '')
  const time = (key: 'setoutTime' | 'endTime') => newDate(String(ride[key] ?? '')).getTime()
  const isTour = Number(ride.lbCyclingActivitiesType) === 2
  const isInsured = Number(ride.lbCarDamageInsuranceExpire) === 1
  const fees = [ride.totalFee, ride.registrationFee].map(fee => fee || 0)
  const isDays = (days: unknown) => isWhole(String(days)) && Number(days) >= 1

  const rules: [isWrong: boolean, message: string][] = [
    [lacks('lbReleaseUserName'), '请填写发布者姓名'],
    [lacks('lbReleaseMobile'), '请填写发布者电话'],
    [lacks('lbReleaseWx'), '请填写发布者微信'],
    [lacks('lbReleaseTheme'), '请填写活动主题'],
    [Number.isNaN(time('setoutTime')), '请选择出发时间'],
    [lacks('collectionPlace'), '请选择集合地点'],
    [lacks('vehicleRequirements'), '请输入车辆要求'],
    [isInsured && lacks('insuranceDuration'), '请选择保险时长'],
    [lacks('necessaryEquipment'), '请输入必填装备'],
    [!hasAgreed, '请阅读免责协议并勾选'],
    [!isTour && lacks('setoutDuration'), '请输入活动天数'],
    [lacks('coverPhoto'), '请上传封面图片'],
    [isTour && !Number(fees[0]), '请填写总费用'],
    [isTour && Number(fees[1]) > Number(fees[0]), '报名费不能大于总费用'],
    [isTour && lacks('feePurpose'), '请填写费用用途'],
    [isTour && Number.isNaN(time('endTime')), '请选择结束时间'],
    [isTour && time('endTime') <= time('setoutTime'), '活动结束时间须在开始时间之后'],

    [String(ride.lbReleaseTheme).length > 50, '活动主题不能超过50字'],
    [isTour && !fees.every(isAmount), '请填写正确的费用'],
    [isTour && Number(fees[1]) > 999, '报名费不能超过999元'],
    [isInsured && !isDays(ride.insuranceDuration), '保险时长不能少于1天'],
    [!isTour && !isDays(ride.setoutDuration), '活动时长不能少于1天'],
    [Number(ride.numberRequirement) === 2 && !isWhole(String(ride.numberCount ?? '')), '请输入您招募的人数'],
    [time('setoutTime') <= now.getTime(), '出发时间不能早于当前时间'],
  ]
  return rules.find(([isWrong]) => isWrong)?.[1]
}
