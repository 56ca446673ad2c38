import { expect, test, vi } from 'vitest'
import { calm, inPage, shownPage } from '../../../tests/support/app'
import { goBack, openPage } from '../../platform/pages'
import { useLeaveLater } from '../leaveLater'
import { submitGuard } from './submitGuard'

async function leaveAndComeBack() {
  void openPage('pageA/sellDetail/sellDetail')
  await calm()
  goBack()
  await calm()
}

test('a paying button ignores taps until the payment has failed, or the page has been left and seen again', async () => {
  let end: (done: boolean) => void = () => {}
  const work = vi.fn((_way?: string) => new Promise<boolean>(resolve => { end = resolve }))
  const pay = await inPage(() => submitGuard(work))

  void pay('wxpay')
  void pay('alipay')
  expect(['wxpay', 'alipay'].map(pay.busyWith)).toEqual([true, false])
  document.dispatchEvent(new Event('visibilitychange')) // back from the app that pays
  await leaveAndComeBack()
  void pay()
  expect(work).toHaveBeenCalledTimes(1)

  end(false)
  await calm()
  void pay()
  end(true)
  await calm()
  void pay()
  expect(work).toHaveBeenCalledTimes(2)

  await leaveAndComeBack()
  expect(pay.busy.value).toBe(false)
})

test('a page is left after its toast only while it is in front', async () => {
  const leaveLater = await inPage(useLeaveLater)
  const leave = vi.fn()
  vi.useFakeTimers()
  leaveLater(1500, leave)
  vi.advanceTimersByTime(1499)
  expect(leave).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(leave).toHaveBeenCalledTimes(1)

  leaveLater(1500, leave)
  void openPage('pageA/sellDetail/sellDetail')
  await calm()
  expect(shownPage()).toBe('pageA/sellDetail/sellDetail')
  vi.advanceTimersByTime(1500)
  expect(leave).toHaveBeenCalledTimes(1)
})

test('a payment that is refused at once can be tried again only after its time', async () => {
  const work = vi.fn(() => Promise.resolve(false))
  const pay = await inPage(() => submitGuard(work, { atLeast: 5000 }))
  vi.useFakeTimers()
  await pay()
  vi.advanceTimersByTime(4999)
  await pay()
  expect([work.mock.calls.length, pay.busy.value]).toEqual([1, true])
  vi.advanceTimersByTime(1)
  await pay()
  expect(work).toHaveBeenCalledTimes(2)
})

test('what the page itself misses leaves the button usable; the next rest has its whole time', async () => {
  const work = vi.fn(() => Promise.resolve<boolean | 'refused'>(work.mock.calls.length === 1 ? 'refused' : false))
  const send = await inPage(() => submitGuard(work, { atLeast: 2000 }))
  vi.useFakeTimers()
  await send()
  vi.advanceTimersByTime(1500)
  await send()
  vi.advanceTimersByTime(1999)
  await send()
  expect([work.mock.calls.length, send.busy.value]).toEqual([2, true])
})
