import { expect, test, vi } from 'vitest'
import { __vitePreload as loadCode } from './loadCode'

test('a browser that never forgets a failed module is asked for one only when all of its files are there', async () => {
  const answers = { '/a.js': [200, 200], '/b.js': [503, 200] }
  const fetch = vi.fn(async (address: keyof typeof answers) => new Response('', { status: answers[address].shift() }))
  vi.stubGlobal('fetch', fetch)
  const load = vi.fn(async () => 'module')
  await expect(loadCode(load, ['a.js', 'b.js'])).rejects.toThrow('503 /b.js')
  expect(load).not.toHaveBeenCalled()

  expect(await loadCode(load, ['a.js', 'b.js'])).toBe('module')
  expect(fetch.mock.calls.map(([address]) => address)).toEqual(['/a.js', '/b.js', '/b.js'])
})
