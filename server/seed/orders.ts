import { eq, lt } from 'drizzle-orm'
import { orderEvaluate } from '../../src/api/activity'
import {
  againPay, applyForReletMakeUpMoney, carOwnerConsentRelet, carOwnerRefuseRelet, consentChangePrice, consentOrder, makeUpMoney,
  ownerConsentReturnVehicle, ownerConsentUpdateTime, ownerRefuseUpdateTime, proposerChangePrice, proposerIllegalDeposit, refuseOrder,
  rentVehicleCance, repulseChangePrice, retreatIllegalDeposit, takeVehicleConfirmorderId, tenantCancelOrderGiveCarOwne, tenantReturnVehicle,
} from '../../src/api/order'
import { renterChangeTime } from '../../src/api/user'
import { newDate } from '../../src/shared/newDate'
import { orderStatus as at } from '../../src/shared/orders/orderStatus'
import { db, together } from '../database'
import type { Given } from '../moves'
import { settleOrder } from '../orders/money'
import type { moves } from '../orders/moves'
import { otherPeriod, relet } from '../orders/periods'
import { contentsOf } from '../orders/placing'
import { moveFor, orderBy, step } from '../orders/step'
import { byId } from '../rows'
import { orders, systemMessages, users, type Order } from '../tables'
import { fromNow, happenAt, hour, stamp } from '../time'
import { vehicleBy } from '../vehicles'
import { gearOf } from '../vehicles/terms'
import { evaluatedRides, rideId } from './opinions'
import { people, type Person } from './people'
import { day, insert, pictures } from './tools'

type Row = typeof moves[number]

/** A step, so many minutes after the order was placed, the motorcycle picked up or due back. */
type Event = [since: 'placed' | 'begin' | 'end', minutes: number, who: Row['who'], by: Row['by'], given?: Given]

const photos = { oldMileageNum: '6200', oldMileageNumImg: pictures('scene-4') }
const seen = { returnMileageNum: '6480', lbOwnerMileageImg: pictures('scene-4', 'scene-6'), status: '1' }

const askPrice: Event = ['placed', 5, 'tenant', proposerChangePrice]
const pay: Event = ['placed', 10, 'tenant', againPay]
const accepted: Event[] = [pay, ['placed', 30, 'owner', consentOrder]]
const askPeriod: Event[] = [...accepted, ['placed', 60, 'tenant', renterChangeTime]]
const out: Event[] = [...accepted, ['begin', 5, 'tenant', takeVehicleConfirmorderId, photos]]
const askRelet: Event[] = [...out, ['begin', 600, 'tenant', applyForReletMakeUpMoney]]
const back: Event[] = [...out, ['end', 10, 'tenant', tenantReturnVehicle]]
const returned: Event[] = [...back, ['end', 45, 'owner', ownerConsentReturnVehicle, seen]]
const late: Event[] = [...out, ['end', 200, 'tenant', tenantReturnVehicle], ['end', 240, 'owner', ownerConsentReturnVehicle, { ...seen, status: '0' }]]
const asked: Event[] = [...returned, ['end', 600, 'tenant', proposerIllegalDeposit]]

/** How an order gets to a status. */
const roads: Record<number, Event[]> = {
  [at.unpaid]: [],
  [at.priceAsked]: [askPrice],
  [at.priceSet]: [askPrice, ['placed', 8, 'owner', consentChangePrice, { rentMoney: '300' }]],
  [at.priceRefused]: [askPrice, ['placed', 8, 'owner', repulseChangePrice]],
  [at.timedOut]: [['placed', 1440, 'market', 'time']],
  [at.paid]: [pay],
  [at.refused]: [pay, ['placed', 25, 'owner', refuseOrder]],
  [at.accepted]: accepted,
  [at.periodAsked]: askPeriod,
  [at.periodAgreed]: [...askPeriod, ['placed', 70, 'owner', ownerConsentUpdateTime]],
  [at.periodRefused]: [...askPeriod, ['placed', 70, 'owner', ownerRefuseUpdateTime]],
  [at.cancellationAsked]: [...accepted, ['placed', 80, 'tenant', tenantCancelOrderGiveCarOwne]],
  [at.cancelled]: [...accepted, ['placed', 80, 'tenant', rentVehicleCance]],
  [at.running]: out,
  [at.reletAsked]: askRelet,
  [at.reletAgreed]: [...askRelet, ['begin', 620, 'owner', carOwnerConsentRelet]],
  [at.reletRefused]: [...askRelet, ['begin', 620, 'owner', carOwnerRefuseRelet]],
  [at.returnDeclared]: back,
  [at.makeUpDue]: late,
  [at.makeUpPaid]: [...late, ['end', 300, 'tenant', makeUpMoney]],
  [at.depositHeld]: [...back, ['end', 45, 'owner', ownerConsentReturnVehicle, { ...seen, type: '1' }]],
  [at.violationDepositHeld]: returned,
  [at.violationDepositAsked]: asked,
  [at.completed]: [...asked, ['end', 2000, 'owner', retreatIllegalDeposit]],
}

/** The owner's seeded order that stands there; the rider is the tenant where somebody can well be in several at once. */
export const orderIn = (status: number) => String(3000 + status)

interface Rental {
  status: number
  tenant: Person
  vehicle: string
  /** First day, counted from today, and length */
  from: number
  days: number
  /** Pieces of the vehicle's riding gear */
  gear?: number
  insured?: true
  /** Days that a relet adds, or that a changed period has more */
  more?: number
  said?: string
}

/** Over before the others began; the deposit of the last one serves for the first of the others. */
const earlier: Rental[] = [
  { status: 11, tenant: 'rider', vehicle: '2010', from: -48, days: 2 },
  { status: 11, tenant: 'rider', vehicle: '2003', from: -30, days: 3, gear: 1, insured: true, said: '爬坡有劲，载着行李也稳。老陈人很实在。' },
  { status: 11, tenant: 'nurse', vehicle: '2203', from: -13, days: 2 },
  { status: 11, tenant: 'courier', vehicle: '2009', from: -22, days: 2 },
  { status: 16, tenant: 'rider', vehicle: '2014', from: -15, days: 2 },
  // In merchantA's branch
  { status: 11, tenant: 'student', vehicle: '2051', from: -26, days: 3, gear: 1, said: '通州店离地铁近，取车十分钟。' },
  { status: 11, tenant: 'unsigned', vehicle: '2053', from: -19, days: 2, insured: true },
  { status: 11, tenant: 'banned', vehicle: '2053', from: -10, days: 4 },
  { status: 11, tenant: 'banned', vehicle: '2055', from: -5, days: 1 },
]

/** The owner has an order in every status: 3001 to 3025. */
const present: Rental[] = [
  { status: 8, tenant: 'rider', vehicle: '2027', from: 2, days: 2, gear: 2, insured: true },
  { status: 16, tenant: 'rider', vehicle: '2022', from: -3, days: 2 },
  { status: 17, tenant: 'rider', vehicle: '2027', from: -4, days: 2 },
  { status: 12, tenant: 'rider', vehicle: '2014', from: -9, days: 2 },
  { status: 13, tenant: 'rider', vehicle: '2009', from: -7, days: 1 },
  { status: 15, tenant: 'rider', vehicle: '2027', from: -20, days: 1 },
  { status: 21, tenant: 'mechanic', vehicle: '2022', from: -12, days: 2 },
  { status: 20, tenant: 'rider', vehicle: '2022', from: -7, days: 2 },
  { status: 22, tenant: 'photographer', vehicle: '2014', from: -5, days: 2 },
  { status: 10, tenant: 'mechanic', vehicle: '2002', from: -3, days: 2, gear: 1 },

  { status: 5, tenant: 'guide', vehicle: '2016', from: -3, days: 5, insured: true, more: 2 },
  { status: 6, tenant: 'photographer', vehicle: '2009', from: -2, days: 3, more: 1 },
  { status: 7, tenant: 'teacher', vehicle: '2003', from: -2, days: 4, more: 3 },
  { status: 9, tenant: 'rider', vehicle: '2010', from: -1, days: 3 },

  { status: 14, tenant: 'rider', vehicle: '2002', from: 4, days: 2 },
  { status: 18, tenant: 'collector', vehicle: '2002', from: 1, days: 2 },
  { status: 19, tenant: 'teacher', vehicle: '2022', from: 1, days: 2 },
  { status: 23, tenant: 'guide', vehicle: '2003', from: 6, days: 3, more: -1 },
  { status: 24, tenant: 'rider', vehicle: '2022', from: 8, days: 2, more: 1 },
  { status: 25, tenant: 'collector', vehicle: '2009', from: 9, days: 2, more: 2 },
  { status: 1, tenant: 'rider', vehicle: '2016', from: 8, days: 2 },
  { status: 2, tenant: 'rider', vehicle: '2027', from: 8, days: 1 },
  { status: 3, tenant: 'rider', vehicle: '2014', from: 9, days: 2 },
  { status: 4, tenant: 'rider', vehicle: '2002', from: 8, days: 2 },

]

const others: Rental[] = [
  { status: 8, tenant: 'photographer', vehicle: '2011', from: 3, days: 2 },
  { status: 14, tenant: 'nurse', vehicle: '2010', from: 13, days: 2 },
  { status: 14, tenant: 'photographer', vehicle: '2203', from: 9, days: 2 },
  { status: 9, tenant: 'student', vehicle: '2401', from: -2, days: 4 },
  { status: 9, tenant: 'banned', vehicle: '2051', from: -1, days: 3 },
  { status: 14, tenant: 'staff', vehicle: '2053', from: 3, days: 2 },
  { status: 16, tenant: 'staff', vehicle: '2054', from: -4, days: 2 },
]

const later = (time: string, minutes: number) => new Date(newDate(time).getTime() + minutes * 60_000)

interface Wish {
  who: Person
  vehicle: string
  begin: string
  end: string
  gear?: number
  insured?: boolean
}

/** Places an order as it was done then; `n` makes up its number. */
export function place(id: string, n: number, { who, vehicle, begin, end, gear = 0, insured }: Wish, since: Partial<Order> = {}) {
  const tenant = byId(users, people[who])!
  const contents = contentsOf(tenant, {
    vehicleId: vehicle, collectionTime: begin, returnTime: end, type: n % 2 ? '3' : '2', ridingEquipmentids: gearOf(vehicle).slice(0, gear).map(item => item.id).join(','),
    ...insured && { ifRidingInsurance: '2', ifRidingInsuranceNum: '1', ifCarDamageInsurance: '2', ifCarDamageInsuranceNum: '1' },
  })
  const lbOrderNo = `${begin.slice(0, 10).replaceAll('-', '')}${800123 + n * 7919}`
  insert(orders, [{ ...contents, id, lbOrderNo, ...since }])
  return orderBy(id)
}

/** Takes a step with all that comes before it: what is asked for ends `minutes` later than until now, and what is owed is paid. */
export const take = (id: string, who: Row['who'], by: Row['by'], given: Given = {}, minutes = 0) => together(() => {
  const order = orderBy(id)
  const end = stamp(later(order.lbReturnTime, minutes))
  const askedPeriod = by === applyForReletMakeUpMoney ? relet(order, end)
    : by === renterChangeTime ? otherPeriod(order, { begin: order.lbCollectionTime, end }) : order.askedPeriod
  if (askedPeriod !== order.askedPeriod) db.update(orders).set({ askedPeriod }).where(eq(orders.id, id)).run()
  const amount = moveFor(order, who, by).owed?.({ ...order, askedPeriod }) ?? 0
  return step(id, who, by, { ...given, no: askedPeriod?.no, payType: String(order.lbPayType) }, amount)
})

/** Rentals of earlier days, which `seedOpinions` has evaluated: only their end is written down. */
function seedRides() {
  evaluatedRides.forEach(({ vehicle, who, daysAgo }, n) => {
    const { lbRentDay, lbIfRentableVendibility } = vehicleBy(vehicle)
    const end = day(-daysAgo, '09:30')
    const begin = stamp(later(end, -(lbRentDay ?? 1) * 24 * 60)) // whole days, even when the clocks have changed
    const order = happenAt(later(begin, -3000), () => place(rideId(n), 100 + n, { who, vehicle, begin, end }, {
      lbStatus: at.completed, lbIllegalDepositType: 2, lbIfComment: 2, lbVehicleStatus: lbIfRentableVendibility === 2 ? 3 : null,
      lbOwnerRealityReturnTime: end, lbRenterVehicleMileage: 5000, lbRenterMileageImg: pictures('scene-4'),
      lbOwnerVehicleMileage: 5120, lbOwnerMileageImg: pictures('scene-4'),
    }))
    happenAt(later(begin, -2990), () => settleOrder({ ...order, lbStatus: at.paid, lbIllegalDepositType: 1 }, order.lbPracticalMoney, order))
    happenAt(later(end, 60), () => settleOrder(order, 0, order))
    const { earned, earnedTime, publisherPartnerId, tenantPartnerId } = order
    db.update(orders).set({ earned, earnedTime, publisherPartnerId, tenantPartnerId }).where(eq(orders.id, order.id)).run()
  })
}

/** An order until its return, which the result does: none is placed after that, or it would take the violation deposit over. */
function start({ status, tenant, vehicle, from, days, gear, insured, more = 0, said }: Rental, n: number, id: string) {
  // A cancellation costs something only on the last day before the pick-up.
  const begin = status === at.cancellationAsked ? `${fromNow(27 * hour).slice(0, 14)}00:00` : day(from, '09:30')
  const end = stamp(later(begin, days * 24 * 60))
  const placed = begin < stamp() ? later(begin, -3 * 24 * 60) : later(stamp(), -100 - n)
  happenAt(placed, () => place(id, n, { who: tenant, vehicle, begin, end, gear, insured }))

  const since = { placed: stamp(placed), begin, end }
  const evaluation: Event = ['end', 2100, 'tenant', orderEvaluate, {
    lbCount: said, lbEvaluateUrl: pictures('scene-2', 'scene-8'), lbBasicsCarCondition: '5', lbDriveExperience: '5', lbOwnerAttitude: '5',
  }]
  const events = [...roads[status] ?? accepted, ...said ? [evaluation] : []]
  const run = (isReturn: boolean) => {
    for (const [after, minutes, who, by, given] of events.filter(([after]) => (after === 'end') === isReturn)) {
      happenAt(later(since[after], minutes), () => take(id, who, by, { ...given, ...insured && { renterCarDamageImg: pictures('scene-6') } }, more * 24 * 60))
    }
  }
  run(false)
  // Nothing leads there any more.
  if (status === at.pickUpAsked) db.update(orders).set({ lbStatus: status }).where(eq(orders.id, id)).run()
  return () => run(true)
}

export function seedOrders() {
  seedRides()
  earlier.forEach((rental, n) => start(rental, n, n ? String(3050 + n) : orderIn(at.completed))())
  const returns = [
    ...present.map((rental, n) => start(rental, 10 + n, orderIn(rental.status))),
    ...others.map((rental, n) => start(rental, 40 + n, n ? String(3061 + n) : '1523409871236546561')),
  ]
  for (const bringBack of returns) bringBack()
  db.update(systemMessages).set({ lbMessageReadonly: 1 }).where(lt(systemMessages.createTime, fromNow(-hour))).run()
}
