/**
 * The operator's back end writes an amount as 240 or as "240.00", an id as 7 or as "7". Here each value gets the form that
 * the catalogue promises: numbers under the keys of a list, texts under all others.
 */

let numberKeys: Set<string> | undefined

/** The list comes beside the first request: in the entry it would hold up the first screen. */
export async function loadNumberKeys() {
  numberKeys ??= new Set((await import('./numberKeys.txt?raw')).default.match(/\w+/g))
}

/** No more digits than a number can hold. */
const number = /^-?\d{1,15}(\.\d+)?$/

/**
 * `name` is the key that holds the value; for a whole reply the last word of its path, for a frame nothing. A reply may have
 * thousands of rows, so they are changed in place, which is ten times as fast.
 */
export function even(value: unknown, name = ''): unknown {
  if (!numberKeys) return value
  if (typeof value === 'object' && value !== null) {
    const held = value as Record<string, unknown>
    const isList = Array.isArray(value)
    // "result" and "data" only wrap what the endpoint answers.
    for (const key in held) held[key] = even(held[key], isList || key === 'result' || key === 'data' ? name : key)
    return held
  }
  if (!numberKeys.has(name)) return typeof value === 'number' ? String(value) : value
  return value === '' ? null : typeof value === 'string' && number.test(value) ? Number(value) : value
}
