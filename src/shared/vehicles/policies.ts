import type { InsuranceForm } from '../../api/vehicle'
import { isAmount } from '../forms/amount'
import { newDate } from '../newDate'

/** The policies that an owner can hold for a motorcycle: their names on the wire, and in which order a started one is asked for. */
export const policies = [
  {
    name: '盗抢险', flag: 'lbIfDaoQiang', price: 'lbDaoQiang', photo: 'lbDaoQiangImg', expires: 'lbDaoQiangExpireDate',
    asks: { photo: '请上传盗抢险的照片', expires: '请选择盗抢险到期时间', price: '请输入盗抢险的单日金额' },
  },
  {
    name: '车损险', flag: 'lbIfCarDamageInsurance',
    price: 'lbCarDamageInsurance', photo: 'lbCarDamageInsuranceImg', expires: 'lbCarDamageInsuranceExpire',
    asks: { photo: '请上传车损险的照片', price: '请输入车损保险单日金额', expires: '请选择车损险到期时间' },
  },
  {
    name: '第三者险', flag: 'lbIfTertiumQuid', price: 'lbTertiumQuid', photo: 'lbTertiumQuidImg', expires: 'lbTertiumQuidExpireDate',
    asks: { photo: '请上传第三者险的照片', expires: '请选择第三者险到期时间', price: '请输入第三者险的单日金额' },
  },
  {
    name: '骑行意外险', flag: 'lbIfRidingAccident', price: 'lbRidingAccident', photo: 'lbRidingAccidentImg', expires: 'lbRidingAccidentExpireDate',
    asks: { photo: '请上传骑行意外险的照片', expires: '请选择骑行意外险到期时间', price: '请输入骑行意外险的单日金额' },
  },
] as const

export type Policy = typeof policies[number]

/** What a started policy lacks, or nothing. One without a single entry is none. */
export function refusedPolicies(form: Partial<InsuranceForm>) {
  const [theft, damage, ...others] = policies
  for (const policy of [damage, theft, ...others]) {
    const given = (part: 'price' | 'photo' | 'expires') => form[policy[part]]?.trim() ?? ''
    const asks = Object.entries(policy.asks) as [keyof Policy['asks'], string][]
    if (!asks.some(([part]) => given(part))) continue
    const missing = asks.find(([part]) => !given(part))
    if (missing) return missing[1]
    if (!isAmount(given('price'))) return `请输入正确的${policy.name}单日金额`
    if (Number.isNaN(newDate(given('expires')).getTime())) return policy.asks.expires
  }
  return undefined
}
