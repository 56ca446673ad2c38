/*
 * Turns one earning into caption and text pairs for a card. Missing amounts become words or zeros,
 * so the card never prints undefined for them.
 */
import type { StoreEarning } from '../../api/merchant'

/**
 * Both 0 and a missing amount give 无, while 240 gives 240元.
 */
const yuan = (amount: number) => amount ? `${amount}元` : '无'

/** What a rental has brought a store, line by line. */
export function earningLines(row: StoreEarning) {
  // Only the discount line sets the third entry: it is dropped without a discount or when cartype
  // isn't 1.
  const lines: [caption: string, text: string, isLeftOut?: boolean][] = [
    ['车牌号：', row.lbVehiclePlate],
    ['订单编号：', row.ordernum],
    ['所租车辆：', row.vehiclename],
    ['所属人员：', row.uploadPeopleName],
    ['租客信息：', [row.lbName, row.lbIdCard].join(' ')],
    ['订单时间：', [row.lbCollectionTime, row.lbReturnTime].filter(Boolean).join('至')],
    ['车辆租金：', yuan(row.rentgold)],
    ['骑行装备：', yuan(row.cyclequip)],
    ['增值保障：', yuan(row.appreciation)],
    ['长租折扣：', `${row.discount}折`, !row.discount || row.cartype !== 1],
    ['超时费用：', yuan(row.timeoutgold)],
    ['超里程费用：', yuan(row.superprocess)],
    ['退款收益：', String(row.lb_refund_money ?? 0)],
    ['平台服务费：', row.servicefee ? `-${row.servicefee}元` : '无'],
    ['最终收益：', `${row.totalgold ?? 0}元`],
  ]
  return lines.filter(([,, isLeftOut]) => !isLeftOut).map(([caption, text]): [string, string] => [caption, text])
}
