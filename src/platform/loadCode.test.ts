import { expect, test, vi } from 'vitest'
import { __vitePreload as loadCode } from './loadCode'

test('a browser that never forgets a failed module is asked for one only when all of its files are there', async () => {
  const answers = { '/a.css': [503, 200], '/b.css': [200], '/a.js': [200] }
  const fetch = vi.fn(async (address: keyof typeof answers) => new Response(`/* ${address} */`, { status: answers[address].shift() }))
  vi.stubGlobal('fetch', fetch)
  const load = vi.fn(async () => 'module')
  const files = ['a.css', 'b.css', 'a.js']
  await expect(loadCode(load, files)).rejects.toThrow('503 /a.css')
  expect(load).not.toHaveBeenCalled()

  expect(await loadCode(load, files)).toBe('module')
  expect(fetch.mock.calls.map(([address]) => address)).toEqual(['/a.css', '/b.css', '/a.js', '/a.css'])
  // The later one wins.
  expect(document.head.textContent).toBe('/* /a.css *//* /b.css */')
})

test('a slow file may take its time, one that comes no further is given up', async () => {
  vi.useFakeTimers()
  let come = () => {}
  vi.stubGlobal('fetch', async (_: string, { signal }: { signal: AbortSignal }) => new Response(new ReadableStream({
    start(body) {
      come = () => body.enqueue(new Uint8Array(1))
      signal.addEventListener('abort', () => body.error(signal.reason))
    },
  })))
  const failed = vi.fn()
  loadCode(async () => {}, ['slow.js']).catch(failed)
  for (let i = 0; i < 3; i++) {
    await vi.advanceTimersByTimeAsync(50_000)
    come()
  }
  await vi.advanceTimersByTimeAsync(50_000)
  expect(failed).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(failed).toHaveBeenCalled()
})
