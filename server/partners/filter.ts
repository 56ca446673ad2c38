import { and, gte, lte, type SQLWrapper } from 'drizzle-orm'

/** The period and the city that a partner's lists are narrowed to, each empty for all. */
export interface Filter {
  stateTime?: string
  endTime?: string
  cityName?: string
}

/** As the date picker gives it, with or without leading zeros. */
const dayIn = (text = '') => /^\d{4}(-\d{1,2}){2}$/.test(text) && text.replace(/-(\d)\b/g, '-0$1')

/** Both days count whole. */
export function inPeriod(time: SQLWrapper, { stateTime, endTime }: Filter) {
  const [first, last] = [dayIn(stateTime), dayIn(endTime)]
  return and(first ? gte(time, first) : undefined, last ? lte(time, `${last} 23:59:59`) : undefined)
}
