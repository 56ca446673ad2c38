/** The message centre. */
import { post, type Id, type Page } from './endpoint'
import type { UserProfile } from './user'

export { selectFocusMutually } from './circle'

export interface SystemMessage {
  id: Id
  lb_message_tit: string
  lb_message_msg: string
  /** 1 read, 2 unread. */
  lb_message_readonly: number
  create_time: string
  /** Of an order, or the motorcycle for sale that a notice is about. */
  lb_vehicle_id?: Id | null
  // of order messages
  lb_order_id?: Id | null
  /** Of what has been bought. */
  lb_purchase_id?: Id | null
  /** Who rents or buys. */
  lb_tenant_id?: Id | null
  /** Yuan a day. */
  lb_vehicle_rent?: number | null
}

export interface UnreadMessages {
  count: number
  /** The newest first. */
  newTitle: Pick<SystemMessage, 'lb_message_tit' | 'lb_message_msg' | 'create_time'>[] | null
}

export { orderselMessageReadOnlyCount } from './start'
export interface UnreadByCategory {
  OrderMessage: UnreadMessages
  NotificationMessage: UnreadMessages
  CyclingMessage: UnreadMessages
  ActiveMessage: UnreadMessages & { /** Follows. */ Attention: UnreadMessages; Comment: UnreadMessages }
}
export const selMessageTypeReadOnlyCount =
  post<{ userId: Id; /** 2 = unread. */ readonly: number }, UnreadByCategory>('/LbMessage/selMessageTypeReadOnlyCount')
/** Pages count from 0. `type`: 1 orders, 2 notices, 3 riding activities. */
export const selMessageTypeReadOnlyPage =
  post<{ userId: Id; type: number; pageNum: number; pageSize: number }, Page<SystemMessage>>(
    '/LbMessage/selMessageTypeReadOnlyPage')
export const getMsgList = post('/LbMessage/selMessageToList')
export const readMsgId = post<{ msgId: Id | Id[] }>('/LbMessage/readOnly')
/** Marks every message of the types read: codes joined by ",". */
export const upMessageByIdRead =
  post<{ userId: Id; msgtypes: string; /** 1 = read. */ readonly: number }>('/LbMessage/upMessageByIdRead')
export const removeMessage = post<{ ids: Id | Id[] }>('/LbMessage/removeMessage')

/** What somebody wrote about a post of the user. */
export interface UserComment {
  id: Id
  username: string
  create_time: string
  comdetails: string
  // the post
  contentimage: string | null
  contenttext: string
  contenttime: string
}

/** Pages count from 0. */
export const selectUserCommentList =
  post<{ userid: Id; page: number; size: number }, Page<UserComment>>('/lbFriendsCircle/selectUserCommentList')

/** The people in a riding activity's room. `userIds` are joined by ",". */
export const selChatUUIdList = post<{ roomId: Id; userIds: string }, {
  /** 1 = published the activity, 0 = takes part. */
  userState: number
  user: Pick<UserProfile,
    'lbWechatUrl' | 'lbAlipayUrl' | 'lbHeadUrl' | 'lbWechatNickname' | 'lbAlipayNickname' | 'lbNickname' | 'lbMobile'>
}[]>('/lbUser/selChatUUIdList')

/** May this rental order be extended? Code 200 says yes. */
export const reletBefore = post<{ orderId: Id }>('/lbOrder/reletBefore')
