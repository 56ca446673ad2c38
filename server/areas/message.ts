import { and, eq } from 'drizzle-orm'
import { orderselMessageReadOnlyCount } from '../../src/api/message'
import { answer } from '../answer'
import { db } from '../database'
import { systemMessages } from '../tables'

answer(orderselMessageReadOnlyCount, ({ userId, readonly }, asker) => db.$count(systemMessages, and(
  eq(systemMessages.userId, asker.sender(userId).id),
  eq(systemMessages.lbMessageReadonly, Number(readonly)),
)))
