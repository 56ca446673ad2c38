/** A text as one of several that travel joined by ",": it must not bring commas of its own. */
export const columnText = (text: string) => text.trim().replaceAll(',', '，')
