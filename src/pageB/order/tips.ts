import type { BookingData } from '../../api/order'
import type { Insurance } from '../../shared/orders/rentalPrice'

/** What the question marks beside the amounts explain. */
export const tips = {
  车辆租金: '车辆租金=天数x每天单价',
  车辆押金: '用户租用车辆所支付的押金，不含违章押金',
  违章押金: '租期内的车辆违章用户不及时处理，平台将按规则在违章押金中扣除相关费用',
  手续费: '办理租车相关的手续费用',
  油费: '满油走，满油回',
  车辆保洁费: '取、还车洁净度等同， 建议干净走，干净回。',
}

const percent = (share: number) => `${Number((share * 100).toFixed(2))}%`

/** What an insurance covers: by the owner's own policy (holder 2) or by the platform's. */
export const insuranceTips: Record<Insurance, (data: BookingData) => string> = {
  ifRidingInsurance: ({ ifRidingAccident, lbRidingAccidentCoverage, lbRidingAccidentProportion }) =>
    `驾驶员骑行意外/责任险：保额${lbRidingAccidentCoverage}万，` + (ifRidingAccident === 2
      ? '以车主保单赔付范围及条款约定为准；'
      : `含：医疗费15000元及驾驶员身故或残疾20万元，每次事故医疗费免赔${lbRidingAccidentProportion}元，细化规则以保单赔付范围及条款约定为准;`),
  ifCarDamageInsurance: ({ ifCarDamageInsurance, lbCarDamageInsuranceCover, lbCarDamageInsurancePropor, lbCarDamageInsuranceDeduc }) =>
    `摔车保障：赔偿额${lbCarDamageInsuranceCover}元，` + (ifCarDamageInsurance === 2
      ? '以车主保单赔付范围及条款约定为准 '
      : `赔付比例${percent(lbCarDamageInsurancePropor)}，免赔额${lbCarDamageInsuranceDeduc}元，改装件不属于赔偿范围`),
  ifThreeInsurance: ({ lbTertiumQuidCoverage: cover, lbTertiumQuidRatio: share }) =>
    `第三者责任险：${cover == null || share == null ? '以保单赔付范围及条款约定为准' : `保额${cover}元，赔付比例${percent(share)}`}`,
  ifDaoqiangInsurance: ({ lbDaoQiangCoverage, lbDaoQiangProportion }) =>
    `盗抢险：赔偿额${lbDaoQiangCoverage}元，赔付比例${percent(lbDaoQiangProportion)}`,
}
