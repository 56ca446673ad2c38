import { sellCar, twoCarBuy, twoCarIfPayAndBuy, type RentalOrder } from '../../api/order'
import { buyNow } from '../../api/usedCar'
import { confirm, tellUser, toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { ownId } from '../../platform/storage'
import { isOffered, isSellable } from './rentalStates'
import { agreed, step, type Action, type OrderList } from './steps'

/** The tenant buys the motorcycle that was rented: from the list prices, or after the owner has offered it. */

/** True when the way to the purchase is free. */
type Check = (order: RentalOrder, list: OrderList) => Promise<boolean>

const mayBuy: Check = async (order, list) => {
  const found = (await agreed(buyNow({ vehicleId: order.lb_vehicle_id, userId: ownId() }), list))?.result
  if (found && found.ifReserve !== 0) toast(found.ifReserve === 1 ? '该车已被预订' : '您已下单')
  return found?.ifReserve === 0
}

/** How much of the rent is still charged, in tenths, and what goes back to the tenant. */
async function rebateOf({ id }: RentalOrder, list: OrderList) {
  const rebate = (await agreed(twoCarBuy({ id }), list))?.result
  return rebate && { tenths: rebate.lbDiscountId - 1, money: rebate.buyCarReturnMoney }
}

const takesOffer: Check = async (order, list) => {
  const rebate = await rebateOf(order, list)
  if (!rebate) return false
  const charged = rebate.tenths ? `按照${rebate.tenths}折收取` : '全部反还'
  const text = `支付购车款后且购车完成，租金将${charged}，返还您${rebate.money}元租金，返款请进入原支付账户查询！`
  if (!await confirm({ title: '温馨提示', text, confirmText: '继续支付', cancelText: '取消' })) return false
  return await agreed(twoCarIfPayAndBuy({ orderId: order.id, userId: ownId() }), list) !== undefined
}

export const buyRented: Action<RentalOrder> = async (order, list) => {
  const isFree = await (isOffered(order) ? takesOffer : mayBuy)(order, list)
  if (isFree) openPage('pageE/confirmOrder/confirmOrder', { vehicleid: order.lb_vehicle_id, buy: '1', orderId: order.id })
}

const sell = step<RentalOrder>({ ask: ({ id }) => sellCar({ orderId: id }), reloads: true, says: '操作成功' })

const offerToTenant: Action<RentalOrder> = async (order, list) => {
  const charged = order.lb_discount ? String(order.lb_discount)[0] : '免租金'
  const text = `1、点击“确定卖出”后，租金将按“${charged}折”收取！\n2、您与租客协商好车辆价格后，购车款请线下交易`
  if (await confirm({ title: '温馨提示', text, confirmText: '确定卖出' })) await sell(order, list)
}

const explainRebate: Action<RentalOrder> = async (order, list) => {
  const rebate = await rebateOf(order, list)
  if (!rebate) return
  const charged = rebate.tenths ? `按 ${rebate.tenths}折收取，并返还买家` : '全部反还，返还买家'
  const text = `1、请您与买家协商好车辆交易价格\n2、买家支付购车款后，租金将${charged}${rebate.money}元租金`
  await tellUser('温馨提示', text)
}

export const sellToTenant: Action<RentalOrder> = (order, list) => (isSellable(order) ? offerToTenant : explainRebate)(order, list)
