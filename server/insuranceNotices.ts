import { and, eq } from 'drizzle-orm'
import { db } from './database'
import { insuranceNotices as notices } from './tables'
import { stamp } from './time'

/** What the operator's staff read when a rider needs a riding accident policy, or needs it no more: `type` 1 for an order, 2 for a ride. */

type Type = 1 | 2

export const insure = (lbInsureType: Type, recordId: string) =>
  db.insert(notices).values({ lbInsureType, recordId }).onConflictDoNothing().run()

/** A policy that nobody has taken out yet needs no cancelling. */
export function cancelPolicy(type: Type, recordId: string) {
  const isTaken = and(eq(notices.lbInsureType, type), eq(notices.recordId, recordId), eq(notices.lbInsureCode, 1))
  db.delete(notices).where(and(isTaken, eq(notices.lbInsureStatus, 1))).run()
  db.update(notices).set({ lbInsureCode: 2, createTime: stamp() }).where(isTaken).run()
}
