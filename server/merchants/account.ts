import { eq, inArray } from 'drizzle-orm'
import { db } from '../database'
import { onClosing } from '../people/closing'
import { refuse } from '../refusal'
import { numberOf } from '../rows'
import { merchantApplications, merchantEmployees, merchants, merchantSections, merchantServices } from '../tables'
import { isOf, storeOf } from '.'
import { leave } from './staff'

/** The stores of the merchant whose owner somebody is. */
function ownStores(userId: string) {
  const place = storeOf(userId)
  return place?.ownerId === userId
    ? db.select({ id: merchants.id }).from(merchants).where(isOf(place.headId)).all().map(({ id }) => id)
    : []
}

onClosing({
  refuses({ id }) {
    if (numberOf(merchantEmployees, inArray(merchantEmployees.merchantId, ownStores(id))) > 1) refuse('您的商家还有员工，请先移除全部员工')
  },
  passesOn: ({ id }) => leave(id),
  removes({ id }) {
    const stores = ownStores(id)
    for (const { merchantId } of [merchantServices, merchantSections, merchantEmployees]) db.delete(merchantId.table).where(inArray(merchantId, stores)).run()
    db.delete(merchants).where(inArray(merchants.id, stores)).run()
    db.delete(merchantApplications).where(eq(merchantApplications.userId, id)).run()
  },
})
