import { expect, test } from 'vitest'
import { newDate } from '../newDate'
import { beginsToday, bookingBill, changeBill, durationOf, durationText, reletBill, type Booking } from './rentalPrice'

/** Worked out by hand. Without a year it is 2026, whose February has 28 days. */

const at = (text: string) => newDate(text.length > 11 ? text : `2026-${text}`)
const period = (begin: string, end: string) => ({ begin: at(begin), end: at(end) })

const prices = {
  vehicleDailyRent: 120, lbIfDiscounts: 1, lbVehicleProportions: [9, 8.5, 8, 7].map(lbProportion => ({ lbProportion })),
  vehicleDeposit: 0, vehicleIllegalDeposit: 0, vehicleServiceCharge: 0, userDeposit: 0,
  vehicleAccident: 10, vehicleInsurance: 15, vehicleQuid: 0, vehicleQiang: 0,
}
const bill = (begin: string, end: string, { gear = [], copies = {} }: Partial<Booking> = {}, more: Partial<typeof prices> = {}) =>
  bookingBill({ ...prices, ...more }, { ...period(begin, end), gear, copies })
const gear = (...rents: number[]) => rents.map(rent => ({ lb_riding_equipment_rent: rent }))

test.each([
  // begin, end, text, rent at 120 a day, insured dates
  ['06-01 10:00', '06-01 10:00', '1天', '120.00', 1],
  ['06-01 10:00', '06-01 23:59', '1天', '120.00', 1],
  ['06-01 22:00', '06-02 00:00', '1天', '120.00', 2],
  ['06-01 10:00', '06-02 09:59', '1天', '120.00', 2],
  ['06-01 23:30', '06-02 23:30', '1天', '120.00', 2],
  ['06-01 10:00', '06-02 10:29', '1天 0小时', '120.00', 2],
  ['06-01 10:00', '06-02 10:30', '1天 1小时', '140.00', 2],
  ['06-01 10:00', '06-03 10:00', '2天', '240.00', 3],
  ['06-01 10:00', '06-03 14:20', '2天 4小时', '320.00', 3],
  ['06-01 10:00', '06-03 15:29', '2天 5小时', '340.00', 3],
  ['06-01 10:00', '06-03 15:30', '3天', '360.00', 3],
  ['02-28 20:00', '03-01 08:00', '1天', '120.00', 2],
  ['2028-02-28 20:00', '2028-03-01 20:00', '2天', '240.00', 3],
  ['12-31 23:00', '2027-01-01 23:00', '1天', '120.00', 2],
  ['12-30 00:00', '2027-01-02 00:00', '3天', '360.00', 4],
])('from %s to %s is %s: %s yuan, insured for %i dates', (begin, end, text, rent, dates) => {
  const { duration, rent: paid, premiums } = bill(begin, end, { copies: { ifRidingInsurance: 1 } })
  expect([durationText(duration), paid.toFixed(2), premiums.ifRidingInsurance]).toEqual([text, rent, 10 * dates])
})

test.each([
  // days and hours, discount, rent at 100 a day
  [6, 5, 10, '683.33'], [7, 0, 9, '630.00'], [13, 5, 9, '1245.00'], [14, 0, 8.5, '1190.00'], [20, 5, 8.5, '1770.83'],
  [21, 0, 8, '1680.00'], [27, 5, 8, '2226.67'], [28, 0, 7, '1960.00'], [90, 0, 7, '6300.00'],
])('%i days %i hours: discount %d, rent %s', (days, hours, discount, rent) => {
  const end = new Date(2026, 0, 1 + days, 8 + hours)
  const booking = { begin: new Date(2026, 0, 1, 8), end, gear: [], copies: {} }
  const found = bookingBill({ ...prices, vehicleDailyRent: 100, lbIfDiscounts: 2 }, booking)
  expect([found.discount, found.rent.toFixed(2)]).toEqual([discount, rent])
  expect(bookingBill({ ...prices, vehicleDailyRent: 100 }, booking).discount).toBe(10)
})

test('a discount reads as its owner typed it, and a missing tier is the one before it', () => {
  const shown = (...tiers: number[]) => bill('06-01 08:00', '06-22 08:00', {}, {
    lbIfDiscounts: 2, lbVehicleProportions: tiers.map(lbProportion => ({ lbProportion })),
  }).discount
  expect([shown(1, 1, 9.2), shown(1, 1, 3), shown(1, 1, 6), shown(9, 8.5), shown()]).toEqual([9.2, 3, 6, 8.5, 10])
})

test('gear is billed by the same hours without the discount, and rounded once with the rent', () => {
  const discounted = { vehicleDailyRent: 100, lbIfDiscounts: 2 }
  expect(bill('06-01 08:00', '06-09 11:00', { gear: gear(20) }, discounted)).toMatchObject({ rent: 765, rentWithGear: 935, gear: [170] })
  expect(bill('06-01 08:00', '06-09 12:00', { gear: gear(20) }, discounted)).toMatchObject({ rent: 780, rentWithGear: 953.33, gear: [173.33] })
  expect(bill('06-01 08:00', '06-02 09:00', { gear: gear(10, 10) }, discounted)).toMatchObject({ rent: 116.67, rentWithGear: 140, gear: [11.67, 11.67] })
  // Half a fen, which rent and rent with gear would round to different sides if they were computed differently
  const { rent, rentWithGear } = bill('06-01 08:00', '06-22 11:00', {}, { vehicleDailyRent: 1499, lbIfDiscounts: 2, lbVehicleProportions: [9.7, 9.7, 9.7, 9.7].map(lbProportion => ({ lbProportion })) })
  expect(rentWithGear).toBe(rent)
})

test('the total holds everything; a violation deposit that is still held is not paid again', () => {
  const deposits = { vehicleDeposit: 2000, vehicleIllegalDeposit: 500, vehicleServiceCharge: 30 }
  const choice = { copies: { ifRidingInsurance: 2, ifCarDamageInsurance: 1 } }
  expect(bill('06-01 10:00', '06-03 10:00', choice, deposits)).toMatchObject({
    premiums: { ifRidingInsurance: 60, ifCarDamageInsurance: 45, ifThreeInsurance: 0, ifDaoqiangInsurance: 0 }, total: 2875, toPay: 2875,
  })
  expect(bill('06-01 10:00', '06-03 10:00', choice, { ...deposits, userDeposit: 1500 })).toMatchObject({ total: 2875, toPay: 2375 })
  expect(bill('06-01 10:00', '06-01 12:00', {}, { vehicleDailyRent: 0.1, vehicleDeposit: 0.2 }).total).toBe(0.3)
})

test('a begin of today or earlier is one of today until midnight', () => {
  const now = at('06-01 23:45')
  expect(['05-31 10:00', '06-01 23:59', '06-02 00:00', '2027-01-01 00:00'].map(begin => beginsToday(at(begin), now))).toEqual([true, true, false, false])
})

test.each([
  // end, text, rent, gear at 20, insured dates; the order ended on 06-10 at 20:00 after 2 days
  ['06-10 20:10', '0天 1小时', 20, 3.33, 0],
  ['06-10 21:30', '0天 2小时', 40, 6.67, 0],
  ['06-11 00:00', '0天 4小时', 80, 13.33, 0],
  ['06-11 00:01', '0天 4小时', 80, 13.33, 1],
  ['06-11 01:29', '0天 5小时', 100, 16.67, 1],
  ['06-11 01:30', '1天', 120, 20, 1],
  ['06-11 20:00', '1天', 120, 20, 1],
  ['06-12 00:00', '1天 4小时', 200, 33.33, 1],
  ['06-15 20:00', '5天', 540, 100, 5], // with the 2 days before it a week
])('a relet until %s is %s: rent %d, gear %d, insured for %i more dates', (end, text, rent, gearRent, dates) => {
  const found = reletBill({ rent: 120, gear: [20], insurances: [30] }, period('06-10 20:00', end), [9, 8.5, 8, 7], { day: 2, hour: 0 })
  expect(found).toMatchObject({ rent, gear: [gearRent], insurances: [30 * dates], moreInsuredDays: dates, total: Number((rent + gearRent + 30 * dates).toFixed(2)) })
  expect(durationText(found.duration)).toBe(text)
})

test('hours of the order and of its relet together reach a long-rent tier, but only when the relet has hours', () => {
  const relet = (end: string, day: number, hour: number, tiers = [9, 8.5, 8, 7]) =>
    reletBill({ rent: 100, gear: [], insurances: [] }, period('06-10 08:00', end), tiers, { day, hour })
  expect(relet('06-10 11:00', 6, 0)).toMatchObject({ discount: 10, rent: 50 })
  expect(relet('06-10 11:00', 6, 4)).toMatchObject({ discount: 9, rent: 45 })
  expect(relet('06-11 08:00', 5, 9)).toMatchObject({ discount: 10, rent: 100 })
  expect(relet('06-11 08:00', 6, 0)).toMatchObject({ discount: 9, rent: 90 })
  expect(relet('06-11 08:00', 6, 0, [])).toMatchObject({ discount: 10, rent: 100 })
})

test('another period costs the difference, which can be nothing or come back', () => {
  const perDay = { rent: 100, gear: [20], insurances: [30] }
  const paid = { rent: 600, gear: [120], insurances: [210], ...period('06-01 08:00', '06-07 08:00') }
  const change = (begin: string, end: string) => changeBill(perDay, period(begin, end), [9, 8.5, 8, 7], paid)
  expect(change('06-02 08:00', '06-08 08:00')).toEqual({ rent: 0, gear: [0], insurances: [0], total: 0 })
  expect(change('06-02 08:00', '06-09 08:00')).toEqual({ rent: 30, gear: [20], insurances: [30], total: 80 })
  expect(change('06-02 08:00', '06-02 08:00')).toEqual({ rent: -500, gear: [-100], insurances: [-180], total: -780 })
  const free = changeBill({ rent: 0.1, gear: [], insurances: [] }, period('06-02 08:00', '06-05 08:00'), [], { ...paid, rent: 0.3, gear: [], insurances: [] })
  expect(free.total.toFixed(2)).toBe('0.00')
  const sameDays = changeBill(perDay, paid, [], { ...paid, rent: 450 })
  expect(sameDays.total).toBe(0)
})

test('a long period without a discount can cost more than a longer one', () => {
  const cost = (end: string) => bill('06-01 08:00', end, {}, { lbIfDiscounts: 2 }).toPay
  expect(durationOf(at('06-01 08:00'), at('06-07 13:00'))).toEqual({ days: 6, hours: 5 })
  expect([cost('06-07 13:00'), cost('06-08 08:00')]).toEqual([820, 756])
})
