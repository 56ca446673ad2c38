import type { BookingData, RidingGear } from '../../api/order'
import { wholeFen } from '../money'

/**
 * What a rental costs, in yuan: the pages show it, the back end computes it again by the same functions. Every amount is
 * rounded to two decimals already; show it with `toFixed(2)`.
 */

/** What a reply leaves out costs nothing. */
const rounded = (yuan: number) => wholeFen(yuan) || 0

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0)

// --- time: a day has 24 hours, and six billed hours are a day ----------------------------------------------------------

const hour = 3_600_000
const day = 24 * hour

/** What is billed of a period. `hours` is missing where its text names none. */
interface Duration {
  days: number
  hours?: number
}

/** Less than a day costs a day. */
export function durationOf(begin: Date, end: Date): Duration {
  const span = end.getTime() - begin.getTime()
  const days = Math.floor(span / day)
  if (days < 1) return { days: 1 }
  if (span % day === 0) return { days }
  const hours = Math.round(span % day / hour)
  return hours < 6 ? { days, hours } : { days: days + 1 }
}

/** A relet of less than a day is billed by the hour. */
function reletDuration(begin: Date, end: Date): Duration {
  const span = end.getTime() - begin.getTime()
  if (span >= day) return durationOf(begin, end)
  const hours = Math.max(Math.round(span / hour), 1)
  return hours < 6 ? { days: 0, hours } : { days: 1 }
}

export const durationText = ({ days, hours }: Duration) => hours === undefined ? `${days}天` : `${days}天 ${hours}小时`

/** Counts calendar dates, whatever the clock was put forward or back between them. */
const dateNumber = (time: Date) => Date.UTC(time.getFullYear(), time.getMonth(), time.getDate()) / day

/** Insurances are paid for each calendar date, the first and the last included. */
const insuredDays = (begin: Date, end: Date) => dateNumber(end) - dateNumber(begin) + 1

/** From today on, or earlier: too late for the policies that need a day's notice. */
export const beginsToday = (begin: Date, now = new Date()) => dateNumber(begin) <= dateNumber(now)

// --- long rent -------------------------------------------------------------------------------------------------------

/** The share of the rent that is paid. The tiers, in tenths of it, begin at 7, 14, 21 and 28 days. */
const longRentFactor = (days: number, tiers: number[]) => 0.1 * (tiers.slice(0, Math.floor(days / 7)).at(-1) ?? 10)

/** In tenths, as people say it: 8.5 折. 10 is none. */
const discountOf = (factor: number) => Math.round(Number(factor.toFixed(2)) * 100) / 10

/** What a rental of so many days has; 0 is none. */
export const longRentDiscount = (days: number, tiers: number[]) => discountOf(longRentFactor(days, tiers)) % 10

const costOf = ({ days, hours = 0 }: Duration, perDay: number) => rounded(days * perDay + perDay / 6 * hours)

// --- booking ---------------------------------------------------------------------------------------------------------

/** The insurances under their names in an order request, each with its daily price in the booking data. */
export const insurancePrices = {
  ifRidingInsurance: 'vehicleAccident',
  ifCarDamageInsurance: 'vehicleInsurance',
  ifThreeInsurance: 'vehicleQuid',
  ifDaoqiangInsurance: 'vehicleQiang',
} as const

export type Insurance = keyof typeof insurancePrices

/** As riders choose them. */
export const insuranceLabels: Record<Insurance, string> = {
  ifRidingInsurance: '骑行意外险', ifCarDamageInsurance: '摔车保障', ifThreeInsurance: '第三者险', ifDaoqiangInsurance: '盗抢险',
}

export interface Booking {
  begin: Date
  end: Date
  gear: Pick<RidingGear, 'lb_riding_equipment_rent'>[]
  /** Copies of the insurances that are bought. */
  copies: Partial<Record<Insurance, number>>
}

type Prices = Pick<BookingData, 'vehicleDailyRent' | 'lbIfDiscounts' | 'lbVehicleProportions' | 'vehicleDeposit'
  | 'vehicleIllegalDeposit' | 'vehicleServiceCharge' | 'userDeposit' | typeof insurancePrices[Insurance]>

export function bookingBill(prices: Prices, { begin, end, gear, copies }: Booking) {
  const { vehicleDailyRent, vehicleDeposit, vehicleIllegalDeposit, vehicleServiceCharge } = prices
  const duration = durationOf(begin, end)
  const factor = prices.lbIfDiscounts === 2
    ? longRentFactor(duration.days, prices.lbVehicleProportions.map(({ lbProportion }) => lbProportion))
    : 1
  const gearRents = gear.map(item => item.lb_riding_equipment_rent)
  const rentWithGear = costOf(duration, vehicleDailyRent * factor + sum(gearRents))
  const premium = (name: Insurance) => rounded((copies[name] ?? 0) * prices[insurancePrices[name]] * insuredDays(begin, end))
  const premiums: Record<Insurance, number> = {
    ifRidingInsurance: premium('ifRidingInsurance'),
    ifCarDamageInsurance: premium('ifCarDamageInsurance'),
    ifThreeInsurance: premium('ifThreeInsurance'),
    ifDaoqiangInsurance: premium('ifDaoqiangInsurance'),
  }
  const total = rounded(sum([rentWithGear, vehicleDeposit, vehicleIllegalDeposit, vehicleServiceCharge, ...Object.values(premiums)]))
  return {
    duration,
    discount: discountOf(factor),
    rent: costOf(duration, vehicleDailyRent * factor),
    /** Rounded once: the rent and the items of `gear` may add up to a fen more or less. */
    rentWithGear,
    gear: gearRents.map(rent => costOf(duration, rent)),
    premiums,
    total,
    /** The violation deposit that is still held from an earlier order serves for this one. */
    toPay: prices.userDeposit ? rounded(total - vehicleIllegalDeposit) : total,
  }
}

// --- an order that is there already ----------------------------------------------------------------------------------

/** What belongs to an order: rent, each piece of gear, each insurance with all its copies. */
interface Parts {
  rent: number
  gear: number[]
  insurances: number[]
}

const partsFor = (perDay: Parts, duration: Duration, factor: number, days: number): Parts => ({
  rent: costOf(duration, perDay.rent * factor),
  gear: perDay.gear.map(rent => costOf(duration, rent)),
  insurances: perDay.insurances.map(price => rounded(price * days)),
})

const withTotal = (parts: Parts) => ({ ...parts, total: rounded(sum([parts.rent, ...parts.gear, ...parts.insurances])) })

interface Period {
  begin: Date
  end: Date
}

/** `before` is the order's length until now: both together reach a tier. The date on which it ended is insured already. */
export function reletBill(perDay: Parts, { begin, end }: Period, tiers: number[], before: { day: number; hour: number }) {
  const duration = reletDuration(begin, end)
  const { days, hours = 0 } = duration
  const anotherDay = hours > 0 && hours + before.hour >= 6 ? 1 : 0
  const factor = longRentFactor(days + before.day + anotherDay, tiers)
  const moreInsuredDays = insuredDays(begin, new Date(end.getTime() - 1)) - 1
  return { ...withTotal(partsFor(perDay, duration, factor, moreInsuredDays)), duration, discount: discountOf(factor), moreInsuredDays }
}

/**
 * What another period costs more than was paid; below 0 is paid back. The same period costs the same, also where the owner
 * had made a price of his own. `tiers` are none where the vehicle gives no discount.
 */
export function changeBill(perDay: Parts, { begin, end }: Period, tiers: number[], paid: Parts & Period) {
  const duration = durationOf(begin, end)
  const isSame = Number(begin) === Number(paid.begin) && Number(end) === Number(paid.end)
  const cost = isSame ? paid : partsFor(perDay, duration, longRentFactor(duration.days, tiers), insuredDays(begin, end))
  const more = (amounts: number[], before: number[]) => amounts.map((amount, n) => rounded(amount - (before[n] ?? 0)))
  return withTotal({
    rent: rounded(cost.rent - paid.rent),
    gear: more(cost.gear, paid.gear),
    insurances: more(cost.insurances, paid.insurances),
  })
}
