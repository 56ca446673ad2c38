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

type Held = Record<string, unknown> | null | undefined

/** A record that is itself missing stays so: only its page knows whether that is a failure. */
export function fillLists(body: unknown, path: string) {
  const [, ...places] = lists.find(([end = '']) => path.endsWith(end)) ?? []
  for (const place of places) {
    const keys = place.split('.')
    const last = keys.pop()!
    const holder = keys.reduce((held, key) => held?.[key] as Held, body as Held)
    if (holder && typeof holder === 'object') holder[last] ||= []
  }
  return body
}
