import { expect, test } from 'vitest'
import { fails, front, open, refusal, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { people } from '../../../server/seed'
import { invoiceOrderList } from '../../api/invoice'
import { insertUserInvoice, selectTaxPointList } from '../../api/user'
import { toast } from '../../platform/dialogs'
import { pay } from '../../platform/payment'
import { choosePayment } from '../../shared/orders/payFor'
import { useStore } from '../../store'
import { invoiceFee } from './fee'

const toasts = () => toast.asked.map(([text]) => text)

test.each([[200, 6, '12.00'], [12.5, 1, '0.13'], [1.5, 7, '0.10'], [155.5, 3, '4.67']])('the fee of %f yuan at %i %% is %s', (amount, point, fee) => {
  expect(invoiceFee(amount, point)).toBe(fee)
})

test('an invoice: what is missing, an order, a payment that fails and one that succeeds; then the order is done with', async () => {
  await open('pageD/invoice/invoice', {}, { as: people.rider })
  await tap('确认开取')
  await tap('选择订单')
  const chosen = (await invoiceOrderList({ userId: people.rider, pageNum: 0, pageSize: 5 })).result
  await tap(chosen.list[0]!.lb_order_no)
  await tap('个人')
  const fields = [['请填写单位名称', '林远'], ['统一社会信用代码', '9111'], ['可通过手机号在发票服务平台查询', '12345678901'], ['用来接受电子发票', 'lin@example.com']] as const
  for (const [placeholder, text] of fields) {
    await type(placeholder, ' ')
    await tap('确认开取')
    await type(placeholder, text)
  }
  await tap('确认开取')
  expect(toasts()).toEqual([
    '请先选择开取发票的订单', '请填写单位名称', '请填写统一社会信用代码', '收票人手机', '请输入正确的手机号', '请输入正确的手机号',
  ])
  await type('可通过手机号在发票服务平台查询', '13800000001')

  choosePayment.answers('wxpay', 'alipay')
  pay.answers('failed')
  await tap('确认开取')
  expect(choosePayment.asked).toHaveLength(2)
  expect(sentTo(insertUserInvoice)).toMatchObject([{ payway: '3' }, { payway: '1', invoicetype: '1', orderid: chosen.list[0]!.id }])
  await tap('支付成功')
  expect(shownPage()).toBe('pageD/invoice/success')
  expect(front().textContent).toContain('lin@example.com')

  await tap('继续去开发票')
  expect(screen().getByText('选择订单').parentElement!.textContent).toContain('请选择')
  expect((await invoiceOrderList({ userId: people.rider, pageNum: 0, pageSize: 5 })).result.total).toBe(chosen.total - 1)
})

test('an invoice that has been paid is not paid for again while the back end hasn\'t heard of it', async () => {
  await open('pageD/invoice/invoice', {}, { as: people.rider })
  for (const placeholder of ['请填写单位名称', '统一社会信用代码', '用来接受电子发票']) await type(placeholder, 'x')
  await type('可通过手机号在发票服务平台查询', '13800000001')
  const { list: [order] } = (await invoiceOrderList({ userId: people.rider, pageNum: 0, pageSize: 5 })).result
  choosePayment.answers('wxpay')
  pay.answers('channelNotReady')
  for (let i = 0; i < 2; i++) {
    useStore().SET_ORDERINFO(order!)
    await tap('确认开取')
  }
  expect([pay.asked.length, toasts()]).toEqual([1, ['支付结果确认中，请留意收票邮箱', '支付确认中，请勿重复付款']])
})

test('no tax rate, no invoice; a refusal is read, and the form is kept', async () => {
  fails(selectTaxPointList, { body: { code: 200, message: '', result: [] } })
  await open('pageD/invoice/invoice', {}, { as: people.rider })
  await tap('确认开取')
  expect(toasts()).toEqual(['请先联系客服设置收取税金比例'])

  fails(selectTaxPointList)
  await open('pageD/invoice/invoice', {}, { as: people.rider })
  useStore().SET_ORDERINFO({ id: '3011', lb_order_no: 'N1', lb_practical_money: 100 })
  for (const placeholder of ['请填写单位名称', '统一社会信用代码', '用来接受电子发票']) await type(placeholder, 'x')
  await type('可通过手机号在发票服务平台查询', '13800000001')
  fails(insertUserInvoice, refusal('该订单已开具发票'))
  choosePayment.answers('alipay')
  await tap('确认开取')
  expect(toasts().at(-1)).toBe('该订单已开具发票')
  expect(choosePayment.asked).toHaveLength(1)
  expect(front().textContent).toContain('N1')
})
