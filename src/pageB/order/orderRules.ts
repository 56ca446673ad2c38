import type { OrderDetail, OrderEntity } from '../../api/order'
import { wholeFen } from '../../shared/money'
import { newDate } from '../../shared/newDate'
import { onItsWay, orderStatus, unpaid } from '../../shared/orders/orderStatus'
import type { Insurance } from '../../shared/orders/rentalPrice'

/** What the page of an order works out of its record. */

const { refused, cancelled, timedOut } = orderStatus
const withoutDeal: number[] = [onItsWay, ...unpaid, refused, cancelled, timedOut]

/** Nobody reads of a success who hasn't paid, or whose order has come to nothing. */
export const isDeal = (status: number) => !withoutDeal.includes(status)

/** After the return it counts when the vehicle really came back, and what that cost. */
const isBack = ({ lbStatus }: OrderEntity) => lbStatus === orderStatus.completed || lbStatus === orderStatus.violationDepositHeld

function lengthText(begin: string, end: string) {
  // The owner may have the motorcycle back before the rental was to begin.
  const minutes = Math.max(0, Math.floor((newDate(end).getTime() - newDate(begin).getTime()) / 60_000))
  if (Number.isNaN(minutes)) return '--'
  return `${Math.floor(minutes / 1440)}天${Math.floor(minutes / 60) % 24}小时${minutes % 60}分钟`
}

export function periodOf({ order, lbCollectionTime, lbReturnTime, lbOwnerRealityReturnTime }: OrderDetail) {
  const returned = isBack(order) ? lbOwnerRealityReturnTime : null
  const [begin, end] = [lbCollectionTime, returned ?? lbReturnTime].map(time => time ? `${time}:00` : '--') as [string, string]
  return { begin, end, endLabel: returned ? '实际还车时间' : '结束时间', length: lengthText(begin, end) }
}

export const rentTotal = (order: OrderEntity) =>
  wholeFen((order.lbVehicleSumRent ?? 0) + (isBack(order) ? order.lbIfOvertimeOutrangeMoney ?? 0 : 0))

/** An order that came to nothing says itself what went back; not always one that timed out or was refused. */
export function refundTotal({ lbStatus, lbTenantRefund, lbDeposit, lbIllegalDeposit }: OrderEntity) {
  if (lbStatus === cancelled || ((lbStatus === refused || lbStatus === timedOut) && lbTenantRefund)) return lbTenantRefund ?? 0
  return ((lbDeposit ?? 0) + (lbIllegalDeposit ?? 0)).toFixed(2)
}

export function violationDepositState({ lbStatus, lbIllegalDepositType, depositTo }: OrderEntity) {
  if (unpaid.includes(lbStatus)) return '未支付'
  if (depositTo) return '已转入新订单'
  return lbIllegalDepositType === 1 ? '未退还' : '已退还'
}

/** The insurances that were bought. */
export function insurancesOf(order: OrderEntity) {
  const all: [name: Insurance, label: string, premium: number, copies: number, price: number][] = [
    ['ifRidingInsurance', '骑行意外险', order.lbIfRidingInsuranceMoney, order.lbIfRidingInsuranceNum, order.lbIfRidingInsuranceUnitPrice],
    ['ifCarDamageInsurance', '车损保障', order.lbIfCarDamageInsuranceMoney, order.lbIfCarDamageInsuranceNum, order.lbIfCarDamageUnitPrice],
    ['ifThreeInsurance', '第三者险', order.lbIfThreeInsuranceMoney, order.lbIfThreeInsuranceNum, order.lbIfThreeUnitPrice],
    ['ifDaoqiangInsurance', '盗抢险', order.lbIfDaoqiangInsuranceMoney, order.lbIfDaoqiangInsuranceNum, order.lbIfDaoqiangUnitPrice],
  ]
  return all.filter(([, , premium]) => premium)
    .map(([name, label, premium, copies, price]) => ({ name, label, premium, tip: `${copies}份，每份${price}元/天` }))
}

/** Pictures of damage that were taken, with their kind for the viewer. */
export function damagePictures(order: OrderEntity) {
  const all: [label: string, kind: number, pictures: string | null][] = [
    ['车损照片（取车）', 3, order.lbRenterCarDamageImg],
    ['装损照片（取车）', 4, order.lbRenterEquipmentImg],
    ['车损照片（还车）', 5, order.lbOwnerCarDamageImg],
    ['装损照片（还车）', 6, order.lbOwnerEquipmentImg],
  ]
  return all.filter(([, , pictures]) => pictures).map(([label, kind]) => ({ label, kind }))
}

const finished: number[] = [orderStatus.completed, orderStatus.violationDepositHeld, orderStatus.violationDepositAsked]

/** The owner may sell the vehicle to the tenant who has rented it. */
export const canBeSold = ({ order, vehicle }: OrderDetail) =>
  finished.includes(order.lbStatus) && vehicle.lbIfRentableVendibility === 2 && vehicle.lbVehicleSale !== 1
