import { sql } from 'drizzle-orm'
import { chatUserId, writeNotice } from '../src/shared/chat/chatFrames'
import type { MessageType } from '../src/shared/chat/messageTypes'
import { send } from './chatSocket'
import { db, onceStored } from './database'
import { newId, systemMessages } from './tables'
import { stamp } from './time'

export interface News {
  /** Tells where the message centre lists it */
  type: MessageType
  /** The app acts on some titles of order messages. */
  title: string
  text: string
  /** The record that it leads to */
  about?: { kind: string; id: string }
}

const slot = sql.placeholder
// Prepared: one step may concern hundreds.
const insertion = db.insert(systemMessages).values({
  id: slot('id'), userId: slot('userId'), lbMessageMsgtype: slot('type'), lbMessageTit: slot('title'), lbMessageMsg: slot('text'),
  kind: slot('kind'), recordId: slot('recordId'), createTime: slot('createTime'),
}).prepare()

/** Tells a user what somebody else has done: a row in the message centre, and a frame to the phones that have the app open. */
export function tell(userId: string, { type, title, text, about }: News) {
  const createTime = stamp()
  insertion.run({ id: newId(), userId, type, title, text, kind: about?.kind ?? null, recordId: about?.id ?? null, createTime })
  onceStored(() => send([chatUserId(userId)], writeNotice({ lbMessageMsgtype: type, lbMessageTit: title, lbMessageMsg: text, createTime })))
}
