import { and, eq, sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { outcome } from '../../tests/support/undone'
import { cancelForm, cancelrelease, formPay, Signin } from '../../src/api/activity'
import { newDate } from '../../src/shared/newDate'
import { db } from '../database'
import { platform } from '../ledger'
import { people, seed, trips } from '../seed'
import { ledger, signUps } from '../tables'
import { happenAt, hour } from '../time'
import { rideBy } from '.'
import { signUpMoves, stepSignUp } from './moves'
import { settleSignUp, signUpStatus as at } from './signUps'

beforeAll(seed)

type Who = typeof signUpMoves[number]['who']
type Request = typeof signUpMoves[number]['by']

/** The rider's place in a ride that costs 68 yuan, 5 for the platform and 10 for a policy. */
const ridersPlace = and(eq(signUps.activityId, trips.full), eq(signUps.userId, people.rider))

function start(status: number) {
  const feeHeld = [at.paid, at.checkedIn, at.forfeited].some(held => held === status)
  const signUp = db.update(signUps).set({ status, feeHeld }).where(ridersPlace).returning().get()
  settleSignUp(signUp)
  return signUp.id
}

/** So many hours before the departure; below 0 after it. */
const take = (id: string, who: Who, by: Request, hours: number) =>
  happenAt(new Date(newDate(rideBy(trips.full).setoutTime).getTime() - hours * hour), () => stepSignUp(id, who, by, { payType: '3' }, by === formPay ? 83 : 0))

const tried = (status: number, who: Who, by: Request, hours: number) => outcome(() => take(start(status), who, by, hours).status)

const all = Object.values(at)
const { unpaid, paid, checkedIn, refunded, forfeited, feeReturned } = at

test.each<[string, Who, Request, number, Record<number, number>]>([
  ['pays', 'rider', formPay, 1, { [unpaid]: paid }],
  ['comes', 'rider', Signin, 2, { [paid]: checkedIn }],
  ['comes on the way', 'rider', Signin, -8, { [paid]: checkedIn }],
  ['cancels in time', 'rider', cancelForm, 24, { [paid]: refunded, [checkedIn]: refunded }],
  ['cancels late', 'rider', cancelForm, 23.9, { [paid]: forfeited, [checkedIn]: forfeited }],
  ['calls it off', 'organiser', cancelrelease, 0.1, { [paid]: refunded, [checkedIn]: refunded, [forfeited]: refunded }],
  ['calls it off on the way', 'organiser', cancelrelease, 0, { [paid]: feeReturned, [checkedIn]: feeReturned, [forfeited]: feeReturned }],
  ['lets the ride end', 'market', 'ride over', -9, { [paid]: paid, [checkedIn]: checkedIn, [forfeited]: forfeited }],
])('%s: the %s alone, and only from there', (_, who, by, hours, allowed) => {
  expect(all.map(status => [status, tried(status, who, by, hours)])).toEqual(all.map(status => [status, allowed[status] ?? 506]))
  expect(new Set(all.map(status => tried(status, who === 'rider' ? 'organiser' : 'rider', by, hours)))).toEqual(new Set([500]))
})

test.each<[string, number, Request, number, number]>([
  ['pays after the departure', unpaid, formPay, 0, 500],
  ['comes too early', paid, Signin, 2.1, 300],
  ['comes when all is over', paid, Signin, -9, 300],
  ['cancels after the departure', paid, cancelForm, 0, 500],
])('a rider who %s is refused', (_, status, by, hours, code) => expect(tried(status, 'rider', by, hours)).toBe(code))

const pay: [Who, Request, number] = ['rider', formPay, 99]
const end: [Who, Request, number] = ['market', 'ride over', -9]

/** What the rider has paid in the end, what the organiser and the platform have of it. */
test.each<[string, [Who, Request, number][], [cost: number, held: number, free: number, platform: number]]>([
  ['a ride to come', [pay], [83, 68, 0, 15]],
  ['a ride that is over', [pay, end], [83, 0, 68, 15]],
  ['cancelled 30 hours before', [pay, ['rider', cancelForm, 30]], [5, 0, 0, 5]],
  ['cancelled 10 hours before', [pay, ['rider', cancelForm, 10]], [83, 68, 0, 15]],
  ['cancelled 10 hours before, and over', [pay, ['rider', cancelForm, 10], end], [83, 0, 68, 15]],
  ['called off before', [pay, ['organiser', cancelrelease, 1]], [5, 0, 0, 5]],
  ['called off on the way', [pay, ['rider', Signin, 1], ['organiser', cancelrelease, -1]], [15, 0, 0, 15]],
  ['cancelled late, then called off', [pay, ['rider', cancelForm, 10], ['organiser', cancelrelease, 1]], [5, 0, 0, 5]],
])('the money of %s adds up', (_, steps, shares) => {
  const id = start(unpaid)
  for (const step of steps) take(id, ...step)
  const sum = (those = sql`TRUE`) => db.select({ yuan: sql`total(${ledger.amount})`.mapWith(ledger.amount) }).from(ledger)
    .where(and(eq(ledger.kind, 'signUp'), eq(ledger.recordId, id), those)).get()!.yuan
  const organisers = eq(ledger.wallet, people.merchantA)
  expect([sum(), sum(and(organisers, ledger.held)), sum(and(organisers, sql`NOT ${ledger.held}`)), sum(eq(ledger.wallet, platform))]).toEqual(shares)
})
