/** An address in one line. A city that is a province of its own is named once. */
export const addressLine = (...names: (string | null | undefined)[]) => [...new Set(names.filter(Boolean))].join('')
