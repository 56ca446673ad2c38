import type { BookingData } from '../../src/api/order'
import { day } from '../../src/shared/display'
import { insuranceLabels, insurancePrices, type Insurance } from '../../src/shared/orders/rentalPrice'
import { refuse } from '../refusal'
import type { Order, vehicleInsurances } from '../tables'
import { policiesFor } from '../vehicles/terms'

/** The four insurances under all their names: in a vehicle's booking data, among its owner's policies, and in an order. */
const names = {
  ifRidingInsurance: {
    holder: 'ifRidingAccident', expires: 'lbRidingAccidentExpireDate',
    bought: 'lbIfRidingInsurance', copies: 'lbIfRidingInsuranceNum', unitPrice: 'lbIfRidingInsuranceUnitPrice',
    premium: 'lbIfRidingInsuranceMoney', orderedFrom: 'ifRidingInsurancePlatform',
  },
  ifCarDamageInsurance: {
    holder: 'ifCarDamageInsurance', expires: 'lbCarDamageInsuranceExpire',
    bought: 'lbIfCarDamageInsurance', copies: 'lbIfCarDamageInsuranceNum', unitPrice: 'lbIfCarDamageUnitPrice',
    premium: 'lbIfCarDamageInsuranceMoney', orderedFrom: 'ifCarDamageInsurancePlatform',
  },
  ifThreeInsurance: {
    holder: 'ifTertiumQuid', expires: 'lbTertiumQuidExpireDate',
    bought: 'lbIfThreeInsurance', copies: 'lbIfThreeInsuranceNum', unitPrice: 'lbIfThreeUnitPrice',
    premium: 'lbIfThreeInsuranceMoney', orderedFrom: 'ifThreeInsurancePlatform',
  },
  ifDaoqiangInsurance: {
    holder: 'ifDaoQiang', expires: 'lbDaoQiangExpireDate',
    bought: 'lbIfDaoqiangInsurance', copies: 'lbIfDaoqiangInsuranceNum', unitPrice: 'lbIfDaoqiangUnitPrice',
    premium: 'lbIfDaoqiangInsuranceMoney', orderedFrom: 'ifDaoqiangInsurancePlatform',
  },
} as const satisfies Record<Insurance, Record<string, keyof BookingData | keyof typeof vehicleInsurances.$inferSelect | keyof Order>>

export const insuranceNames = Object.keys(names) as Insurance[]

/** Refuses to sell a policy of the owner's that is over before the motorcycle is back. */
export function checkCovered(vehicleId: string, isBought: (name: Insurance) => boolean, lbReturnTime: string) {
  const policies = policiesFor(vehicleId)
  const ending = insuranceNames.filter(name => isBought(name) && (policies?.[names[name].expires] ?? '9') < day(lbReturnTime))
  if (ending.length) refuse(`${ending.map(name => insuranceLabels[name]).join('、')}在还车前到期，请取消选择或更改租期`)
}

/** Whether an order is insured by a policy of the owner's: the platform's last as long as the rental. */
export const hasOwners = (order: Order) => (name: Insurance) => order[names[name].bought] === 2 && order[names[name].orderedFrom] === 2

/** What an order keeps of its insurances. `copies` has only those that are bought. */
export function insuranceColumns(offer: BookingData, copies: Partial<Record<Insurance, number>>, premiums: Record<Insurance, number>): Partial<Order> {
  return Object.fromEntries(insuranceNames.flatMap(name => {
    const { holder, bought, copies: number, unitPrice, premium, orderedFrom } = names[name]
    return [
      [bought, copies[name] ? 2 : 1], [number, copies[name] ?? 0], [unitPrice, offer[insurancePrices[name]]], [premium, premiums[name]],
      [orderedFrom, offer[holder]],
    ]
  }))
}

/** In the order of `insuranceNames`; `perDay` is for all copies, and 0 for what isn't bought. */
export const insurancesOf = (order: Order) => insuranceNames.map(name => {
  const { bought, copies, unitPrice, premium, orderedFrom } = names[name]
  return {
    perDay: order[bought] === 2 ? order[copies] * order[unitPrice] : 0,
    premium: order[premium],
    isOwners: order[orderedFrom] === 2,
  }
})

/** The premiums of an order, in the order of `insuranceNames`. */
export const premiumColumns = (premiums: number[]): Partial<Order> =>
  Object.fromEntries(insuranceNames.map((name, n) => [names[name].premium, premiums[n]]))
