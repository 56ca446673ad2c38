import { fireEvent } from '@testing-library/dom'
import { and, eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed/people'
import { orders, systemMessages } from '../../../server/tables'
import { readMsgId, reletBefore, removeMessage, selMessageTypeReadOnlyPage } from '../../api/message'
import { rentVehicleCance } from '../../api/order'
import { choose, toast } from '../../platform/dialogs'
import { goBack, openPage } from '../../platform/pages'
import { orderStatus } from '../../shared/orders/orderStatus'
import { useStore } from '../../store'

const userId = people.owner
const orderIn = (status: number) =>
  db.select().from(orders).where(and(eq(orders.lbOwnerId, userId), eq(orders.lbStatus, status))).get()!

/** The owner's only messages, the newest last. */
function write(titles: string[], { status = orderStatus.completed, type = 1 }: { status?: number | undefined; type?: number } = {}) {
  const { id: recordId } = orderIn(status)
  db.delete(systemMessages).where(eq(systemMessages.userId, userId)).run()
  db.insert(systemMessages).values(titles.map((lbMessageTit, n) => ({
    id: `m${n}`, userId, lbMessageMsgtype: type, lbMessageTit, lbMessageMsg: `内容${n}`, kind: 'order', recordId,
    createTime: `2021-03-07 10:00:${String(n).padStart(2, '0')}`,
  }))).run()
}

async function openList(titles: string[], status?: number) {
  write(titles, { status })
  await open('pageA/orderMessage/orderMessage', {}, { as: userId })
  useStore().SET_MSG_NO_READ(20)
}

const dots = () => screen().queryAllByLabelText('未读').length

async function holdDown(text: string) {
  fireEvent.contextMenu(screen().getByText(text))
  await calm()
}

test.each([
  ['续租规则', true, 'pageB/order/continue', ['orderID', 'people', 'carid']],
  ['续租规则', false],
  ['还车提醒', true, 'pageB/agreeReturn/agreeReturn', ['orderId', 'equipment']],
  ['还车提醒', false],
  ['订单改价', true],
  ['改价申请', undefined, 'pageB/order/changeRent', ['orderId', 'lbVehicleRent', 'moveZjin']],
  ['提醒还车', undefined, 'pageA/detail/detail', ['id', 'title', 'content', 'orderId', 'userType']],
])('%s, answered %s, leads to %s', async (title, answer, path?: string, keys?: string[]) => {
  await openList([title])
  fails(reletBefore, { body: { code: 200 } })
  openPage.answers(undefined)
  if (answer !== undefined) choose.answers(answer)
  await tap('内容0')
  expect(openPage.asked.map(([path, query]) => [path, Object.keys(query!)])).toEqual(path ? [[path, keys]] : [])
  expect(Object.values(openPage.asked[0]?.[1] ?? {})).not.toContain('')
  expect([sentTo(readMsgId), dots(), useStore().msgNoRead]).toEqual([[{ msgId: 'm0' }], 0, 19])
})

test('a return that has been accepted is not offered again: what the tenant owes would be waived', async () => {
  await openList(['还车提醒'], orderStatus.makeUpDue)
  choose.answers(true)
  await tap('内容0')
  expect([openPage.asked, toast.asked]).toEqual([[], [['订单状态已变更，请查看最新状态']]])
})

test('an order whose tenant isn’t told is not offered: its page would take everybody for the owner', async () => {
  const message = { id: 'm0', lb_message_tit: '提醒还车', lb_message_msg: '请尽快还车', lb_message_readonly: 1, create_time: '', lb_order_id: '7' }
  fails(selMessageTypeReadOnlyPage, { body: { code: 200, result: { list: [message], total: 1 } } })
  await open('pageA/orderMessage/orderMessage', {}, { as: people.rider })
  await tap('请尽快还车')
  expect(openPage.asked).toEqual([['pageA/detail/detail', { id: 'm0', title: '提醒还车', content: '请尽快还车' }]])
})

test('the penalty is the owner\'s choice; a tap beside the question decides nothing', async () => {
  const { id } = orderIn(orderStatus.cancellationAsked)
  await openList(['违约金通知'], orderStatus.cancellationAsked)
  choose.answers(undefined, true)
  await tap('内容0')
  expect(sentTo(rentVehicleCance)).toEqual([])
  await tap('内容0')
  expect(sentTo(rentVehicleCance)).toEqual([{ orderId: id, type: '1' }])
  expect(toast.asked.at(-1)).toEqual(['取消成功', { icon: 'success' }])
  expect(useStore().msgNoRead).toBe(19)
  expect(db.select().from(orders).where(eq(orders.id, id)).get()?.lbStatus).toBe(orderStatus.cancelled)
})

test('messages come five at a time, each once though new ones arrive, and the end is told', async () => {
  await openList(Array.from({ length: 11 }, (_, n) => `第${n}条`))
  db.insert(systemMessages).values({ userId, lbMessageMsgtype: 1, lbMessageTit: '新的', lbMessageMsg: '' }).run()
  for (let page = 0; page < 3; page++) await toEnd()
  expect([...front().querySelectorAll('h2')].map(title => title.textContent)).toEqual(Array.from({ length: 11 }, (_, n) => `第${10 - n}条`))
  await toEnd()
  expect(toast.asked).toEqual([['我也是有底线的哦！']])
})

test('a selection is marked and deleted together, or stays as it is when that is refused', async () => {
  await openList(['甲', '乙', '丙'])
  await holdDown('乙')
  await tap('多选')
  await tap('删除')
  expect([toast.asked, sentTo(removeMessage)]).toEqual([[['请选择要删除的内容']], []])

  const [first, second] = screen().getAllByLabelText('选择')
  await tap(first!)
  await tap(second!)
  await tap(second!)
  await tap('全选')
  await tap(second!)
  fails(readMsgId, refusal('稍后再试'))
  await tap('标为已读')
  expect([dots(), useStore().msgNoRead]).toEqual([3, 20])
  fails(readMsgId)
  await tap('标为已读')
  expect([dots(), useStore().msgNoRead, screen().queryAllByLabelText('选择')]).toEqual([1, 18, []])

  await holdDown('乙')
  void tap('删除此条')
  await tap('删除此条')
  expect([front().textContent, useStore().msgNoRead]).toEqual([expect.not.stringContaining('乙'), 17])
})

test('riding notices open their text only, which a reload doesn\'t lose', async () => {
  write(['续租规则'], { type: 18 })
  await open('pageA/noticeList/noticeList', { type: '3' }, { as: userId })
  expect(front().textContent).toContain('骑行通知')
  await tap('续租规则')
  expect(openPage.asked).toEqual([])
  await tap('内容0')
  expect(shownPage()).toBe('pageA/detail/detail')
  const [path, query] = openPage.asked[0]!
  expect(useStore().msgDetails).toEqual({ id: 'm0', title: '续租规则', content: '内容0' })
  await goBack()
  expect([dots(), sentTo(selMessageTypeReadOnlyPage).length]).toEqual([0, 1])
  await open(path, query, { as: userId })
  expect(front().textContent).toContain('内容0')
})
