import { expect, test, vi } from 'vitest'
import { readJson, send } from './http'

test('ids of 19 digits arrive whole, and only they become texts', () => {
  expect(readJson('{"id": 1234567890123456789, "at": 1622507400000, "km": 0.12345678901234567, "note": "\\"号 1234567890123456789"}')).toEqual({
    id: '1234567890123456789', at: 1622507400000, km: 0.12345678901234567, note: '"号 1234567890123456789',
  })
  expect(readJson('<html>')).toBe('<html>')
})

test('parameters go form-encoded, by GET in the address; what is not there is not sent', async () => {
  const fetch = vi.fn(async (_url: string, _init: RequestInit) => new Response('{}'))
  vi.stubGlobal('fetch', fetch)
  const params = { ids: ['1', '2'], none: [], text: 'a&b=车', empty: '', zero: 0, unset: undefined, unknown: null }
  const encoded = 'ids=1%2C2&none=&text=a%26b%3D%E8%BD%A6&empty=&zero=0'
  await send('POST', '/a', params)
  await send('GET', '/a', params)
  await send('GET', '/a', {})
  expect(fetch.mock.calls.map(([url, { body }]) => [url, body?.toString()]))
    .toEqual([['/a', encoded], [`/a?${encoded}`, undefined], ['/a', undefined]])
})
