import { expect, test } from 'vitest'
import { calm, inPage, tap } from '../../../tests/support/app'
import { onPaid, paymentOrder } from '../../../server/provider'
import { confirm } from '../../platform/dialogs'
import { pay } from '../../platform/payment'
import { paidOf } from './paidHere'
import { choosePayment, payFor } from './payFor'

test('each form of a payment reaches its provider as that one takes it', async () => {
  pay.answers('paid', 'paid', 'paid', 'paid', 'paid')
  const form = { appid: 'a', noncestr: 'n', package: 'Sign=WXPay', partnerid: 'p', prepayid: 'id', timestamp: '1622500000' }
  await payFor('wxpay', Object.assign({ orderId: '7' }, form))
  await payFor('wxpay', { ...form, sign: 'signed' })
  await payFor('wxpay', { mchId: 'm', timeStamp: '1622500000', nonceStr: 'n', package: 'prepay_id=1', signType: 'RSA', paySign: 's' })
  await payFor('alipay', { orderInfo: 'text' })
  await payFor('alipay', 'text')
  expect(pay.asked).toEqual([
    ['wxpay', { ...form, timestamp: 1622500000, sign: 'MD5' }],
    ['wxpay', { ...form, timestamp: 1622500000, sign: 'signed' }],
    ['wxpay', 'm', { timeStamp: '1622500000', nonceStr: 'n', package: 'prepay_id=1', signType: 'RSA', paySign: 's' }],
    ['alipay', 'text'],
    ['alipay', 'text'],
  ])
})

test('paid is what the back end has heard of; a cancelled or refused payment has failed', async () => {
  await inPage(() => {})
  const heard: string[] = []
  onPaid('trial', orderNo => { heard.push(orderNo) })
  const attempt = async (id: string, choice: string) => {
    const outcome = payFor('wxpay', { prepayid: paymentOrder({ kind: 'trial', orderNo: id, amount: 12.5, subject: '试驾' }) }, { kind: 'product', id })
    await calm()
    await tap(choice)
    return outcome
  }
  expect(await attempt('1', '取消')).toBe('failed')
  expect(await attempt('1', '支付失败')).toBe('failed')
  expect(heard).toEqual([])
  expect(await attempt('1', '支付成功')).toBe('paid')
  expect(paidOf('product')).toEqual([]) // nobody waits for what is known
  confirm.answers(true)
  expect([await attempt('1', '支付成功'), confirm.asked[0]![0].text]).toEqual(['failed', '该订单已支付，款项未扣除'])
  expect(await attempt('2', '已支付，但支付通道未就绪')).toBe('unclear')
  expect(heard).toEqual(['1', '2'])
})

test('the user is asked for a way to pay', async () => {
  await inPage(() => {})
  const way = choosePayment('请选择支付方式')
  await calm()
  await tap('微信支付')
  expect(await way).toBe('wxpay')
})
