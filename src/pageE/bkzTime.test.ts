import { expect, test } from 'vitest'
import { front, open } from '../../tests/support/app'
import { bikes } from '../../server/seed/vehicles'

test.each([
  [bikes.full, 2, ''],
  [bikes.plain, 0, ''],
  ['0', 0, '该车辆不存在重试'],
])('motorcycle %s has %d periods in which it is not for rent', async (vid, count, refusal) => {
  await open('pageE/bkzTime', { vid })
  const rows = [...front().querySelectorAll('li')].map(row => row.textContent)
  expect(rows).toHaveLength(count)
  expect(rows.every(row => /^\d{4}-\d\d-\d\d 08:00:00至\d{4}-\d\d-\d\d 20:00:00$/.test(row))).toBe(true)
  expect(front().querySelector('.load-state')?.textContent ?? '').toBe(refusal)
})
