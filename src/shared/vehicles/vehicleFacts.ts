import type { OrNull, RentalVehicle, Vehicle } from '../../api/vehicle'
import { gradeLetter } from '../people/person'

/** A motorcycle's record, or before it has come what the list has told. */
export type KnownVehicle = Partial<OrNull<Vehicle>> & { isGlimpse?: true }

/** A value with its unit; a dash where the record has none, nothing while that is on its way. */
export function known<Key extends string>(
  vehicle: { [Known in Key]?: string | number | null } & { isGlimpse?: true }, key: Key, unit = '',
) {
  const value = vehicle[key]
  return value != null && value !== '' ? `${value}${unit}` : vehicle.isGlimpse ? '' : '--'
}

/** Who offers a motorcycle; a private owner has no title. */
export function ownerTitle({ lb_if_merchant, lb_merchant_grade }: Partial<Pick<RentalVehicle, 'lb_if_merchant' | 'lb_merchant_grade'>>) {
  if (lb_if_merchant === 3) return '区域合伙人'
  if (lb_if_merchant !== 2) return ''
  return `${gradeLetter(lb_merchant_grade)}级优质商家`
}
