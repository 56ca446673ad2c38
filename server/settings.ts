import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { operatorOf } from '../src/shared/operator'

/** Settings of the local back end, from the environment. */
const { env } = process

export const settings = {
  port: Number(env.PORT ?? 8080),
  /** Everything that outlives a restart: the database, the uploads, the outbox of text messages. */
  dataFolder: resolve(env.DATA_FOLDER ?? (env.VITEST ? join(tmpdir(), `market-test-${process.pid}`) : 'data')),
  /** A test keeps its data to itself, in memory. */
  inMemory: env.VITEST !== undefined,
  /** Requests without a session act as this user, as the app does when it is built with the same setting. */
  testUserId: env.VITE_ENV && env.VITE_ENV !== 'prod' ? env.VITE_TEST_USER_ID : undefined,
  /** What the recognition makes of uploaded papers: "unreadable", "otherName", "otherNumber"; as a rule they are the rider's own. */
  papers: env.PAPERS,
  /** What becomes of a published vehicle: "refused", or its "licence" counts as unclear; as a rule it is approved. */
  vehicleReview: env.VEHICLE_REVIEW,
  /** What becomes of a withdrawal: "refused"; as a rule it is paid out. */
  payouts: env.PAYOUTS,
  /** What the staff say to a new circle, and to whoever wants to own one: "refused"; as a rule they agree. */
  circleReview: env.CIRCLE_REVIEW,
  /** What the staff say to a new merchant: "refused", or the grade "A" or "B"; as a rule it begins with C. */
  merchantReview: env.MERCHANT_REVIEW,
  /** What becomes of an application to be an area partner: "refused"; as a rule it is approved. */
  partnerReview: env.PARTNER_REVIEW,
  /** What the mall says to buyers who want their money back: "refused"; as a rule it agrees. */
  mallRefunds: env.MALL_REFUNDS,
  /** Who runs the market, as the agreements name it. */
  operator: {
    ...operatorOf(env),
    /** Since when the agreements hold */
    since: env.AGREEMENTS_SINCE ?? '2026年1月1日',
  },
}
