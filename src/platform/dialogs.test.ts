// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { explain, masked, notice, showLoading, shownToast, toast } from './dialogs'
import { resetFacilities } from './facility'

beforeEach(() => {
  shownToast.value = undefined
  resetFacilities()
})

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

test('an explanation is over with the next tap, which a later toast outlives', () => {
  explain('车辆租金=天数x每天单价')
  expect(notice.value?.text).toBe('车辆租金=天数x每天单价')
  document.body.click()
  expect(notice.value).toBeUndefined()

  explain('用户租用车辆所支付的押金，不含违章押金')
  toast('支付成功')
  document.body.click()
  expect(notice.value?.text).toBe('支付成功')
})
