import { isWhole } from '../../shared/forms/amount'

/** What is wrong with the shortest rental or the daily limit, or nothing. An owner who sets only one of them leaves the other as it `was`. */
export function refusedLimits({ days, distance }: { days: string; distance: string }, was?: { days: string; distance: string }) {
  const limits = [['起租天数', days, was?.days], ['日限里程', distance, was?.distance]] as const
  const refused = limits.find(([, text, before]) => text !== before && !isWhole(text))
  return refused && `请输入${refused[1] && '正确的'}${refused[0]}`
}
