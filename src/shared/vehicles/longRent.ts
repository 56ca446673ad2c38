import type { LongRentTier } from '../../api/vehicle'

/** A tier as people say it: 8.5 tenths of the price are "85" (折), 9 are "9". */
export const tierText = (tier: LongRentTier | undefined) => String(tier?.lb_proportion ?? '').replaceAll('.', '')
