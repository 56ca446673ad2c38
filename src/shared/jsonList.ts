function parsed(text: string | null | undefined): unknown {
  try {
    return JSON.parse(text || 'null')
  } catch (error) {
    console.warn('a text that is no JSON', error)
    return null
  }
}

/** A list that travels as JSON text; nothing when the text holds none. */
export function jsonList<Item>(text: string | null | undefined): Item[] | undefined {
  const list = text ? parsed(text) : []
  return Array.isArray(list) ? list as Item[] : undefined
}

/** The same for a record. */
export function jsonRecord<Row extends object>(text: string | null | undefined): Row | undefined {
  const row = parsed(text)
  return typeof row === 'object' && row && !Array.isArray(row) ? row as Row : undefined
}
