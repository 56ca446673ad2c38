import { expect, test } from 'vitest'
import { dateRanges } from './datePicker'

const from = new Date(2026, 1, 10, 9, 30)
const to = new Date(2028, 5, 20, 18, 0)

test.each([
  ['a day that the new month has not becomes its last', [2027, 2, 31, 12, 0], [2027, 2, 28, 12, 0], [1, 28]],
  ['a leap year', [2028, 2, 31, 12, 0], [2028, 2, 29, 12, 0], [1, 29]],
  ['nothing before the first moment', [2026, 1, 5, 23, 10], [2026, 2, 10, 23, 10], [10, 28]],
  ['the first minute only in the first hour', [2026, 2, 10, 8, 10], [2026, 2, 10, 9, 30], [10, 28]],
  ['nothing after the last moment', [2030, 12, 1, 20, 10], [2028, 6, 1, 20, 10], [1, 20]],
])('date picker: %s', (_, chosen, values, days) => {
  const ranges = dateRanges(chosen, from, to)
  expect(ranges.map(range => range.value)).toEqual(values)
  expect([ranges[2]?.first, ranges[2]?.last]).toEqual(days)
})
