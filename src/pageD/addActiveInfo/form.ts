import type { InsurancePrices, InsuranceTerms, NewActivity } from '../../api/activity'
import { wholeFen } from '../../shared/money'

type Choices = 'numberRequirement' | 'lbCarDamageInsuranceExpire'
type Lists = 'beautifulScenery' | 'charmingPhoto'
type Fixed = 'suerId' | 'lbCyclingActivitiesType' | 'releaseForm' | 'lbIfRidingAccident' | 'registrationDeadline' | 'balanceFee' | 'serviceCharge'

/** What the organiser fills in: all as it is typed or chosen, by the names under which it is sent. */
export type RideFields = Record<Exclude<keyof NewActivity, Choices | Lists | Fixed>, string> & Record<Choices, number> & Record<Lists, string[]>

export const emptyFields = (): RideFields => ({
  lbReleaseUserName: '', lbReleaseMobile: '', lbReleaseWx: '',
  totalFee: '0', registrationFee: '0', feePurpose: '',
  lbReleaseTheme: '', setoutTime: '', setoutDuration: '', collectionPlace: '', address: '',
  numberRequirement: 1, numberCount: '0', endTime: '', vehicleRequirements: '',
  lbCarDamageInsuranceExpire: 1, insuranceDuration: '',
  necessaryEquipment: '头盔(必须佩戴)', optionalEquipment: '', activityContent: '', activityRecord: '',
  coverPhoto: '', beautifulScenery: [], charmingPhoto: [], publicityVideo: '',
})

export const releaseForm = '自驾摩托骑行'
export const registrationDeadline = '准时出发，过时不候'

/** What riders pay to the organiser on the way. */
export const balanceOf = ({ totalFee, registrationFee }: Pick<RideFields, 'totalFee' | 'registrationFee'>) =>
  wholeFen(Number(totalFee) - Number(registrationFee)) || 0

/** The fields that this kind of ride has. */
export function sentRide(
  { setoutDuration, endTime, totalFee, registrationFee, feePurpose, numberCount, insuranceDuration, ...common }: RideFields, isTour: boolean,
): Omit<NewActivity, 'suerId'> {
  return {
    ...common,
    lbCyclingActivitiesType: isTour ? 2 : 1,
    releaseForm,
    lbIfRidingAccident: 72, // stands for nothing: the price of the day counts
    ...common.numberRequirement === 2 && { numberCount },
    ...common.lbCarDamageInsuranceExpire === 1 && { insuranceDuration },
    ...isTour
      ? { endTime, totalFee, registrationFee, balanceFee: balanceOf({ totalFee, registrationFee }), serviceCharge: 5, feePurpose }
      : { registrationDeadline, setoutDuration },
  }
}

const percent = (ratio: number) => `${wholeFen(100 * ratio)}%`

/** The insurances that riders can take, with what each covers. */
export const insurances: { name: keyof InsurancePrices; caption: string; covers: (terms: InsuranceTerms) => string }[] = [
  {
    name: 'lbRidingAccident', caption: '骑行意外险',
    covers: terms => `驾驶员骑行意外/责任险：保额${terms.lbRidingAccidentCoverage}万，以车主保单赔付范围及条款约定为准；`,
  },
  {
    name: 'lbCarDamageInsurance', caption: '车辆损伤险',
    covers: terms => `摔车保障：赔偿额${terms.lbCarDamageInsuranceCoverage}元，以车主保单赔付范围及条款约定为准`,
  },
  {
    name: 'lbTertiumQuid', caption: '第三者保险',
    covers: terms => `第三者责任险：保额${terms.lbTertiumQuidCoverage}元，赔付比例${percent(terms.lbTertiumQuidRatio)}`,
  },
  {
    name: 'lbDaoQiang', caption: '车辆盗抢险',
    covers: terms => `盗抢险：赔偿额${terms.lbDaoQiangCoverage}元，赔付比例${percent(terms.lbDaoQiangRatio)}`,
  },
]
