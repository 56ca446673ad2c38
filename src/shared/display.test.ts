import { expect, test } from 'vitest'
import { day, thumbnail } from './display'
import { newDate } from './newDate'

test('what is missing leaves no trace', () => {
  expect([day('2021-06-01 08:30:00'), day(null)]).toEqual(['2021-06-01', ''])
  expect([thumbnail('/a.jpg'), thumbnail('')]).toEqual(['/a.jpg?x-oss-process=style/thumbnail_244x208', undefined])
})

test('times of the back end are local, whichever way they are written', () => {
  const morning = new Date(2021, 5, 1, 8, 30)
  for (const value of ['2021-06-01 08:30:00', '2021-06-01T08:30:00', morning.getTime(), String(morning.getTime()), morning]) expect(newDate(value)).toEqual(morning)
  expect(newDate('2021-06-01')).toEqual(new Date(2021, 5, 1))
})
