/** Reads the back end's date texts as local time; a text without a time is local midnight. */
export function newDate(value: string | number | Date) {
  return new Date(typeof value === 'string' ? value.replace(/-/g, '/').replace('T', ' ') : value)
}
