import { and, eq, inArray, isNull, or } from 'drizzle-orm'
import { deleteProductOrder } from '../../src/api/mall'
import { config } from '../../src/config'
import { productOrderState as at } from '../../src/shared/mall/productOrderState'
import { db } from '../database'
import { mayCallIf } from '../people/accounts'
import { onClosing } from '../people/closing'
import { refuse } from '../refusal'
import { addresses, productCollects, productOrders } from '../tables'
import { stepProductOrder } from './moves'

// Whoever has a question about an order can call, too.
mayCallIf((_, userId) => userId === config.mallService.id)

/** Money or goods are still on their way. */
const isOpen = or(
  inArray(productOrders.lbOrderDetailsType, [at.paid, at.sent, at.refundAsked, at.toSendBack, at.sentBack]),
  and(eq(productOrders.lbOrderDetailsType, at.refused), isNull(productOrders.sentTime)),
)

onClosing({
  refuses({ id }) {
    if (db.select().from(productOrders).where(and(eq(productOrders.lbUserId, id), isOpen)).get()) refuse('您还有未完成的商城订单，暂时不能注销')
  },
  passesOn({ id: buyerId }) {
    const unpaid = and(eq(productOrders.lbUserId, buyerId), eq(productOrders.lbOrderDetailsType, at.unpaid))
    for (const { id } of db.select().from(productOrders).where(unpaid).all()) stepProductOrder(id, 'buyer', deleteProductOrder)
  },
  removes({ id }) {
    db.delete(productCollects).where(eq(productCollects.userId, id)).run()
    db.delete(addresses).where(eq(addresses.lbUserId, id)).run()
    const nowhere = { lbConsignee: '', lbMobile: '', lbProvince: '', lbCity: '', lbDistrict: '', lbMinuteAddress: '' }
    db.update(productOrders).set({ ...nowhere, lbOrderRemark: null }).where(eq(productOrders.lbUserId, id)).run()
  },
})
