/** A local time as the records hold it: "2021-06-01 08:30:00". Such texts sort and compare as the times do. */
export function stamp(date = new Date()): string {
  const two = (part: number) => String(part).padStart(2, '0')
  const day = [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-')
  return `${day} ${[date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':')}`
}
