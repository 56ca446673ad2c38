import { chatUserId, writeNotice } from '../src/shared/chat/chatFrames'
import type { MessageType } from '../src/shared/chat/messageTypes'
import { send } from './chatSocket'
import { db, onceStored } from './database'
import { systemMessages } from './tables'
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

/** Tells a user what somebody else has done: a row in the message centre, and a frame to the phones that have the app open. */
export function tell(userId: string, { type, title, text, about }: News) {
  const message = { lbMessageMsgtype: type, lbMessageTit: title, lbMessageMsg: text, createTime: stamp() }
  db.insert(systemMessages).values({ ...message, userId, kind: about?.kind, recordId: about?.id }).run()
  onceStored(() => send([chatUserId(userId)], writeNotice(message)))
}
