import { expect, test, vi } from 'vitest'
import { calm, open, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { orderIn } from '../../../server/seed/orders'
import { people } from '../../../server/seed/people'
import { consentChangePrice, getOrderInfo } from '../../api/order'
import { toast } from '../../platform/dialogs'

const orderId = orderIn(2)

test('the owner types another rent: an empty one is refused, and one tap in five seconds counts', async () => {
  await open('pageB/order/changeRent', { orderId, lbVehicleRent: '128', moveZjin: '256' }, { as: people.owner })
  expect([screen().getByDisplayValue('256'), screen().getByText('当前128元/天')]).toHaveLength(2)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await type('请输入金额', '')
  await tap('确认更改')
  await type('请输入金额', '99.5')
  await tap('确认更改')
  expect([toast.asked, sentTo(consentChangePrice)]).toEqual([[['请输入正确的金额']], [{ orderId, rentMoney: '' }]])

  vi.advanceTimersByTime(5000)
  await calm()
  await tap('确认更改')
  expect(toast.asked.at(-1)).toEqual(['更改成功', { icon: 'success' }])
  vi.advanceTimersByTime(1500)
  await calm()
  expect(shownPage()).toBe('pages/index/index')
  expect((await getOrderInfo({ orderId })).result.order).toMatchObject({ lbStatus: 3, lbVehicleSumRent: 99.5 })
})
