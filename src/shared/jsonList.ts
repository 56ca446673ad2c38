/** A list that travels as JSON text; nothing when the text holds none. */
export function jsonList<Item>(text: string | null | undefined): Item[] | undefined {
  try {
    const list: unknown = JSON.parse(text || '[]')
    return Array.isArray(list) ? list as Item[] : undefined
  } catch (error) {
    console.warn('a list that is no JSON', error)
    return undefined
  }
}
