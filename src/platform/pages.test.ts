import { expect, test } from 'vitest'
import { front, open, shownPage } from '../../tests/support/app'

test('opens', async () => {
  await open('pages/index/index')
  expect(shownPage()).toBe('pages/index/index')
  expect(front().textContent).toContain('首页')
})
