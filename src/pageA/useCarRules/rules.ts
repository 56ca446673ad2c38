import type { BookingData } from '../../api/order'
import type { VehicleInsurances } from '../../api/vehicle'
import { fenOf } from '../../shared/money'
import { policies } from '../../shared/vehicles/policies'

/** Yuan for each kilometre above the daily limit, with two decimals; nothing without a rent and a limit. */
export function overMileagePrice(dailyRent: number, dailyLimit: number) {
  const fen = fenOf(dailyRent)
  return dailyLimit > 0 && fen > 0 ? (Math.round(fen / dailyLimit) / 100).toFixed(2) : undefined
}

export const chargingRules = [
  '1、出现超时情况，按实际租赁时长计算总租金，',
  '超时计费：超时一小时费用 = 单日租金价格 ÷',
  '6小时，超时6小时按照一天计算租金；',
  '',
  '2、出现超程情况，按超程数×超程公里单价计算',
  '超程租金，超程公里单价=日租金 /',
  '单天（24',
  '小时内）里程上限；',
  '',
  '3、如果同时出现超时超程情况，按照超越幅度最',
  '大的方法计算补交金额，',
  '',
  '例如：149cc摩托车，基础日租金90元，日均限行200公里，还车时超时8小时、超程80公里。',
  '超时幅度：8÷24≈33%',
  '超程幅度：80÷200=40%',
  '超程幅度更大，按超程计算：',
  '(90÷200) ×80 = 36元',
].join('\n')

type Cover = Pick<BookingData, 'ifRidingAccident' | 'lbRidingAccidentCoverage' | 'lbRidingAccidentProportion'
  | 'ifCarDamageInsurance' | 'lbCarDamageInsuranceCover' | 'lbCarDamageInsurancePropor' | 'lbCarDamageInsuranceDeduc'>

/** What accident and damage insurance pay: by the owner's own policy (2), or by the platform's. */
export function coverText(booking: Cover) {
  const accident = `1.驾驶员骑行意外/责任险：保额${booking.lbRidingAccidentCoverage}万，` + (booking.ifRidingAccident === 2
    ? '以车主保单赔付范围及条款约定为准；'
    : `含：医疗费20000元及驾驶员身故或残疾20万元，每次事故医疗费免赔${booking.lbRidingAccidentProportion}元，细化规则以保单赔付范围及条款约定为准;`)
  const percent = Number((booking.lbCarDamageInsurancePropor * 100).toFixed(2))
  const damage = `2.车损保障：保额${booking.lbCarDamageInsuranceCover}元，` + (booking.ifCarDamageInsurance === 2
    ? '以车主保单赔付范围及条款约定为准'
    : `赔付比例${percent}%，免赔额${booking.lbCarDamageInsuranceDeduc}元`)
  return `${accident}\n\n${damage}`
}

/** The policies that the owner holds. */
export const heldPolicies = (set: Partial<VehicleInsurances>) => policies.filter(({ flag }) => set[flag] === 2)
  .map(({ name, price, photo, expires }) => ({ name, premium: set[price], photo: set[photo], expires: set[expires] }))
