import { and, desc, eq, inArray, sql } from 'drizzle-orm'
import {
  orderselMessageReadOnlyCount, readMsgId, removeMessage, selMessageTypeReadOnlyCount, selMessageTypeReadOnlyPage,
  upMessageByIdRead,
} from '../../../src/api/message'
import { interactions, messageTypes } from '../../../src/shared/chat/messageTypes'
import { answer } from '../../answer'
import { db } from '../../database'
import { onClosing } from '../../people/closing'
import { isOneOf, numberOf, page } from '../../rows'
import type { Asker } from '../../session'
import { orders, purchases, systemMessages as messages } from '../../tables'

const isRead = (readonly?: string) => eq(messages.lbMessageReadonly, Number(readonly))
const newestFirst = [desc(messages.createTime), desc(messages.id)]

answer(orderselMessageReadOnlyCount, ({ userId, readonly }, asker) =>
  numberOf(messages, and(eq(messages.userId, asker.sender(userId).id), isRead(readonly))))

answer(selMessageTypeReadOnlyCount, ({ userId, readonly }, asker) => {
  const { id } = asker.sender(userId)
  const told = (types: readonly number[]) => {
    const those = and(eq(messages.userId, id), isRead(readonly), inArray(messages.lbMessageMsgtype, types))
    return {
      count: numberOf(messages, those),
      newTitle: db.select({ lb_message_tit: messages.lbMessageTit, lb_message_msg: messages.lbMessageMsg, create_time: messages.createTime })
        .from(messages).where(those).orderBy(...newestFirst).limit(1).all(),
    }
  }
  return {
    OrderMessage: told(messageTypes.order),
    NotificationMessage: told(messageTypes.notice),
    CyclingMessage: told(messageTypes.ride),
    ActiveMessage: { ...told(interactions), Attention: told(messageTypes.follow), Comment: told(messageTypes.comment) },
  }
})

const listed = new Map<string, readonly number[]>([['1', messageTypes.order], ['2', messageTypes.notice], ['3', messageTypes.ride]])

answer(selMessageTypeReadOnlyPage, ({ userId, type = '', pageNum, pageSize }, asker) => {
  const ofType = and(eq(messages.userId, asker.sender(userId).id), inArray(messages.lbMessageMsgtype, listed.get(type) ?? []))
  return page(db.select({
    id: messages.id,
    lb_message_tit: messages.lbMessageTit,
    lb_message_msg: messages.lbMessageMsg,
    lb_message_readonly: messages.lbMessageReadonly,
    create_time: messages.createTime,
    lb_order_id: orders.id,
    lb_purchase_id: purchases.id,
    lb_tenant_id: sql<string | null>`coalesce(${orders.lbTenantId}, ${purchases.lbRentId})`,
    lb_vehicle_id: sql<string | null>`CASE ${messages.kind} WHEN 'vehicle' THEN ${messages.recordId} ELSE ${orders.lbVehicleId} END`,
    lb_vehicle_rent: orders.lbVehicleRent,
  }).from(messages).leftJoin(orders, and(eq(messages.kind, 'order'), eq(orders.id, messages.recordId)))
    .leftJoin(purchases, and(eq(messages.kind, 'purchase'), eq(purchases.id, messages.recordId)))
    .where(ofType).orderBy(...newestFirst), pageNum, pageSize)
})

/** Of the messages that the ids name the asker's own. */
const own = (asker: Asker, ids = '') => and(eq(messages.userId, asker.sender().id), isOneOf(messages.id, ids.split(',')))

answer(readMsgId, ({ msgId }, asker) => {
  db.update(messages).set({ lbMessageReadonly: 1 }).where(own(asker, msgId)).run()
})

answer(removeMessage, ({ ids }, asker) => {
  db.delete(messages).where(own(asker, ids)).run()
})

answer(upMessageByIdRead, ({ userId, msgtypes = '' }, asker) => {
  const those = and(eq(messages.userId, asker.sender(userId).id), isOneOf(messages.lbMessageMsgtype, msgtypes.split(',')))
  db.update(messages).set({ lbMessageReadonly: 1 }).where(those).run()
})

onClosing({ removes: ({ id }) => db.delete(messages).where(eq(messages.userId, id)).run() })
