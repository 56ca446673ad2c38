/**
 * The operator's back end writes an amount as 240 or as "240.00", an id as 7 or as "7", and an empty list as null or not at
 * all. Here each value gets the form that the catalogue promises.
 */

let numberKeys: Set<string> | undefined
/** The end of an endpoint's path, and where its replies have lists. */
let lists: string[][]

/** What is known of replies comes beside the first request: in the entry it would hold up the first screen. */
export async function loadReplyKeys() {
  if (numberKeys) return
  const { default: text } = await import('./replyKeys.txt?raw')
  lists = text.match(/^\S+ .+$/gm)!.map(line => line.split(' '))
  numberKeys = new Set(text.match(/^\w+$/gm))
}

/** No more digits than a number can hold. */
const number = /^-?\d{1,15}(\.\d+)?$/

/**
 * Numbers under the keys of the list, texts under all others. `name` is the key that holds the value; for a whole reply the
 * last word of its path, for a frame nothing. A reply may have thousands of rows, so they are changed in place, which is ten
 * times as fast.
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

/** A result that is itself missing stays so: only its page knows whether that is a failure. What would hold a list inside of it doesn't. */
export function fillLists(body: unknown, path: string) {
  const [, ...places] = lists.find(([end = '']) => path.endsWith(end)) ?? []
  for (const place of places) fill(body, place.split('.'))
  return body
}

function fill(held: unknown, [key, ...rest]: string[], isInResult = false) {
  if (!key || typeof held !== 'object' || !held) return
  const record = held as Record<string, unknown>
  if (isInResult || !rest.length) record[key] ||= rest.length ? {} : []
  fill(record[key], rest, true)
}
