// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { hideLoading, masked, notice, showLoading, toast } from './dialogs'

test('the loading indicator stays until the last of two overlapping ones has ended, and never gets stuck', () => {
  showLoading('上传中', { mask: true })
  showLoading('加载中')
  hideLoading()
  expect(notice.value).toMatchObject({ icon: 'loading' })
  expect(masked.value).toBe(true)
  hideLoading()
  hideLoading() // one too many, as where a page and its check both end it
  expect(notice.value).toBeUndefined()
  showLoading('加载中')
  hideLoading()
  expect(notice.value).toBeUndefined()
  expect(masked.value).toBe(false)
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
