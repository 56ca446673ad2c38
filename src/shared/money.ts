/**
 * Yuan to the nearest fen, half a fen up. What the number holds decides: 1.005 lies just below its half. A price per unit is
 * therefore divided in fen.
 */
export const wholeFen = (yuan: number) => Number(yuan.toFixed(2))

/** How many fen, for sums that must be exact. */
export const fenOf = (yuan: number) => Math.round(wholeFen(yuan) * 100)
