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

/** `name` is the key that holds the value; for a whole reply the last word of its path, for a frame nothing. */
export function even(value: unknown, name = ''): unknown {
  if (!numberKeys) return value
  if (Array.isArray(value)) return value.map(item => even(item, name))
  if (typeof value === 'object' && value !== null) {
    // These only wrap what the endpoint answers.
    return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, even(inner, key === 'result' || key === 'data' ? name : key)]))
  }
  if (!numberKeys.has(name)) return typeof value === 'number' ? String(value) : value
  return value === '' ? null : typeof value === 'string' && number.test(value) ? Number(value) : value
}
