import { afterEach, expect, test, vi } from 'vitest'
import { forget, forgetAll, store, stored } from './storage'

afterEach(() => {
  vi.unstubAllGlobals()
  forgetAll()
})

test('a value survives a restart; an unreadable one counts as absent', async () => {
  store('userId', '1234567890123456789')
  store('search_histories', ['踏板车'])
  vi.resetModules()
  const restarted = await import('./storage')
  expect(restarted.stored('userId')).toBe('1234567890123456789')
  expect(restarted.stored('search_histories')).toEqual(['踏板车'])

  localStorage.setItem('setUploadCar', '{"half')
  localStorage.setItem('search_histories', '{"not":"a list"}')
  expect(stored('setUploadCar')).toBeUndefined()
  expect(stored('search_histories')).toBeUndefined()
})

test('a full phone keeps the new value for this run and never brings back the old one', () => {
  const phone = new Map([['userId', '"1"']])
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => phone.get(key) ?? null,
    removeItem: (key: string) => phone.delete(key),
    setItem: () => { throw new Error('QuotaExceededError') },
  })
  store('userId', '2')
  expect(stored('userId')).toBe('2')
  expect(phone.has('userId')).toBe(false)
  forget('userId')
  expect(stored('userId')).toBeUndefined()
})

test('a phone that forbids storage still runs the app', () => {
  vi.stubGlobal('localStorage', undefined)
  store('userId', '3')
  expect(stored('userId')).toBe('3')
  forgetAll()
  expect(stored('userId')).toBeUndefined()
})
