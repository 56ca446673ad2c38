import { expect, test } from 'vitest'
import './numbers'

test.each([
  ['type="tel"', '(+86) 138-0000-0001', '13800000001'],
  ['type="tel"', '13800000001-1234', '13800000001-1234'],
  ['type="tel"', '010-6200 0000', '010-62000000'],
  ['autocapitalize="characters"', '京b·1234x', '京B·1234X'],
])('what is filled into a field with %s: %s', (kind, filled, meant) => {
  document.body.innerHTML = `<input ${kind}>`
  const field = document.querySelector('input')!
  field.value = filled
  field.dispatchEvent(new InputEvent('input', { bubbles: true }))
  expect(field.value).toBe(meant)
})
