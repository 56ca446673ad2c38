import type { OwnerEarning } from '../../api/earnings'

/** Hides the four characters before the last four. */
const masked = (number: string) => `${number.slice(0, -8)}****${number.slice(-4)}`

/** A time without its seconds, or nothing. */
const toMinute = (time: string | null) => time?.slice(0, -3) ?? ''

/** What a rental or a sale has brought its owner, line by line. */
export function earningLines(row: OwnerEarning): [caption: string, text: string][] {
  const client = `${row.lbName} ${row.lbIdCard && masked(row.lbIdCard)}`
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
    [isRental, '车辆租金：', `${row.rentgold}元`],
    [isRental, '骑行装备：', `${row.cyclequip}元`],
    [isRental, '增值保障：', `${row.appreciation}元`],
    [isRental && discount, '长租折扣：', `${discount.toFixed(1)}折`],
    [isRental, '超时费用：', `${row.timeoutgold}元`],
    [isRental, '超里程费用：', `${row.superprocess}元`],
    [isRental, '退款收益：', `${row.lb_refund_money ?? 0}元`],
    [isRental, '平台服务费：', `${row.servicefee}元`],
    [isSale, '成交金额：', `${row.cargold}元`],
    [true, '最终收益：', `${row.totalgold}元`],
  ]
  return lines.filter(([isShown]) => isShown).map(([, caption, text]) => [caption, text])
}
