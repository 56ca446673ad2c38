import type { Activity, InsurancePrices } from '../../api/activity'
import { wholeFen } from '../money'
import { newDate } from '../newDate'

export type RideInsurance = keyof InsurancePrices

/** The insurances by the keys of their price and of the sign-up form's tick. */
export const rideInsurances = [
  { name: 'lbRidingAccident', tick: 'lbIfRidingAccident', caption: '骑行意外险' },
  { name: 'lbCarDamageInsurance', tick: 'lbIfCarDamageInsurance', caption: '车损保障险' },
  { name: 'lbTertiumQuid', tick: 'lbIfTertiumQuid', caption: '第三者险' },
  { name: 'lbDaoQiang', tick: 'lbIfDaoQiang', caption: '盗抢险' },
] as const satisfies { name: RideInsurance; [text: string]: string }[]

type Terms = Pick<Activity, 'lb_cycling_activities_type' | 'lb_car_damage_insurance_expire' | 'insurance_duration' | 'setout_time' | 'end_time'
  | 'setout_duration' | 'service_charge' | 'registration_fee'>

const day = 24 * 3_600_000

/** Does everybody who comes need a riding accident policy? */
export const isInsuranceRequired = ({ lb_car_damage_insurance_expire: rule }: Pick<Terms, 'lb_car_damage_insurance_expire'>) => rule === 1

/** How many days a policy is paid for: those that the organiser requires, or as long as the ride takes. */
export function insuredDays({ insurance_duration, setout_time, end_time, setout_duration, ...terms }: Terms) {
  if (isInsuranceRequired(terms)) return insurance_duration ?? 1
  if (!end_time || !setout_time) return setout_duration ?? 1
  return Math.ceil((newDate(end_time).getTime() - newDate(setout_time).getTime()) / day)
}

/** What signing up for a ride costs, in yuan, with so many copies of each insurance. The page shows it, the back end takes no other amount. */
export function signUpBill(terms: Terms, prices: InsurancePrices, copies: Partial<Record<RideInsurance, number>>) {
  const bought = isInsuranceRequired(terms) ? { ...copies, lbRidingAccident: copies.lbRidingAccident || 1 } : copies
  const days = insuredDays(terms)
  const perDay = Object.entries(bought).reduce((sum, [name, number]) => sum + prices[name as RideInsurance] * number, 0)
  const premium = wholeFen(perDay * days)
  const isTour = terms.lb_cycling_activities_type === 2
  const fee = isTour ? terms.registration_fee ?? 0 : 0
  const serviceCharge = isTour ? terms.service_charge ?? 0 : 0
  return { days, copies: bought, premium, fee, serviceCharge, total: wholeFen(premium + fee + serviceCharge) }
}
