import type { Id } from '../../api/endpoint'
import type { LongRentTier, RentalVehicle } from '../../api/vehicle'
import { jsonList } from '../../shared/jsonList'
import { tierText } from '../../shared/vehicles/longRent'

/** What the page shows of a motorcycle and when: nothing here asks or draws. */

/** The record, or before it has come what the list has told. */
export type ShownVehicle = Partial<RentalVehicle> & { id: Id; isGlimpse?: true }

export const isForSale = (vehicle: ShownVehicle) => vehicle.lb_if_rentable_vendibility === 2

/** What a renter who then buys the motorcycle still pays of the rent. */
export const rebateText = (name: string | null | undefined) =>
  ({ 购车免租金: '租金全免费', 购车享租金1折: '租金收取1折', 购车享租金2折: '租金收取2折' })[name ?? ''] ?? '租金收取3折'

export function discountLine(tiers: LongRentTier[] | null | undefined) {
  const [one, two, three] = [0, 1, 2].map(nth => tierText(tiers?.[nth]))
  return `租赁一周,享受${one}折每天；租赁两周,享受${two}折；租赁三周,享受${three}折`
}

export const hasServices = ({ lb_if_merchant, vehicleServe }: ShownVehicle) =>
  (lb_if_merchant === 2 || lb_if_merchant === 3) && vehicleServe === 0

/** Whether there are ABS and a phone holder: the first two items of the configuration. */
export function equipped(configuration: string | null | undefined) {
  const items = jsonList<{ select?: string }>(configuration) ?? []
  const [abs, phone] = items.length > 1 ? items : []
  // What an owner has not chosen says "请选择", and riders can't.
  const stateOf = (item: typeof abs) => item?.select?.replace('请选择', '') || '未填写'
  return { abs: stateOf(abs), phone: stateOf(phone) }
}
