import { eq } from 'drizzle-orm'
import { db } from '../database'
import { insuranceNotices, orders } from '../tables'
import { insert } from './tools'

/** What the staff have done until today; what is left to do comes by itself. */
export function seedInsurance() {
  const insured = db.select().from(orders).where(eq(orders.lbIfRidingInsurance, 2)).all()
  insert(insuranceNotices, insured.filter(({ lbStatus }) => lbStatus === 11)
    .map(({ id, createTime }) => ({ recordId: id, lbInsureStatus: 2, createTime })))
}
