import { isAmount } from '../../src/shared/forms/amount'
import { fenOf, wholeFen } from '../../src/shared/money'
import { newDate } from '../../src/shared/newDate'
import { orderStatus as at } from '../../src/shared/orders/orderStatus'
import { durationOf } from '../../src/shared/orders/rentalPrice'
import { db } from '../database'
import { tell } from '../events'
import { balance } from '../ledger'
import type { Given } from '../moves'
import { saidIn } from '../opinions/evaluations'
import { markSold } from '../purchases'
import { refuse } from '../refusal'
import { newId, vehicleEvaluations, type Order } from '../tables'
import { stamp } from '../time'
import { storedPictures } from '../files/uploads'
import { checkNotPromised, vehicleBy } from '../vehicles'
import { makeUpOf, moneyOf, rebateOf } from './money'

/** What else happens from the pick-up on. */

export const readingIn = (text?: string) => isAmount(text) ? Number(text) : refuse('请输入里程数')

const photos = (joined?: string) => storedPictures(joined).slice(0, 15).join(',') || null
const odometer = (joined?: string) => photos(joined) ?? refuse('请上传照片')

export function pickUp(order: Order, given: Given) {
  tell(order.lbTenantId, {
    type: 1, title: '续租规则', text: '祝您行程愉快！如需续租，请在订单结束时间前申请', about: { kind: 'order', id: order.id },
  })
  return {
    lbRenterVehicleMileage: readingIn(given.oldMileageNum),
    lbRenterMileageImg: odometer(given.oldMileageNumImg),
    lbRenterCarDamageImg: photos(given.renterCarDamageImg),
    lbRenterEquipmentImg: photos(given.renterEquipmentImg),
  }
}

/** Whoever is late is so until now, not until the owner has had time to look. */
export const declareReturn = () => ({ lbOwnerRealityReturnTime: stamp() })

/** What a tenant owes who was late or rode too far: the larger excess counts. */
export function overuseOf(order: Order, kilometres: number) {
  const { lbVehicleRent: rent, lbDailyLimitDistance: limit, lbCollectionTime, lbReturnTime, lbOwnerRealityReturnTime } = order
  // Less than half an hour is free, six hours are a day.
  const late = Math.max(Math.round((newDate(lbOwnerRealityReturnTime ?? lbReturnTime).getTime() - newDate(lbReturnTime).getTime()) / 3_600_000), 0)
  const lateDays = Math.floor(late / 24) + Math.min(late % 24 / 6, 1)
  const { days, hours = 0 } = durationOf(newDate(lbCollectionTime), newDate(lbReturnTime))
  const allowed = (limit ?? Infinity) * (days + hours / 6)
  const tooFar = Number(Math.max(kilometres - (order.lbRenterVehicleMileage ?? 0) - allowed, 0).toFixed(2))
  if (limit && tooFar / limit > late / 24) {
    return { type: 2, excess: tooFar, text: `${tooFar}公里`, unitPrice: Math.round(fenOf(rent) / limit) / 100, money: wholeFen(tooFar * rent / limit) }
  }
  return late ? { type: 1, excess: `${late}小时`, text: `${late}小时`, unitPrice: wholeFen(rent / 6), money: wholeFen(lateDays * rent) } : undefined
}

/** Where an order goes when the owner has nothing more to ask for. */
const settled = ({ lbIllegalDepositType }: Order) => ({ lbStatus: lbIllegalDepositType === 1 ? at.violationDepositHeld : at.completed })

/** The motorcycle is back; a tenant can now buy one that is for sale, too. With 3 the owner has promised a part of the rent back. */
const isBack = (order: Order) =>
  ({ ...settled(order), lbVehicleStatus: order.lbIfRentableVendibility !== 2 ? null : order.lbDiscount === null ? 2 : 3 })

/** `status` 0 charges what was ridden too long or too far; `type` 1 keeps the rest of the deposit for now. */
export function acceptReturn(order: Order, given: Given): Partial<Order> {
  const kilometres = readingIn(given.returnMileageNum)
  const seen = {
    lbOwnerVehicleMileage: kilometres,
    lbOwnerMileageImg: odometer(given.lbOwnerMileageImg),
    lbOwnerCarDamageImg: photos(given.lbOwnerCarDamageImg),
    lbOwnerEquipmentImg: photos(given.lbOwnerEquipmentImg),
  }
  const overuse = given.status === '0' ? overuseOf(order, kilometres) : undefined
  const charged = overuse ? {
    lbIfOvertimeOutrange: overuse.type + 1, lbIfOvertimeOutrangeMoney: overuse.money, lbIfOvertimeNum: overuse.text, lbIfOvertimePrice: overuse.unitPrice,
  } : {}
  const makeUp = makeUpOf({ ...order, ...charged })
  if (overuse && makeUp) {
    return { ...seen, ...charged, lbStatus: at.makeUpDue, lbRepairType: overuse.type, lbRepairPayMoney: makeUp, lbRepairOrderNo: newId() }
  }
  const lbDeposit = wholeFen(order.lbVehicleCarDeposit - (overuse?.money ?? 0))
  return { ...seen, ...charged, ...isBack(order), lbDeposit, ...given.type === '1' && lbDeposit && { lbStatus: at.depositHeld } }
}

/** The charge has used up the vehicle deposit. */
export const takeMakeUp = (order: Order) => ({ ...isBack(order), lbDeposit: 0, lbRepairPayMoney: 0 })

/** What the deposit covers is charged all the same. */
export function waiveMakeUp(order: Order, { status }: Given): Partial<Order> {
  if (status !== '1') refuse(`租客还需补缴${makeUpOf(order)}元，请等待租客支付`, 1478)
  const covered = order.lbVehicleCarDeposit
  return { ...takeMakeUp(order), lbIfOvertimeOutrangeMoney: covered, ...!covered && { lbIfOvertimeOutrange: 1 } }
}

/** The tenant has bought the motorcycle meanwhile: as good as back in time. */
export const keepBought = (order: Order) => ({ ...isBack(order), lbOwnerRealityReturnTime: order.lbOwnerRealityReturnTime ?? stamp() })

export const refundDeposit = settled

export const refundViolationDeposit = () => ({ lbIllegalDepositType: 2 })
export const handDepositOn = (_: Order, { to }: Given) => ({ lbIllegalDepositType: 2, lbIllegalDeposit: 0, depositTo: to })
export const getDepositBack = (order: Order) => ({ lbIllegalDepositType: 1, lbIllegalDeposit: order.lbVehicleIllegalDeposit, depositTo: null })

export function evaluate(order: Order, given: Given) {
  if (order.lbIfComment === 2) refuse('您已评价过该订单')
  db.insert(vehicleEvaluations).values({ ...saidIn(given), lbVehicleId: order.lbVehicleId, orderId: order.id, lbUserId: order.lbTenantId }).run()
  return { lbIfComment: 2 }
}

/** Price and hand-over are settled outside the app; here the tenant gets back the promised part of the rent. */
export function sell(order: Order) {
  const { lbVehicleId, lbOwnerId } = order
  const { lbIfReserve, lbUploadingUserId, deletedTime } = vehicleBy(lbVehicleId)
  const isTheirs = lbUploadingUserId === lbOwnerId && !deletedTime
  if (!isTheirs || order.lbVehicleSale === 1 || order.lbIfRentableVendibility !== 2 || lbIfReserve === 2) refuse('该车辆不可出售或已售出')
  checkNotPromised(lbVehicleId, '出售')
  if (balance({ wallet: order.earnerId, earning: 'owner', paidBy: moneyOf(order).paidBy }) < rebateOf(order)) refuse('您的余额不足以返还租金')
  markSold(lbVehicleId)
  return { lbVehicleSale: 1, lbVehicleStatus: null }
}
