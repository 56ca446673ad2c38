import type { OwnerEarning } from '../../api/earnings'

/** Hides the four characters before the last four. */
const masked = (number: string) => `${number.slice(0, -8)}****${number.slice(-4)}`

/** A time without its seconds, or nothing. */
const toMinute = (time: string | null) => time?.slice(0, -3) ?? ''

const yuan = (amount: number | null | undefined) => `${amount ?? 0}元`

/** What a rental or a sale has brought its owner, line by line. */
export function earningLines(row: OwnerEarning): [caption: string, text: string][] {
  const client = [row.lbName, row.lbIdCard && masked(row.lbIdCard)].join(' ')
  const discount = Number(row.discount)
  const [isRental, isSale] = [row.cartype === 1, row.cartype === 2]
  const lines: [isShown: unknown, caption: string, text: string][] = [
    [true, '车牌号：', row.lbVehiclePlate],
    [true, '订单编号：', row.ordernum],
    [isRental, '所租车辆：', row.vehiclename],
    [isSale, '所售车辆：', row.vehiclename],
    [isSale, '售出时间：', row.createTime],
    [true, '所属人员：', row.uploadPeopleName],
    [isRental, '租客信息：', client],
    [isSale, '买家信息：', client],
    [isRental, '订单时间：', `${toMinute(row.lbCollectionTime)}至${toMinute(row.lbReturnTime)}`],
    [isRental, '车辆租金：', yuan(row.rentgold)],
    [isRental, '骑行装备：', yuan(row.cyclequip)],
    [isRental, '增值保障：', yuan(row.appreciation)],
    [isRental && discount, '长租折扣：', `${discount.toFixed(1)}折`],
    [isRental, '超时费用：', yuan(row.timeoutgold)],
    [isRental, '超里程费用：', yuan(row.superprocess)],
    [isRental, '退款收益：', yuan(row.lb_refund_money)],
    [isRental, '平台服务费：', yuan(row.servicefee)],
    [isSale, '成交金额：', yuan(row.cargold)],
    [true, '最终收益：', yuan(row.totalgold)],
  ]
  return lines.filter(([isShown]) => isShown).map(([, caption, text]) => [caption, text])
}
