import { and, eq, like, ne, sum } from 'drizzle-orm'
import { beforeAll, beforeEach, describe, expect, test } from 'vitest'
import { payNow, phone } from '../../../tests/support/phone'
import {
  affirmConsignee, againPayProduct, applyForRefundProductNoDeliverGoods, applyRefundProductOrderDetails, createProductOrder, deleteAdderssById,
  deleteProductOrder, findKuaiDiCode, myProductOrderList, myProductOrderNum, orderProductEvaluate, queryProductDetails, queryProductOrderDetails,
  remindDeliverGoods, salesReturnRefund,
} from '../../../src/api/mall'
import { userLogout } from '../../../src/api/user'
import { productOrderState as at, productOrderStatus } from '../../../src/shared/mall/productOrderState'
import { doChores } from '../../chores'
import { db } from '../../database'
import { productOrderMoves, stepProductOrder } from '../../mall/moves'
import { parcelEvents } from '../../mall/parcel'
import { people, seed } from '../../seed'
import { productOrderIn } from '../../seed/mall'
import { settings } from '../../settings'
import { chatMessages, ledger, payments, productOrders } from '../../tables'
import { happenAt, minute } from '../../time'

type Phone = Awaited<ReturnType<typeof phone>>
let rider: Phone

beforeAll(seed)
beforeEach(async () => {
  rider = await phone(people.rider)
  settings.mallRefunds = undefined
})

const orderBy = (id: string) => db.select().from(productOrders).where(eq(productOrders.id, id)).get()!
const stateOf = (id: string) => orderBy(id).lbOrderDetailsType
const later = (minutes: number) => happenAt(new Date(Date.now() + minutes * minute), doChores)

/** What the operator has of an order's money; nothing else may be left anywhere. */
function kept(recordId: string) {
  const ofOrder = and(eq(ledger.kind, 'productOrder'), eq(ledger.recordId, recordId))
  const rows = db.select({ wallet: ledger.wallet, yuan: sum(ledger.amount).mapWith(ledger.amount) }).from(ledger).where(ofOrder).groupBy(ledger.wallet).all()
  expect(rows.filter(({ wallet, yuan }) => wallet !== 'platform' && yuan)).toEqual([])
  return rows.find(({ wallet }) => wallet === 'platform')?.yuan ?? 0
}

const steps = {
  pay: (id: string) => rider(againPayProduct, { productOrderId: id, userId: people.rider, type: 2 }),
  remind: (id: string) => rider(remindDeliverGoods, { productOrderId: id }),
  receive: (id: string) => rider(affirmConsignee, { productOrderId: id }),
  ask: (id: string) => rider(applyForRefundProductNoDeliverGoods, { productOrderId: id }),
  return: (id: string) => rider(salesReturnRefund, { productOrderId: id, lbRefundKuaidiCompany: '骑行快递', lbRefundKuaidiOrder: '77' }),
  review: (id: string) => rider(orderProductEvaluate, { orderId: id, lbCount: '不错' }),
  remove: (id: string) => rider(deleteProductOrder, { productOrderId: id }),
}
type Step = keyof typeof steps

/** What the buyer can do in each state, and where that leads. */
const allowed: [keyof typeof at, Partial<Record<Step, number>>][] = [
  ['unpaid', { pay: at.unpaid, remove: at.gone }],
  ['paid', { remind: at.paid, ask: at.refundAsked }],
  ['sent', { receive: at.received }],
  ['received', { ask: at.refundAsked, review: at.received, remove: at.received }],
  ['refundAsked', {}],
  ['refused', { ask: at.refundAsked }],
  ['toSendBack', { return: at.sentBack, review: at.toSendBack }],
  ['sentBack', { review: at.sentBack }],
  ['returnRefused', { ask: at.refundAsked, review: at.returnRefused }],
  ['refunded', { remove: at.refunded }],
  ['cancelled', { remove: at.cancelled }],
]

test.each(allowed.flatMap(([state, can]) => (Object.keys(steps) as Step[]).map(step => [step, state, can[step]] as const)))(
  '"%s" in the state "%s" leads to %s', async (step, state, to) => {
    const id = productOrderIn(at[state])
    const { code, message } = await steps[step](id)
    expect([code, stateOf(id)]).toEqual(to === undefined ? [message === '收货后才能评价' ? 500 : 506, at[state]] : [200, to])
  })

test('each seeded order’s money adds up: what was sent keeps its postage', () => {
  const { refunded, cancelled, unpaid } = at
  for (const { id, lbOrderDetailsType: state, lbPayMoney, lbPayFreightMoney } of db.select().from(productOrders).all()) {
    expect(kept(id)).toBe(state === refunded ? lbPayFreightMoney : state === cancelled || state === unpaid ? 0 : lbPayMoney)
  }
  expect(kept(productOrderIn(refunded))).toBe(16)
})

const wish = { productId: '7014', productSpecificationId: '701401', payNum: 3, payMoney: '684.00', payType: 3, lbOrderRemark: '', userId: people.rider }

async function bought() {
  const { result } = await rider(createProductOrder, wish)
  expect(await payNow(result)).toBe('支付成功')
  return result.orderId
}

describe('an order', () => {
  test('costs what the shelf says, and goes to the address of that day', async () => {
    const buyers = async () => (await rider(queryProductDetails, { productId: wish.productId })).result.lbPayNum
    const before = await buyers()
    const id = await bought()
    expect(orderBy(id)).toMatchObject({ lbPayProductMoney: 654, lbPayFreightMoney: 30, lbPayMoney: 684, lbOrderDetailsType: at.paid, lbCity: '北京市' })
    expect([kept(id), await buyers() - before]).toEqual([684, 1])

    for (const [change, message] of [
      [{ payMoney: '6.84' }, '商品价格已变更，请返回商品页重新选择'], [{ payNum: -1 }, '每次可以购买1到999件'], [{ payNum: 1.5 }, '每次可以购买1到999件'],
      [{ productSpecificationId: '700100' }, '请选择商品规格'], [{ payType: 1 }, '请选择支付方式'],
    ] as const) expect(await rider(createProductOrder, { ...wish, ...change })).toMatchObject({ code: 500, message })
    await rider(deleteAdderssById, { addressId: '7401' })
    expect(await rider(createProductOrder, wish)).toMatchObject({ code: 500, message: '请先设置默认地址' })
    expect(orderBy(id).lbMinuteAddress).toContain('望京')
  })

  test.each(['runs out after half an hour', 'is cancelled'])('that %s can’t be paid any more', async how => {
    const { result } = await rider(createProductOrder, wish)
    const paid = db.select().from(payments).all().length
    if (how === 'is cancelled') await steps.remove(result.orderId)
    else {
      later(29)
      expect(stateOf(result.orderId)).toBe(at.unpaid)
      later(31)
    }
    expect(await payNow(result)).toBe('订单状态已变更，请查看最新状态')
    expect([stateOf(result.orderId), kept(result.orderId), db.select().from(payments).all().length]).toEqual([at.gone, 0, paid])
    expect(await rider(queryProductOrderDetails, { productOrderId: result.orderId })).toMatchObject({ code: 500, message: '该订单已删除' })
  })

  test('has all its money shared out by a paid step that leaves it where it is', async () => {
    const id = await bought()
    const { dueTime } = orderBy(id)
    productOrderMoves.push({ from: [at.paid], who: 'buyer', by: 'express', owed: () => 5, also: ({ lbPayMoney }) => ({ lbPayMoney: lbPayMoney + 5 }) })
    happenAt(new Date(Date.now() + minute), () => stepProductOrder(id, 'buyer', 'express', {}, 5))
    productOrderMoves.pop()
    expect([kept(id), orderBy(id)]).toEqual([689, expect.objectContaining({ lbPayMoney: 689, dueTime })])
  })

  test('is nobody else’s', async () => {
    const nurse = await phone(people.nurse)
    const [productOrderId, trackingNumber] = [productOrderIn(at.sent), orderBy(productOrderIn(at.sent)).lbKuaidiOrder!]
    expect([
      await nurse(queryProductOrderDetails, { productOrderId }), await nurse(affirmConsignee, { productOrderId }), await nurse(findKuaiDiCode, { trackingNumber }),
      await nurse(againPayProduct, { productOrderId: productOrderIn(at.unpaid), type: 2 }), await nurse(myProductOrderList, { userId: people.rider }),
    ].map(({ code, result }) => [code, result])).toEqual(Array(5).fill([500, null]))
  })
})

describe('the merchant', () => {
  test('sends after ten minutes, or a moment after a reminder; the parcel then moves on', async () => {
    const [quiet, reminded] = [await bought(), await bought()]
    await steps.remind(reminded)
    later(1)
    expect([stateOf(quiet), stateOf(reminded)]).toEqual([at.paid, at.sent])
    later(11)
    expect(stateOf(quiet)).toBe(at.sent)
    const { data } = happenAt(new Date(Date.now() + 20 * minute), () => parcelEvents(orderBy(quiet)))
    expect(data.map(({ context }) => context)).toEqual([expect.stringContaining('发往北京市'), expect.stringContaining('到达'), expect.stringContaining('已发货')])
  })

  test('pays all back before it has sent something, and else the goods once they are back', async () => {
    const [unsent, sent] = [await bought(), await bought()]
    const offer = async (productOrderId: string) => (await rider(applyRefundProductOrderDetails, { productOrderId })).result
    expect(await offer(unsent)).toEqual({ money: 684, type: 1 })
    await steps.ask(unsent)
    later(1)
    expect([stateOf(unsent), kept(unsent)]).toEqual([at.cancelled, 0])

    later(11)
    await steps.receive(sent)
    expect(await offer(sent)).toEqual({ money: 654, type: 2 })
    await steps.ask(sent)
    later(1)
    expect([stateOf(sent), kept(sent)]).toEqual([at.toSendBack, 684])
    const [message] = db.select().from(chatMessages).where(like(chatMessages.chatRoomMessageSingContent, `%${orderBy(sent).lbOrderNo}%`)).all()
    expect(message).toMatchObject({ chatRoomMessageSingFrom: `mt${people.mall}`, chatRoomMessageSingContent: expect.stringContaining('上海市嘉定区安亭镇') })

    expect(await rider(salesReturnRefund, { productOrderId: sent, lbRefundKuaidiCompany: ' ', lbRefundKuaidiOrder: '7' })).toMatchObject({ message: '请填写物流公司' })
    expect(await rider(salesReturnRefund, { productOrderId: sent, lbRefundKuaidiCompany: '骑行快递' })).toMatchObject({ message: '请填写物流单号' })
    await steps.return(sent)
    later(1)
    expect([stateOf(sent), kept(sent)]).toEqual([at.refunded, 30])
    expect(db.select().from(ledger).where(and(eq(ledger.recordId, sent), eq(ledger.wallet, people.rider), eq(ledger.amount, -654))).get()!.channel).toBe('wxpay')
  })

  test('takes goods of their own back, too', async () => {
    const id = productOrderIn(at.sent)
    db.update(productOrders).set({ lbUserId: people.mall }).where(eq(productOrders.id, id)).run()
    const ownPhone = await phone(people.mall)
    await ownPhone(affirmConsignee, { productOrderId: id })
    await ownPhone(applyForRefundProductNoDeliverGoods, { productOrderId: id })
    later(1)
    expect(stateOf(id)).toBe(at.toSendBack)
  })

  test('that refuses sends what it hasn’t sent, and decides anew when asked again', async () => {
    settings.mallRefunds = 'refused'
    const [unsent, sent] = [await bought(), productOrderIn(at.sentBack)]
    await steps.ask(unsent)
    later(1)
    expect(stateOf(unsent)).toBe(at.refused)
    later(12)
    expect([stateOf(unsent), kept(unsent)]).toEqual([at.sent, 684])
    await steps.receive(unsent)
    await steps.ask(unsent)
    later(1)
    later(30)
    expect(stateOf(unsent), 'it has been sent once').toBe(at.refused)

    settings.mallRefunds = undefined
    const refusedReturn = productOrderIn(at.returnRefused)
    await steps.ask(refusedReturn)
    later(1)
    expect([stateOf(refusedReturn), stateOf(sent)], 'the goods are back already').toEqual([at.refunded, at.sentBack])
  })
})

test('the tabs show and count the same orders; a deleted one is in none', async () => {
  const tab = async (lbPayStatus: number | '') => {
    const { result } = await rider(myProductOrderList, { userId: people.rider, lbPayStatus, pageNum: 0, pageSize: 20 })
    expect(result.list).toHaveLength(result.total)
    return result.list.map(({ lbOrderDetailsType, lbStatus }) => [lbOrderDetailsType, lbStatus])
  }
  const states = [at.unpaid, at.paid, at.sent, at.refundAsked, at.refused, at.received, at.toSendBack, at.sentBack, at.returnRefused, at.refunded, at.cancelled]
    .map(state => [state, productOrderStatus(state)])
  expect([await tab(''), await tab(1), await tab(2), await tab(3), await tab(4)]).toEqual([states, [states[0]], [states[1]], [states[2]], states.filter(([, status]) => status! > 4)])
  await steps.remove(productOrderIn(at.refunded))
  expect((await rider(myProductOrderNum, { userId: people.rider })).result).toEqual({ noPay: 1, sendGoods: 1, shipped: 1, salesReturn: 6 })
})

test.each([[at.paid, false], [at.sent, false], [at.sentBack, false], [at.refused, false], [at.returnRefused, true], [at.received, true], [at.unpaid, true]])(
  'with nothing but an order in the state %i the account can be closed: %s', async (state, canClose) => {
    const id = productOrderIn(state)
    db.update(productOrders).set({ lbUserId: people.unsigned }).where(eq(productOrders.id, id)).run()
    const { code } = await (await phone(people.unsigned))(userLogout, { userId: people.unsigned })
    expect(code === 200).toBe(canClose)
    expect(db.select().from(productOrders).where(and(eq(productOrders.id, id), ne(productOrders.lbMobile, ''))).all()).toHaveLength(canClose ? 0 : 1)
  })
