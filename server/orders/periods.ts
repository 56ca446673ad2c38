import { and, eq, inArray, ne } from 'drizzle-orm'
import { newDate } from '../../src/shared/newDate'
import { changeBill, durationOf, durationText, longRentDiscount, reletBill } from '../../src/shared/orders/rentalPrice'
import { db } from '../database'
import { refuse } from '../refusal'
import { byId } from '../rows'
import { newId, notRentTimes, orders, vehicles, type AskedPeriod, type Order } from '../tables'
import { stamp } from '../time'
import { tiersOf } from '../vehicles/terms'
import { insurancesOf } from './insurances'
import { askedOf, live } from './statuses'

/** A period as the records hold it. */
interface Period {
  begin: string
  end: string
}

/** What a phone has sent as a time, to the minute. */
export function timeIn(text = '') {
  if (!/:00$/.test(text) || stamp(newDate(text)) !== text) refuse('请选择正确的时间')
  return text
}

export const toMinute = (time: string) => time.slice(0, 16)

/**
 * When somebody has a motorcycle within a period: the owner has blocked it, or a tenant has paid for it; days that were asked
 * for count as taken. An order or a block that is to be changed is no obstacle to itself.
 */
function taken(vehicleId: string, { begin, end }: Period, itself = '') {
  const blocked = db.select({ begin: notRentTimes.lbNotRentStartTime, end: notRentTimes.lbNotRentEndTime }).from(notRentTimes)
    .where(and(eq(notRentTimes.lbVehicleId, vehicleId), ne(notRentTimes.id, itself))).all()
  const { lbStatus, lbCollectionTime, lbReturnTime, askedPeriod } = orders
  const rented = db.select({ lbStatus, lbCollectionTime, lbReturnTime, askedPeriod }).from(orders)
    .where(and(eq(orders.lbVehicleId, vehicleId), inArray(orders.lbStatus, live), ne(orders.id, itself))).all()
    .flatMap(order => {
      const asked = askedOf(order)
      return [{ begin: order.lbCollectionTime, end: order.lbReturnTime }, ...asked ? [{ begin: asked.lbStartTime, end: asked.lbEndTime }] : []]
    })
  return [...blocked.map(period => ({ ...period, by: 'owner' as const })), ...rented.map(period => ({ ...period, by: 'tenant' as const }))]
    .filter(other => other.begin < end && begin < other.end)
}

export const takenBy = (...which: Parameters<typeof taken>) => taken(...which)[0]?.by

/** From now on, in order. What follows without a gap is one period. */
export function takenTimes(vehicleId: string) {
  const united: Period[] = []
  for (const { begin, end } of taken(vehicleId, { begin: stamp(), end: '9999' }).sort((one, other) => one.begin < other.begin ? -1 : 1)) {
    const last = united.at(-1)
    if (!last || last.end < begin) united.push({ begin, end })
    else if (last.end < end) last.end = end
  }
  return united
}

/** Refuses with 789 a period that can't be rented. */
export function checkFree(vehicleId: string, period: Period, orderId?: string) {
  if (takenBy(vehicleId, period, orderId)) refuse('该时间段车辆不可租，请重新选择', 789)
}

const dates = ({ begin, end }: Period) => ({ begin: newDate(begin), end: newDate(end) })

/** The long-rent tiers that hold for a motorcycle: four or none. */
export const tiersFor = (vehicleId: string) =>
  byId(vehicles, vehicleId)?.lbIfDiscounts === 2 ? tiersOf(vehicleId).map(({ lbProportion }) => lbProportion) : []

/** As an order keeps it, whatever the owner gives later. */
export const longRentOf = (vehicleId: string, { begin, end }: Period) =>
  longRentDiscount(durationOf(newDate(begin), newDate(end)).days, tiersFor(vehicleId))

const perDay = (order: Order) => ({
  rent: order.lbVehicleRent,
  gear: order.equipments.map(item => item.lb_riding_equipment_rent),
  insurances: insurancesOf(order).map(insurance => insurance.perDay),
})

/** The length of an order in whole days and hours. */
export function lengthOf(order: Order) {
  const hours = Math.floor((newDate(order.lbReturnTime).getTime() - newDate(order.lbCollectionTime).getTime()) / 3_600_000)
  return { day: Math.floor(hours / 24), hour: hours % 24 }
}

function asked({ begin, end }: Period, bill: AskedPeriod['bill'], lbUpdateTime: string): AskedPeriod {
  const { rent, gear, insurances, total } = bill
  return {
    no: newId(), lbStartTime: begin, lbEndTime: end, lbUpdateTime, lbType: total < 0 ? 1 : 2, lbMoney: Math.abs(total),
    bill: { rent, gear, insurances, total },
  }
}

export function relet(order: Order, end: string) {
  const period = { begin: order.lbReturnTime, end }
  if (end <= period.begin) refuse('结束时间应大于开始时间')
  const bill = reletBill(perDay(order), dates(period), tiersFor(order.lbVehicleId), lengthOf(order))
  return asked(period, bill, durationText(bill.duration))
}

export function otherPeriod(order: Order, period: Period) {
  if (period.end < period.begin) refuse('结束时间应大于开始时间')
  const paid = {
    ...dates({ begin: order.lbCollectionTime, end: order.lbReturnTime }),
    rent: order.lbVehicleSumRent, gear: order.equipments.map(item => item.lb_equipment_money),
    insurances: insurancesOf(order).map(({ premium }) => premium),
  }
  const { begin, end } = dates(period)
  const bill = changeBill(perDay(order), { begin, end }, tiersFor(order.lbVehicleId), paid)
  return asked(period, bill, durationText(durationOf(begin, end)))
}
