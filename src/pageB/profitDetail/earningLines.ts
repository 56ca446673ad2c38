import type { PartnerEarning } from '../../api/partner'

const rates: Record<number, string> = { 1: '5%', 2: '10%', 3: '40%' }

export const kindOf = (earningstype: number) => earningstype === 3 ? '租客收益' : '车辆收益'

/** What a rental has brought an area partner, line by line. */
export const earningLines = (row: PartnerEarning): [caption: string, text: string][] => [
  ['订单编号：', row.ordernumber],
  ['所租车辆：', row.carname],
  ['所属车主：', row.carusername],
  ['租用时间：', row.renttime],
  ['车辆租金：', String(row.rentmoney)],
  ['收益比例：', rates[row.earningstype] ?? ''],
  ['超里程费：', String(row.supermileage)],
  ['超时费用：', String(row.overfee)],
  ['最终收益：', String(row.totalearnings)],
]
