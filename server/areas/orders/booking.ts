import { and, eq } from 'drizzle-orm'
import { againPay, generateOrder, makeUpMoney, selectAffirmOrder } from '../../../src/api/order'
import { orderStatus as at } from '../../../src/shared/orders/orderStatus'
import { checkPapers } from '../../people/accounts'
import { answer } from '../../answer'
import { db } from '../../database'
import { bookingData } from '../../orders/offer'
import { orderOfTenant } from '../../orders/parties'
import { contentsOf, countOrder, wayOf } from '../../orders/placing'
import { pay } from '../../orders/step'
import { refuse } from '../../refusal'
import { newId, orders } from '../../tables'
import { visibleVehicle } from '../../vehicles'

answer(selectAffirmOrder, ({ id }, asker) => {
  const viewer = asker.user?.id
  return bookingData(visibleVehicle(id, viewer), viewer)
})

/** The same confirmation page orders once; until that is paid, its last request counts. */
answer(generateOrder, (ordered, asker) => {
  const tenant = asker.sender(ordered.userId)
  checkPapers(tenant)
  if (!tenant.lbMobile) refuse('请先绑定手机号')
  if (ordered.orderKey && ordered.orderKey.length > 100) refuse('订单信息有误，请返回重新确认')
  const orderKey = ordered.orderKey ? `${tenant.id}:${ordered.orderKey}` : null
  const earlier = orderKey ? db.select().from(orders).where(eq(orders.orderKey, orderKey)).get() : undefined
  if (earlier && earlier.lbStatus !== at.unpaid) refuse('订单已提交，请在订单中查看')
  const contents = contentsOf(tenant, ordered)
  if (Number(ordered.practicalMoney || NaN) !== contents.lbPracticalMoney) refuse('订单金额已变更，请返回重新确认')
  if (!earlier) countOrder(tenant.id)
  const order = earlier
    ? db.update(orders).set(contents).where(eq(orders.id, earlier.id)).returning().get()
    : db.insert(orders).values({ ...contents, orderKey, lbOrderNo: newId() }).returning().get()
  return { orderId: order.id, ...pay(order, againPay, wayOf(ordered.type)) }
})

answer(againPay, ({ orderId, userId, type }, asker) => {
  asker.sender(userId)
  return pay(orderOfTenant(orderId, asker), againPay, wayOf(type))
})

answer(makeUpMoney, ({ userId, repairOrderNo = '' }, asker) => {
  const order = db.select().from(orders)
    .where(and(eq(orders.lbRepairOrderNo, repairOrderNo), eq(orders.lbTenantId, asker.sender(userId).id))).get() ?? refuse('该订单不存在')
  const payment = pay(order, makeUpMoney, order.lbPayType)
  return payment.orderInfo ?? payment
})
