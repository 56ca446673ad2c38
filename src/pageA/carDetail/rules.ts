import type { Id } from '../../api/endpoint'
import type { LongRentTier, RentalVehicle } from '../../api/vehicle'
import { jsonList } from '../../shared/jsonList'
import { tierText } from '../../shared/vehicles/longRent'
import { gradeLetter } from '../../shared/people/person'

/** What the page shows of a motorcycle and when: nothing here asks or draws. */

/** The record, or before it has come what the list has told. */
export type ShownVehicle = Partial<RentalVehicle> & { id: Id; isGlimpse?: true }

const isThere = (value: string | number | null | undefined) => value != null && value !== ''

/** A value with its unit; a dash where the record has none, nothing while that is on its way. */
export function known<Key extends string>(
  vehicle: { [Known in Key]?: string | number | null } & { isGlimpse?: true }, key: Key, unit = '',
) {
  const value = vehicle[key]
  return isThere(value) ? `${value}${unit}` : vehicle.isGlimpse ? '' : '--'
}

export const isForSale = (vehicle: ShownVehicle) => vehicle.lb_if_rentable_vendibility === 2

export const formerPrice = ({ lb_original_price }: ShownVehicle) => isThere(lb_original_price) ? lb_original_price : undefined

/** What a renter who then buys the motorcycle still pays of the rent. */
export const rebateText = (name: string | null | undefined) =>
  ({ 购车免租金: '租金全免费', 购车享租金1折: '租金收取1折', 购车享租金2折: '租金收取2折' })[name ?? ''] ?? '租金收取3折'

export function discountLine(tiers: LongRentTier[] | null | undefined) {
  const [one, two, three] = [0, 1, 2].map(nth => tierText(tiers?.[nth]))
  return `租赁一周,享受${one}折每天；租赁两周,享受${two}折；租赁三周,享受${three}折`
}

/** Whom the rider rents from; a private owner has no title. */
export function ownerTitle({ lb_if_merchant, lb_merchant_grade }: Pick<ShownVehicle, 'lb_if_merchant' | 'lb_merchant_grade'>) {
  if (lb_if_merchant === 3) return '区域合伙人'
  if (lb_if_merchant !== 2) return ''
  return `${gradeLetter(lb_merchant_grade)}级优质商家`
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
