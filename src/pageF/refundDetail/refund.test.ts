import { eq } from 'drizzle-orm'
import { afterEach, expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed/people'
import { productOrderIn } from '../../../server/seed/mall'
import { productOrders } from '../../../server/tables'
import {
  applyForRefundProductNoDeliverGoods, applyRefundProductOrderDetails, findKuaiDiCode, queryProductOrderDetails, salesReturnRefund,
  salesReturnRefundProductOrderDetails,
} from '../../api/mall'
import { writeClipboard } from '../../platform/clipboard'
import { toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'
import { openPage } from '../../platform/pages'
import { productOrderState as at } from '../../shared/mall/productOrderState'

const text = () => front().textContent.replace(/\s+/g, ' ').trim()
const later = async (ms: number) => {
  await vi.advanceTimersByTimeAsync(ms)
  await calm()
}
/** Opens a page above the list of orders, as the buyer does. */
async function openAbove(path: Parameters<typeof openPage>[0], state: number) {
  await open('pageF/order/order', { type: '0' }, { as: people.rider })
  void openPage(path, { id: productOrderIn(state) })
  await calm()
}

afterEach(() => vi.useRealTimers())

test.each([
  [at.paid, /仅退款.*¥1798/, 'pageF/order/order'],
  [at.received, /退货退款.*¥129/, 'pageF/refundDetail/refundDetail'],
])('a refund is asked for in the state %i', async (state, says, then) => {
  await openAbove('pageF/applyRefund/applyRefund', state)
  expect(text()).toMatch(says)
  await type('请输入详细内容（最多100个字）', '尺码不对')
  fails(applyForRefundProductNoDeliverGoods, refusal('订单状态已变更，请查看最新状态', 506))
  await tap('立即提交')
  fails(applyForRefundProductNoDeliverGoods)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  for (const _ of ['double', 'tap']) screen().getByText('立即提交').click()
  await calm()
  await later(800)
  expect([sentTo(applyForRefundProductNoDeliverGoods), toast.asked, shownPage()]).toEqual([
    Array(2).fill({ productOrderId: productOrderIn(state), lbRefundReason: '尺码不对', lbRefundImg: '' }),
    [['订单状态已变更，请查看最新状态'], ['申请成功']], then,
  ])
})

test('what has been written about a refund survives a reload, and needs no answer before it', async () => {
  await openAbove('pageF/applyRefund/applyRefund', at.received)
  await type('请输入详细内容（最多100个字）', '尺码不对')
  fails(applyRefundProductOrderDetails, 'offline')
  await reload()
  expect([text(), screen().getByPlaceholderText<HTMLTextAreaElement>('请输入详细内容（最多100个字）').value]).toEqual([expect.stringMatching(/加载失败，点击重试.*立即提交/), '尺码不对'])
})

test.each([
  [at.refundAsked, /申请中，等待商家同意.*¥147.*微信.*￥ 139x1.*￥139.*快递费8元$/],
  [at.refused, /商家拒绝了您的退款申请.*元$/],
  [at.toSendBack, /商家同意了您的退款申请，请填写物流信息.*支付宝.*填写物流信息$/],
  [at.sentBack, /填写物流成功，等待商家处理/],
  [at.returnRefused, /商家拒绝了您的退款申请/],
  [at.refunded, /申请款项已退回.*¥298.*删除$/],
  [at.cancelled, /取消订单成功，申请款项已退回.*¥299.*包邮$/],
])('the progress of a refund in the state %i, with its time', async (state, says) => {
  await openAbove('pageF/refundDetail/refundDetail', state)
  const { lbBuyerApplyForTime, lbTurnDownTime, lbConsenTime, lbOddTime, lbConsentTime, lbConsentMoneybackTime } =
    db.select().from(productOrders).where(eq(productOrders.id, productOrderIn(state))).get()!
  const since = { 1: lbBuyerApplyForTime, 2: lbTurnDownTime, 3: lbConsenTime, 4: lbOddTime, 5: lbConsentTime, 6: lbTurnDownTime, 7: lbConsentMoneybackTime }[state]
  expect([text(), front().querySelector('.state-banner p')!.textContent]).toEqual([expect.stringMatching(says), since])
})

test('the return parcel is told to the merchant, and the refund’s page goes on', async () => {
  await openAbove('pageF/refundDetail/refundDetail', at.toSendBack)
  fails(salesReturnRefundProductOrderDetails, refusal('暂时无法读取'))
  await tap('填写物流信息')
  await tap('确认提交')
  expect([toast.asked, shownPage()]).toEqual([[['请填写物流公司']], 'pageF/addLogistics/addLogistics'])
  await type('请输入物流公司名称', '骑行快递')
  await type('请输入物流单号', '700099')
  choosePictures.answers(undefined)
  await tap('添加照片')
  expect(choosePictures.asked).toEqual([[{ count: 3 }]])
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('确认提交')
  await later(1000)
  expect([sentTo(salesReturnRefund)[1], shownPage()]).toEqual([
    { productOrderId: productOrderIn(at.toSendBack), lbRefundKuaidiCompany: '骑行快递', lbRefundKuaidiOrder: '700099', lbTrackingNumberImg: '' },
    'pageF/refundDetail/refundDetail',
  ])
  await later(1) // it looks again once it is drawn
  expect(text()).toContain('填写物流成功，等待商家处理')
})

test('who can’t read the refund is led back', async () => {
  await openAbove('pageF/refundDetail/refundDetail', at.refunded)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('删除')
  await later(800)
  expect([toast.asked, shownPage()]).toEqual([[['删除成功']], 'pageF/order/order'])
  fails(queryProductOrderDetails, refusal('该订单已删除'))
  void openPage('pageF/refundDetail/refundDetail', { id: productOrderIn(at.refunded) })
  await calm()
  await later(10)
  expect([toast.asked.at(-1), shownPage()]).toEqual([['该订单已删除'], 'pageF/order/order'])
})

test('a parcel’s events stand newest first, and its number can be copied', async () => {
  const query = { id: '700000000007511', shopId: productOrderIn(at.sent) }
  const event = { time: '2023-05-06 14:30:00', ftime: '2023-05-06 14:30:00', context: '已揽收' }
  fails(findKuaiDiCode, { body: { code: 200, message: '', result: { logisticsCompany: '骑行快递', data: [{ ...event, context: '派送中' }, event] } } })
  await open('pageF/logisticsInfo/logisticsInfo', query, { as: people.rider })
  expect(text()).toMatch(/雨燕 分体骑行雨衣.*¥ 189数量：1骑行快递:700000000007511复制05-0614:30派送中05-0614:30已揽收$/)
  expect([...front().querySelectorAll('li')].map(step => step.className)).toEqual(['active', 'last'])
  writeClipboard.answers(true)
  await tap('复制')
  expect([writeClipboard.asked, toast.asked[0]![0]]).toEqual([[['700000000007511']], '复制成功'])

  fails(findKuaiDiCode, refusal('暂无物流信息'))
  await open('pageF/logisticsInfo/logisticsInfo', query, { as: people.rider })
  expect([text(), toast.asked]).toEqual([expect.stringMatching(/数量：1:700000000007511复制$/), [['复制成功', expect.anything()]]])
})
