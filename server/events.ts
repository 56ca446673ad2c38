import { chatUserId, writeNotice } from '../src/shared/chat/chatFrames'
import type { MessageType } from '../src/shared/chat/messageTypes'
import { send } from './chatSocket'
import { db, onceStored } from './database'
import { systemMessages } from './tables'

export interface News {
  /** Tells where the message centre lists it */
  type: MessageType
  /** The app acts on some titles of order messages. */
  title: string
  text: string
  /** The record that it leads to */
  about?: { kind: string; id: string }
}

/** Tells a user what somebody else has done: a row in the message centre, and a frame to the phones that have the app open. */
export function tell(userId: string, { type, title, text, about }: News) {
  const { lbMessageMsgtype, lbMessageTit, lbMessageMsg, createTime } = db.insert(systemMessages).values({
    userId, lbMessageMsgtype: type, lbMessageTit: title, lbMessageMsg: text, kind: about?.kind, recordId: about?.id,
  }).returning().get()
  onceStored(() => send([chatUserId(userId)], writeNotice({ lbMessageMsgtype, lbMessageTit, lbMessageMsg, createTime })))
}
