import { eq } from 'drizzle-orm'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import {
  orderselMessageReadOnlyCount, readMsgId, removeMessage, selMessageTypeReadOnlyCount, selMessageTypeReadOnlyPage, upMessageByIdRead,
} from '../../../src/api/message'
import { interactions, messageTypes } from '../../../src/shared/chat/messageTypes'
import { db } from '../../database'
import { people, seed } from '../../seed'
import { orders, purchases, systemMessages } from '../../tables'

beforeAll(seed)

const userId = people.student

/** One unread message of every type, named by it. */
beforeEach(() => {
  db.delete(systemMessages).where(eq(systemMessages.userId, userId)).run()
  db.insert(systemMessages).values(Object.values(messageTypes).flat().map(type =>
    ({ id: `m${type}`, userId, lbMessageMsgtype: type, lbMessageTit: `${type}`, lbMessageMsg: '' }))).run()
})

const unread = () => db.select().from(systemMessages).where(eq(systemMessages.userId, userId)).all()
  .filter(({ lbMessageReadonly }) => lbMessageReadonly === 2).map(({ id }) => id)

test('every message is counted once, and the lists hold what the counts say', async () => {
  const student = await phone(userId)
  const { result: all } = await student(orderselMessageReadOnlyCount, { userId, readonly: 2 })
  const { result } = await student(selMessageTypeReadOnlyCount, { userId, readonly: 2 })
  const { OrderMessage, NotificationMessage, CyclingMessage, ActiveMessage } = result
  const counts = [OrderMessage, NotificationMessage, CyclingMessage].map(({ count }) => count)
  expect(counts.reduce((sum, count) => sum + count, ActiveMessage.count)).toBe(all)
  expect(ActiveMessage.Attention.count + ActiveMessage.Comment.count).toBe(ActiveMessage.count)
  const lists = await Promise.all([1, 2, 3].map(type => student(selMessageTypeReadOnlyPage, { userId, type, pageNum: 0, pageSize: 50 })))
  expect(lists.map(({ result }) => result.total)).toEqual(counts)
  expect(lists[2]!.result.list.map(({ id }) => id)).toEqual(['m20', 'm19', 'm18'])
})

test('reading and deleting touches exactly what is named, and nobody else can do it', async () => {
  const [student, stranger] = await Promise.all([phone(userId), phone(people.nurse)])
  const before = unread()
  await stranger(readMsgId, { msgId: 'm1' })
  await stranger(removeMessage, { ids: 'm1' })
  expect((await stranger(upMessageByIdRead, { userId, msgtypes: '30', readonly: 1 })).code).not.toBe(200)
  await student(readMsgId, { msgId: [] })
  await student(removeMessage, { ids: '' })
  expect((await student(removeMessage, { ids: Array<string>(40_000).fill('x') })).code).toBe(200)
  expect(unread()).toEqual(before)

  await student(readMsgId, { msgId: ['m1', 'm2'] })
  await student(removeMessage, { ids: ['m3', 'm4'] })
  await student(upMessageByIdRead, { userId, msgtypes: interactions.join(), readonly: 1 })
  expect(unread()).toEqual(before.filter(id => !['m1', 'm2', 'm3', 'm4', 'm26', 'm27', 'm28', 'm29', 'm30'].includes(id)))
})

test('a message leads to the order or the motorcycle that it is about', async () => {
  const { id, lbVehicleId, lbVehicleRent } = db.select().from(orders).get()!
  db.update(systemMessages).set({ kind: 'order', recordId: id }).where(eq(systemMessages.id, 'm1')).run()
  db.update(systemMessages).set({ kind: 'vehicle', recordId: '2003' }).where(eq(systemMessages.id, 'm16')).run()
  const purchase = db.select().from(purchases).get()!
  db.update(systemMessages).set({ kind: 'purchase', recordId: purchase.id }).where(eq(systemMessages.id, 'm3')).run()
  const student = await phone(userId)
  const listed = async (type: number) => (await student(selMessageTypeReadOnlyPage, { userId, type, pageNum: 0, pageSize: 50 })).result.list
    .map(message => [message.id, message.lb_order_id, message.lb_vehicle_id, message.lb_vehicle_rent])
  expect(await listed(1)).toEqual(expect.arrayContaining([['m1', id, lbVehicleId, lbVehicleRent], ['m2', null, null, null]]))
  expect(await listed(2)).toEqual([['m17', null, null, null], ['m16', null, '2003', null]])
  const { result } = await student(selMessageTypeReadOnlyPage, { userId, type: 1, pageNum: 0, pageSize: 50 })
  expect(result.list.find(({ id }) => id === 'm3')).toMatchObject({ lb_purchase_id: purchase.id, lb_tenant_id: purchase.lbRentId })
})
