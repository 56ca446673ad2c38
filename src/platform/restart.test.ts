import { expect, test, vi } from 'vitest'
import { calm, inPage } from '../../tests/support/app'
import { submitGuard } from '../shared/forms/submitGuard'
import { codeIsMissing, toast } from './dialogs'
import { openPage, relaunch } from './pages'

test('code that is missing starts the app again when there is a new release, but not in the middle of an order, left or not', async () => {
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  const entry = document.head.appendChild(document.createElement('script'))
  entry.setAttribute('src', '/assets/index-1.js')
  let release = 1
  vi.stubGlobal('fetch', async () => new Response(`<script src="/assets/index-${release}.js">`))
  await codeIsMissing('offline')
  expect(toast.asked).toEqual([['网络连接失败']])

  release++
  let end = (_isDone: true) => {}
  const order = await inPage(() => submitGuard(() => new Promise<true>(resolve => { end = resolve })))
  void order()
  await codeIsMissing('gone')
  await relaunch('pageE/hetong')
  await codeIsMissing('gone')
  end(true)
  await calm()
  expect(reload).not.toHaveBeenCalled() // it leads to what has been ordered first
  await expect.poll(() => reload.mock.calls.length).toBe(1)
  expect(toast.asked.length).toBe(1)

  // On the way to an order its motorcycle waits below.
  const goOn = await inPage(() => submitGuard(async () => { await openPage('pageE/hetong') }))
  void goOn()
  await calm()
  await codeIsMissing('gone')
  expect(reload).toHaveBeenCalledTimes(2)
})
