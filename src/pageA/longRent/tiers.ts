import { isAmount } from '../../shared/forms/amount'

/** The four long-rent tiers: the page's titles, and what a value must be. Each is a share of the rent in tenths. */
export const tiers = [
  ['一周租赁', '7~13天'],
  ['两周租赁', '14~20天'],
  ['三周租赁', '21~27天'],
  ['四周租赁', '28天及其以上'],
] as const

/** Names the first value that is not from 1 to 10. */
export function refusedTier(values: string[]) {
  const refused = tiers.find((_, n) => !isAmount(values[n]) || Number(values[n]) < 1 || Number(values[n]) > 10)
  return refused && `请正确输入“${refused[0]}”折扣`
}
