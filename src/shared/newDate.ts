/** Reads the back end's date texts as local time; a text without a time is local midnight. Some are milliseconds. */
export function newDate(value: string | number | Date) {
  if (typeof value !== 'string') return new Date(value)
  return new Date(/^\d{13}$/.test(value) ? Number(value) : value.replace(/-/g, '/').replace('T', ' '))
}

/** The same text of a local time: "2021-06-01 08:30:00". Such texts sort and compare as the times do. */
export function timeText(date: Date) {
  const two = (part: number) => String(part).padStart(2, '0')
  const day = [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-')
  return `${day} ${[date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':')}`
}
