import { and, eq, inArray, isNull, sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { fenOf } from '../../src/shared/money'
import { phone } from '../../tests/support/phone'
import { withdrawal } from '../../src/api/earnings'
import { sellCar } from '../../src/api/order'
import { orderStatus as at } from '../../src/shared/orders/orderStatus'
import { db } from '../database'
import { balance, platform } from '../ledger'
import { purchaseMoves, stepPurchase } from '../purchases/moves'
import { contentsOf, placePurchase } from '../purchases/placing'
import { Refusal } from '../refusal'
import { people, seed } from '../seed'
import { place, take } from '../seed/orders'
import { ledger, orders, users, vehicles, type Order } from '../tables'
import { happenAt, stamp } from '../time'
import { insurancesOf } from './insurances'
import { moves } from './moves'
import { cameToNothing } from './statuses'

beforeAll(seed)

/** The same "random" numbers in every run: a road that fails can be walked again. */
let state = 7
const random = () => { state = state * 48271 % 2147483647; return state / 2147483647 }
const whole = (below: number) => Math.floor(random() * below)
const one = <Item>(list: readonly Item[]) => list[whole(list.length)]!

/** Without a deposit through the port of 18.8 %, with a deposit and long-rent discounts, with gear and the owner's policies */
const bikes = ['2022', '2003', '2001']
const tenants = ['student', 'nurse', 'photographer', 'courier', 'teacher', 'guide', 'mechanic', 'merchantB', 'partner'] as const
const photo = '/pictures/scene-4.webp'

const isOver = ({ lbStatus }: Order) => lbStatus === at.completed || cameToNothing.includes(lbStatus)

/** What the rental costs in the end, by the record alone. */
function costOf(order: Order) {
  const premiums = insurancesOf(order).reduce((sum, { premium }) => sum + premium, 0)
  if (order.lbStatus === at.cancelled) return order.penalty === null ? 0 : order.penalty + premiums
  if (order.lbStatus !== at.completed) return 0
  const back = order.lbVehicleSale === 1 ? order.lbVehicleSumRent * (1 - order.lbDiscount! / 100) : 0
  const gear = order.equipments.reduce((sum, item) => sum + item.lb_equipment_money, 0)
  return order.lbVehicleSumRent + gear + premiums + order.lbVehicleServiceCharge + (order.lbIfOvertimeOutrangeMoney ?? 0) - back
}

function check(order: Order) {
  const purses = db.select({ wallet: ledger.wallet, held: ledger.held, fen: sql<number>`sum(${ledger.amount})` }).from(ledger)
    .where(and(eq(ledger.kind, 'order'), eq(ledger.recordId, order.id))).groupBy(ledger.wallet, ledger.held).all().filter(({ fen }) => fen)
  expect(purses.filter(({ held }) => held)).toEqual([])
  const earners = [platform, order.earnerId, order.publisherPartnerId, order.tenantPartnerId]
  expect(purses.filter(({ wallet }) => !earners.includes(wallet))).toEqual([])
  expect(purses.find(({ wallet }) => wallet === order.earnerId)?.fen ?? 0).toBe(fenOf(order.earned ?? 0))
  // Rent and gear are rounded together, which can be a fen
  expect(Math.abs(purses.reduce((sum, { fen }) => sum + fen, 0) - costOf(order) * 100)).toBeLessThan(1.5)
}

/** Nothing when it is refused. */
function attempt<Result>(work: () => Result) {
  try {
    return work()
  } catch (error) {
    if (error instanceof Refusal) return undefined
    throw error
  }
}

/** Somebody buys a motorcycle, or nearly. */
function buy(vehicle: string) {
  db.update(vehicles).set({ lbIfReserve: 1, lbIsShelf: 1 }).where(eq(vehicles.id, vehicle)).run()
  let purchase = placePurchase(contentsOf(people[one(tenants)], vehicle), 2 + whole(2))
  const next = () => purchaseMoves.filter(({ from, to }) => to && from.includes(purchase.lbStatus))
  while (next().length) {
    const { who, by, owed } = one(next())
    purchase = attempt(() => stepPurchase(purchase.id, who, by, { payType: String(purchase.lbPayType) }, owed?.(purchase))) ?? purchase
  }
}

const earners = [people.owner, people.merchantA]
const channels = ['wxpay', 'alipay'] as const
const purse = (wallet: string, paidBy: typeof channels[number]) => balance({ wallet, earning: 'owner', paidBy })

/** An owner asks for money on two phones at once, perhaps more than there is, while the last tenant is promised some of it back. */
async function withdrawTwice(phones: Awaited<ReturnType<typeof phone>>[], wallet: string, orderId: string) {
  const n = whole(2)
  const before = purse(wallet, channels[n]!)
  const amount = (before * one([0.3, 0.6, 1])).toFixed(2)
  const replies = await Promise.all([
    ...phones.map(ask => ask(withdrawal, { userId: wallet, amount, waystate: n + 2 })), phones[0]!(sellCar, { orderId }),
  ])
  for (const paidBy of channels) expect(purse(wallet, paidBy)).toBeGreaterThanOrEqual(0)
  return replies.slice(0, 2).filter(({ code }) => code === 200).length
}

test('after a thousand random rentals, with sales and withdrawals among them, every fen is where it belongs, and no purse was ever below nothing', async () => {
  db.update(users).set({ lbAppOpenid: users.id, lbAlipayId: users.id }).where(inArray(users.id, earners)).run()
  const phones = await Promise.all(earners.map(id => Promise.all([phone(id), phone(id)])))
  const paidOut = [0, 0, 0]
  let time = new Date(2091, 0, 1, 9).getTime()
  const now = () => new Date(time)
  const later = (hours: number) => stamp(new Date(time + hours * 3_600_000))
  const ends: Record<number, number> = {}
  for (let road = 0; road < 1000; road++) {
    if (road % 8 === 4) buy(one(bikes))
    db.update(vehicles).set({ lbIfReserve: 1, lbIsShelf: 1 }).where(inArray(vehicles.id, bikes)).run()
    const hours = 1 + whole(90)
    const wish = {
      who: one(tenants), vehicle: one(bikes), begin: later(hours), end: later(hours + 48 + whole(200)),
      gear: whole(3), insured: hours > 24 && random() < 0.5,
    }
    let order = happenAt(now(), () => place(`road${road}`, 1000 + road, wish))
    for (let steps = 0; !isOver(order) && steps < 60; steps++) {
      time += whole(6) * 1_800_000
      const { id, lbStatus, lbCollectionTime } = order
      // Its violation deposit then serves for the tenant's next order.
      if (lbStatus === at.violationDepositHeld && random() < 0.3) break
      const isLate = lbCollectionTime < stamp(now())
      // At first anybody tries anything, in the end only what leads on. Most people rent what they have ordered.
      const isWild = steps < 10 && random() < 0.3
      const possible = moves.filter(({ from, who, by, to = 0 }) =>
        (who === 'market' ? from.includes(lbStatus) && (by === 'time' ? isLate : by === 'vehicle sold' && random() < 0.1) : isWild || from.includes(lbStatus))
        && (!cameToNothing.includes(to) || random() < 0.2))
      if (!possible.length) continue
      const { who, by } = one(possible)
      const given = {
        rentMoney: String(1 + whole(90000) / 100), oldMileageNum: '6200', oldMileageNumImg: photo, lbCount: '好骑',
        returnMileageNum: String(6000 + whole(5000)), lbOwnerMileageImg: photo, status: String(whole(2)), type: random() < 0.3 ? '1' : undefined,
      }
      order = attempt(() => happenAt(now(), () => take(id, who, by, given, whole(200) * 30))) ?? order
    }
    ends[order.lbStatus] = (ends[order.lbStatus] ?? 0) + 1
    if (isOver(order)) check(order)
    const n = earners.indexOf(order.earnerId)
    if (road % 8 === 0) paidOut[await withdrawTwice(phones[n]!, order.earnerId, order.id)]!++
  }
  for (const status of [at.completed, at.cancelled, at.timedOut, at.refused]) expect(ends[status]).toBeGreaterThan(3)
  expect(Math.min(...paidOut)).toBeGreaterThan(0)
  // What later orders have done to earlier ones
  db.select().from(orders).all().filter(isOver).forEach(check)
  // What came in is what all wallets hold and what went out.
  expect(db.select({ fen: sql`sum(${ledger.amount})` }).from(ledger).where(isNull(ledger.channel)).get()).toEqual({ fen: 0 })
}, 60_000)
