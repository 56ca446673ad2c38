import { chatUserId, writeNotice } from '../src/shared/chat/chatFrames'
import { send } from './chatSocket'
import { db, onceStored } from './database'
import { systemMessages, type Order } from './tables'

const types = { order: 1, notice: 16, ride: 18, returnReminder: 24, comment: 26, follow: 30 }

interface Happening {
  about: keyof typeof types
  /** The app acts on some titles of order messages. */
  title: string
  text: string
  order?: Pick<Order, 'id' | 'lbVehicleId' | 'lbVehicleRent'>
  /** The motorcycle for sale that a notice leads to. */
  vehicleId?: string
}

/** Tells a user what somebody else has done: a row in the message centre, and a frame to the phones that have the app open. */
export function tell(userId: string, { about, title, text, order, vehicleId }: Happening) {
  const { lbMessageMsgtype, lbMessageTit, lbMessageMsg, createTime } = db.insert(systemMessages).values({
    userId, lbMessageMsgtype: types[about], lbMessageTit: title, lbMessageMsg: text,
    lbOrderId: order?.id, lbVehicleId: order?.lbVehicleId ?? vehicleId, lbVehicleRent: order?.lbVehicleRent,
  }).returning().get()
  onceStored(() => send([chatUserId(userId)], writeNotice({ lbMessageMsgtype, lbMessageTit, lbMessageMsg, createTime })))
}
