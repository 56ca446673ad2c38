import type { InsurancePrices, SignUpForm } from '../../api/activity'
import { rideInsurances, type signUpBill } from '../../shared/rides/signUpBill'

export type SignUpField =
  'lbName' | 'lbCard' | 'lbMobile' | 'lbEmergencyContact' | 'lbEmergencyContactMobile' | 'lbLicensePlateNumber'

/** What whoever comes must tell, in the order of the form. */
export const signUpFields = [
  { key: 'lbName', caption: '姓名', hint: '请输入您的姓名', missing: '请输入姓名' },
  { key: 'lbCard', caption: '身份证号码', hint: '请输入您的身份证号', autocapitalize: 'characters', missing: '请输入身份证号' },
  { key: 'lbMobile', caption: '联系方式', hint: '请输入您的联系方式', type: 'tel', missing: '请输入您的联系方式' },
  { key: 'lbEmergencyContact', caption: '紧急联系人', hint: '请输入您的紧急联系人', missing: '请输入您的紧急联系人' },
  { key: 'lbEmergencyContactMobile', caption: '紧急联系人电话', hint: '请输入您的紧急联系人电话号码', type: 'tel', missing: '请输入您的紧急联系人电话号码' },
  { key: 'lbLicensePlateNumber', caption: '车牌号码', hint: '请输入您的车牌号码', autocapitalize: 'characters', missing: '请输入上保险的车牌号码' },
] satisfies { key: SignUpField; caption: string; hint: string; type?: string; autocapitalize?: string; missing: string }[]

/** Fields of the page take no more. */
export const longest = 50

export function refusedSignUp(form: Partial<Record<SignUpField, string>>) {
  const wrong = signUpFields.find(({ key }) => !form[key] || form[key].length > longest)
  return wrong && (form[wrong.key] ? `${wrong.caption}过长` : wrong.missing)
}

/** What the form says of each insurance: 1 taken, for which price, copies and days; or 2. */
export const insuranceKeys = ({ copies, days }: Pick<ReturnType<typeof signUpBill>, 'copies' | 'days'>, prices: InsurancePrices) =>
  Object.fromEntries(rideInsurances.flatMap(({ name, tick }) => copies[name]
    ? [[tick, 1], [name, prices[name]], [`${name}Number`, copies[name]], [`${name}Date`, days]]
    : [[tick, 2]])) as Pick<SignUpForm, typeof rideInsurances[number]['tick']>
