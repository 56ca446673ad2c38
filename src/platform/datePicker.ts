import { facility } from './facility'
import { pickColumns, type Columns } from './pickers'

const units = ['year', 'month', 'day', 'hour', 'minute'] as const
const signs = ['年', '月', '日', '时', '分']

const partsOf = (date: Date) => [date.getFullYear(), date.getMonth() + 1, date.getDate(), date.getHours(), date.getMinutes()]

/** The first and last value of every unit that go with the chosen values of the units before it, and the chosen value between them. */
export function dateRanges(chosen: number[], from: Date, to: Date) {
  const lowest = partsOf(from)
  const highest = partsOf(to)
  let atFirst = true
  let atLast = true
  const parts: number[] = []
  return chosen.map((wanted, i) => {
    const daysInMonth = new Date(parts[0] ?? 0, parts[1] ?? 0, 0).getDate()
    const first = atFirst ? lowest[i]! : [0, 1, 1, 0, 0][i]!
    const last = atLast ? highest[i]! : [0, 12, daysInMonth, 23, 59][i]!
    const value = Math.min(Math.max(wanted, first), last)
    atFirst &&= value === first
    atLast &&= value === last
    parts.push(value)
    return { first, last, value }
  })
}

interface DateChoice {
  title?: string
  /** Where the picker opens: now as a rule. */
  value?: Date
  /** The smallest unit that is asked for. */
  upTo?: typeof units[number]
  from?: Date
  to?: Date
}

export const pickDate = facility(async (choice: DateChoice) => {
  const { title, value = new Date(), upTo = 'day', from = new Date(1950, 0), to = new Date(new Date().getFullYear() + 10, 11, 31, 23, 59) } = choice
  const count = units.indexOf(upTo) + 1
  let ranges = dateRanges(partsOf(value).slice(0, count), from, to)
  const drawn = (): Columns => ({
    columns: ranges.map(({ first, last }, i) =>
      Array.from({ length: last - first + 1 }, (_, place) => `${String(first + place).padStart(2, '0')}${signs[i]}`)),
    selected: ranges.map(range => range.value - range.first),
  })
  const done = await pickColumns({
    title,
    ...drawn(),
    turned(column, index, picker) {
      ranges = dateRanges(ranges.map((range, i) => i === column ? range.first + index : range.value), from, to)
      Object.assign(picker, drawn())
    },
  })
  if (!done) return undefined
  const [year = 0, month = 1, day = 1, hour = 0, minute = 0] = ranges.map((range, i) => range.first + done[i]!)
  return new Date(year, month - 1, day, hour, minute)
})
