import type { Account } from '../../api/user'

/** The badge of a merchant or an area partner; private owners have none. */
export function roleOf({ lbIfMerchant, lbMerchantGrade }: Pick<Account, 'lbIfMerchant' | 'lbMerchantGrade'>) {
  if (lbIfMerchant === 3) return '区域合伙人'
  const grade = lbIfMerchant === 2 && { 1: 'A', 2: 'B', 3: 'C' }[lbMerchantGrade ?? 0]
  return grade ? `${grade}级商家` : ''
}
