// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { masked, notice, showLoading, toast } from './dialogs'

test('the loading indicator stays until the last of two overlapping ones has ended', () => {
  const uploaded = showLoading('上传中', { mask: true })
  const loaded = showLoading('加载中')
  loaded()
  loaded()
  expect([notice.value?.text, masked.value]).toEqual(['上传中', true])
  uploaded()
  expect([notice.value, masked.value]).toEqual([undefined, false])
})

test('a new toast replaces the old one and has its whole time', async () => {
  toast('一', { duration: 30 })
  await new Promise(resolve => setTimeout(resolve, 20))
  toast('二', { duration: 60 })
  await new Promise(resolve => setTimeout(resolve, 30))
  expect(notice.value?.text).toBe('二')
  await new Promise(resolve => setTimeout(resolve, 60))
  expect(notice.value).toBeUndefined()
  expect(toast.asked.map(([text]) => text)).toEqual(['一', '二'])
})
