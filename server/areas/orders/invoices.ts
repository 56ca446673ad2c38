import { and, desc, eq, inArray, notInArray } from 'drizzle-orm'
import { invoiceOrderList } from '../../../src/api/invoice'
import { insertUserInvoice, selectTaxPointList } from '../../../src/api/user'
import { invoiceFee } from '../../../src/pageD/invoice/fee'
import { providerOf } from '../../../src/shared/orders/payType'
import { isMobile } from '../../../src/shared/people/accountRules'
import { answer } from '../../answer'
import { db } from '../../database'
import { payIn, platform } from '../../ledger'
import { costOf } from '../../orders/money'
import { toMinute } from '../../orders/periods'
import { finished } from '../../orders/statuses'
import { orderBy } from '../../orders/step'
import { goneName, onClosing } from '../../people/closing'
import { onPaid, paymentFor } from '../../provider'
import { refuse } from '../../refusal'
import { paging } from '../../rows'
import { invoices, orders } from '../../tables'

/** Per cent of the amount, for the tax and the work. */
const taxPoint = 6

answer(selectTaxPointList, () => [{ taxpoint: taxPoint }])

const invoiced = db.select({ id: invoices.orderid }).from(invoices).where(eq(invoices.paid, true))

answer(invoiceOrderList, ({ userId, pageNum, pageSize }, asker) => {
  const { limit, offset } = paging(pageNum, pageSize)
  const ended = db.select().from(orders)
    .where(and(eq(orders.lbTenantId, asker.sender(userId).id), inArray(orders.lbStatus, finished), notInArray(orders.id, invoiced)))
    .orderBy(desc(orders.createTime)).all()
  const costly = ended.map(order => ({ order, cost: costOf(order) })).filter(({ cost }) => cost)
  return {
    total: costly.length,
    pages: Math.ceil(costly.length / limit),
    list: costly.slice(offset, offset + limit).map(({ order, cost }) => ({
      id: order.id, lb_order_no: order.lbOrderNo, lb_vehicle_name: order.lbVehicleName, create_time: order.createTime,
      renttime: `${toMinute(order.lbCollectionTime)} 至 ${toMinute(order.lbReturnTime)}`,
      lb_vehicle_sum_rent: order.lbVehicleSumRent, lb_practical_money: cost,
    })),
  }
})

const isInvoiced = (orderId: string) =>
  db.select().from(invoices).where(and(eq(invoices.orderid, orderId), eq(invoices.paid, true))).get() !== undefined

answer(insertUserInvoice, ({ userid, orderid, invoicetype, payway, payamount, ...given }, asker) => {
  const order = orderBy(orderid)
  asker.sender(userid)
  if (asker.party(order.lbTenantId).invoiceState !== 1) refuse('您暂不能开具发票')
  if (!finished.includes(order.lbStatus)) refuse('订单完成后才能开具发票')
  if (isInvoiced(order.id)) refuse('该订单已开具发票')
  const [unitname, creditcode, ticketphone, ticketemail] = [given.unitname, given.creditcode, given.ticketphone, given.ticketemail]
    .map(text => text?.trim().slice(0, 100) || refuse('请填写完整的发票信息')) as [string, string, string, string]
  if (!isMobile(ticketphone)) refuse('请输入正确的手机号')
  const amount = costOf(order)
  if (payamount !== invoiceFee(amount, taxPoint)) refuse('开票费用已变更，请重新选择订单')
  if (!Number(payamount)) refuse('该订单没有可开票的金额')
  const { id } = db.insert(invoices).values({
    userid: order.lbTenantId, orderid: order.id, amount, payamount: Number(payamount), invoicetype: invoicetype === '1' ? 1 : 2,
    unitname, creditcode, ticketphone, ticketemail,
  }).returning().get()
  return paymentFor(payway === '1' ? 2 : 3, { kind: 'invoice', orderNo: id, amount: Number(payamount), subject: '开具发票' })
})

onPaid('invoice', (id, amount, payType) => {
  const ofId = eq(invoices.id, id)
  if (isInvoiced(db.select().from(invoices).where(ofId).get()!.orderid)) refuse('该订单已开具发票')
  db.update(invoices).set({ paid: true }).where(ofId).run()
  payIn({ wallet: platform }, amount, { purpose: 'fee', kind: 'invoice', recordId: id, paidBy: providerOf(payType) })
})

onClosing({
  /** An invoice stays in the books, without whom to reach; that of a private person bears no name. */
  removes({ id }) {
    const own = eq(invoices.userid, id)
    db.update(invoices).set({ ticketphone: '', ticketemail: '' }).where(own).run()
    db.update(invoices).set({ unitname: goneName, creditcode: '' }).where(and(own, eq(invoices.invoicetype, 1))).run()
  },
})
