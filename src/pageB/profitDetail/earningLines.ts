/*
 * Turns one earning of an area partner into its kind and captioned lines; a type without a rate,
 * such as 4, gets an empty rate and counts as 车辆收益.
 */
import type { PartnerEarning } from '../../api/partner'

const rates: Record<number, string> = { 1: '5%', 2: '10%', 3: '40%' }

export const kindOf = (earningstype: number) => earningstype === 3 ? '租客收益' : '车辆收益'

/** What a rental has brought an area partner, line by line. */
export const earningLines = (row: PartnerEarning): [caption: string, text: string | number][] => [
  ['订单编号：', row.ordernumber],
  ['所租车辆：', row.carname],
  ['所属车主：', row.carusername],
  ['租用时间：', row.renttime],
  ['车辆租金：', row.rentmoney],
  ['收益比例：', rates[row.earningstype] ?? ''],
  ['超里程费：', row.supermileage],
  ['超时费用：', row.overfee],
  ['最终收益：', row.totalearnings],
]
