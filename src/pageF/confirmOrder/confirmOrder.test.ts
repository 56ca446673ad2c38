import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { createProductOrder, myProductOrderList, queryDefaultAddressByUserId, queryProductDetails, queryProductRecommendAndColour } from '../../api/mall'
import { toast } from '../../platform/dialogs'
import { goBack, openPage } from '../../platform/pages'
import { pay } from '../../platform/payment'

// As on phones, where another app takes the money.
vi.mock('../../platform/payment', async load => ({ ...await load<typeof import('../../platform/payment')>(), paysElsewhere: true }))

const goggles = '7008' // 8 yuan of postage a piece
const specification = async () => {
  const { result } = await queryProductRecommendAndColour({ productId: goggles })
  return result.ifHaveColour === 1 ? result.list[0]!.productSpecification[0]! : result.list[0]!
}

async function openConfirmation(as: string, num = 1) {
  const { id: lbProductId, lbProductMoney: ruleMoney, lbProductSpecification: choseRule } = await specification()
  const obj = JSON.stringify({ ruleImg: '', ruleMoney, lbProductId, choseRule, choseColor: '骑士黄', num, ifHaveColour: 1 })
  await open('pageF/confirmOrder/confirmOrder', { id: goggles, obj }, { as })
}
const text = () => front().textContent.replace(/\s+/g, '')
const orders = async () => (await myProductOrderList({ userId: people.rider, lbPayStatus: '', pageNum: 0, pageSize: 50 })).result.list
const tick = (way: string) => tap(screen().getByRole('radio', { name: way }))
const toasts = () => toast.asked.map(([text]) => text)

test.each([
  ['paid', ['请选择付款方式', '支付成功'], '0'],
  ['channelNotReady', ['请选择付款方式'], undefined],
] as const)('the whole price is known before paying; a payment that ends "%s" leads to the order', async (outcome, told, type_) => {
  await openConfirmation(people.rider, 2)
  expect(text()).toMatch(/北京市朝阳区望京西园三区308号楼2单元1101林远13800000001.*规格：骑士黄\/单镜片￥128x2.*商品金额￥256.00物流配送快递费8元.*共2件,合计：￥272.00/)
  await tap(front().querySelector<HTMLElement>('.van-stepper__plus')!)
  await type('选填，请先和客服协商一致', '周六前要用')
  await tap('结算')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('支付408.00元')
  expect(sentTo(createProductOrder)).toEqual([])

  const before = await orders()
  await tick('微信付款')
  vi.advanceTimersByTime(500)
  pay.answers(outcome)
  screen().getByText('支付408.00元').click()
  await tap('支付408.00元')
  vi.advanceTimersByTime(1500)
  await calm()
  expect([toasts(), shownPage(), pay.asked.length]).toEqual([told, 'pageF/paySuccess/paySuccess', 1])
  const [order] = await orders()
  expect(order).toMatchObject({ lbPayMoney: 408, lbPayNum: 3, lbOrderRemark: '周六前要用', lb_pay_type: 3 })
  expect([(await orders()).length - before.length, location.hash.includes('type=0')]).toEqual([1, type_ === '0'])
})

test('a payment that is cancelled leaves an unpaid order and the page as they are', async () => {
  await openConfirmation(people.rider)
  await tap('结算')
  await tick('支付宝付款')
  pay.answers(undefined)
  await tap('支付136.00元')
  await reload()
  expect([toasts(), shownPage(), (await orders())[0]]).toMatchObject([[], 'pageF/confirmOrder/confirmOrder', { lbStatus: 1, lb_pay_type: 2 }])
})

test.each([
  ['during', new Promise(() => {}) as never, 0], ['hours after', new Promise(() => {}) as never, 3], ['at the end of', 'paid', 0],
] as const)('a phone that loads the app anew %s the payment shows the order, not the form once more', async (_, outcome, hours) => {
  await openConfirmation(people.rider)
  await tap('结算')
  await tick('微信付款')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  pay.answers(outcome)
  await tap('支付136.00元')
  vi.useRealTimers()
  vi.setSystemTime(Date.now() + hours * 3_600_000)
  await reload()
  expect(shownPage()).toBe('pageF/paySuccess/paySuccess')
})

test('whoever has gone elsewhere before WeChat answers is not fetched back', async () => {
  await openConfirmation(people.rider)
  await tap('结算')
  await tick('微信付款')
  let answer = () => {}
  pay.answers(new Promise(resolve => { answer = () => resolve('channelNotReady') }) as never)
  await tap('支付136.00元')
  void openPage('pageF/order/order')
  await calm()
  answer()
  await calm()
  expect(shownPage()).toBe('pageF/order/order')
})

test('only the sum on the button is paid: a tap that has to load the product first shows it', async () => {
  fails(queryProductDetails, 'offline')
  await openConfirmation(people.rider)
  await tap('结算')
  await tick('微信付款')
  fails(queryProductDetails)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('支付0元')
  await tap('支付136.00元')
  expect(sentTo(createProductOrder)).toEqual([])
  vi.advanceTimersByTime(500)
  pay.answers(undefined)
  await tap('支付136.00元')
  expect(sentTo(createProductOrder)).toMatchObject([{ payMoney: '136.00' }])
})

test('nothing is sent to an address that the page has not shown', async () => {
  fails(queryDefaultAddressByUserId, 'offline')
  await openConfirmation(people.rider)
  expect(text()).toMatch(/^提交订单加载失败，点击重试砾石/)
  await tap('结算')
  await tick('微信付款')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('支付136.00元')
  fails(queryDefaultAddressByUserId)
  vi.advanceTimersByTime(500)
  await tap('支付136.00元')
  expect([text(), toast.asked.at(-1), sentTo(createProductOrder)]).toEqual([expect.stringContaining('望京西园'), ['请确认收货地址'], []])
  vi.advanceTimersByTime(500)
  pay.answers(undefined)
  await tap('结算')
  await tap('支付136.00元')
  expect(sentTo(createProductOrder)).toHaveLength(1)
})

test('without a default address the order is refused; the one that is made the default shows on coming back', async () => {
  await openConfirmation(people.unverified)
  await tap('结算')
  await tick('微信付款')
  await tap('支付136.00元')
  expect(toasts()).toEqual(['请先设置默认地址'])

  await openConfirmation(people.rider)
  await tap('望京西园三区308号楼2单元1101')
  await tap(screen().getAllByLabelText('默认地址')[1]!)
  await goBack()
  await calm()
  expect(text()).toContain('浙江省杭州市西湖区文三路508号')
})
