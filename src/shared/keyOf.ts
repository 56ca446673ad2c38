const keys = new WeakMap<object, number>()
let made = 0

/** For rows that are being written, which nothing tells apart. By their place they would hand the button of a removed row to the next one. */
export function keyOf(row: object) {
  if (!keys.has(row)) keys.set(row, made++)
  return keys.get(row)
}
