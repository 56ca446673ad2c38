import { expect, test } from 'vitest'
import { statusWords } from './orderStatus'

test.each([
  [8, '0', '待取车', '交易生成了，请等待租客取车'],
  [8, '7', '待取车', '交易生成了，请等待租客取车'],
  [23, '0', '待同意更改时间', '如果商家拒绝更改，仍然按照原订单执行'],
  [23, '1', '改时间申请', '您可同意或拒绝此次更改时间申请'],
  [23, '7', '待开发', '待开发'],
  [18, '1', '取消订单申请', '待开发'],
  [26, '0', '待开发', '待开发'],
])('status %s seen as %s', (status, userType, title, intro) => {
  expect(statusWords(status, userType)).toEqual({ title, intro })
})
