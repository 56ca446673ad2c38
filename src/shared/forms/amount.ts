/** A price, a distance or a number of days as a user types it. "1.2.3" would count as nothing. */
export const isAmount = (text: string | number | null | undefined) => /^\d{1,8}(\.\d{1,2})?$/.test(String(text ?? ''))

export const isWhole = (text: string) => /^\d{1,6}$/.test(text)

/** A sum to be paid out; NaN when it is none. A balance may have more than two decimals, and can be withdrawn whole. */
export const yuanIn = (text = '') => /^\d+(\.\d+)?$/.test(text) ? Number(text) : NaN
