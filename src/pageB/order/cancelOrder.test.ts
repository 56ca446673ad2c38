import { expect, test } from 'vitest'
import { fails, front, open, refusal, sentTo, tap } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { cancelOrderVerify, cancelOrderWithholdDetails, tenantCancelOrderGiveCarOwne } from '../../api/order'
import { toast } from '../../platform/dialogs'

const orderId = '77'
const costs = (money?: number) => fails(cancelOrderVerify, { body: { code: 200, message: '', result: { ifGather: 2, money } } })
const openPage = (money = '98.4') => open('pageB/order/cancelOrder', { orderId, money, name: '老陈' }, { as: people.rider })

test('nobody cancels for more than the page says', async () => {
  fails(cancelOrderWithholdDetails, 'offline')
  fails(tenantCancelOrderGiveCarOwne, { body: { code: 200, message: '' } })
  costs(196.8)
  await openPage()
  expect(front().textContent).toContain('将会产生98.4元违约金')
  await tap('继续退单')
  expect([toast.asked.at(-1), sentTo(tenantCancelOrderGiveCarOwne)]).toEqual([['违约金已变更，请重新确认'], []])
  expect(front().textContent).toContain('将会产生196.8元违约金')
  await tap('继续退单')
  expect([toast.asked.at(-1), sentTo(tenantCancelOrderGiveCarOwne)]).toEqual([['申请成功', { icon: 'success' }], [{ orderId }]])
})

test('a penalty that nobody tells keeps nobody from cancelling', async () => {
  fails(tenantCancelOrderGiveCarOwne, { body: { code: 200, message: '' } })
  costs()
  await openPage('')
  await tap('继续退单')
  expect(sentTo(tenantCancelOrderGiveCarOwne)).toEqual([{ orderId }])
})

test.each([500, 506])('a refusal with code %i is read', async code => {
  costs(98.4)
  fails(tenantCancelOrderGiveCarOwne, refusal('订单状态已变更', code))
  await openPage()
  await tap('继续退单')
  expect(toast.asked.at(-1)).toEqual(['订单状态已变更'])
})
