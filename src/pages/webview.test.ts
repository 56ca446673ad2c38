import { expect, test } from 'vitest'
import { front, open } from '../../tests/support/app'

test.each([
  ['https://example.com/a?b=1&c=%26', 'https://example.com/a?b=1&c=%26'],
  ['/html/first_ride.html', `${location.origin}/html/first_ride.html`],
  ['javascript:alert(1)', undefined],
  ['data:text/html,x', undefined],
  ['intent://pay', undefined],
  ['', undefined],
])('the web view shows only what comes from the web: %s', async (url, shown) => {
  await open('pages/webview', { url })
  expect(front().querySelector('iframe')?.src).toBe(shown)
})
