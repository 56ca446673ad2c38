import type { UnreadByCategory, UnreadMessages } from '../../api/message'
import type { Notice } from '../../shared/chat/chatFrames'
import { kindOf, type MessageKind } from '../../shared/chat/messageTypes'
import { newDate, timeText } from '../../shared/newDate'

/** What the message centre's categories show on the message tab. */

const recordsOf: Record<MessageKind, (unread: UnreadByCategory) => UnreadMessages[]> = {
  order: ({ OrderMessage }) => [OrderMessage],
  notice: ({ NotificationMessage }) => [NotificationMessage],
  ride: ({ CyclingMessage }) => [CyclingMessage],
  comment: ({ ActiveMessage }) => [ActiveMessage, ActiveMessage.Comment],
  follow: ({ ActiveMessage }) => [ActiveMessage, ActiveMessage.Attention],
}

const none = (): UnreadMessages => ({ count: 0, newTitle: null })

/** Of a category that the service leaves out nothing is unread. */
export function whole({ OrderMessage, NotificationMessage, CyclingMessage, ActiveMessage }: Partial<UnreadByCategory>): UnreadByCategory {
  return {
    OrderMessage: OrderMessage ?? none(),
    NotificationMessage: NotificationMessage ?? none(),
    CyclingMessage: CyclingMessage ?? none(),
    ActiveMessage: {
      ...ActiveMessage ?? none(),
      Attention: ActiveMessage?.Attention ?? none(),
      Comment: ActiveMessage?.Comment ?? none(),
    },
  }
}

/** Counts a message that has just come. */
export function countNotice(unread: UnreadByCategory, { lbMessageMsgtype, lbMessageTit, lbMessageMsg, createTime }: Notice) {
  const kind = kindOf(lbMessageMsgtype)
  for (const record of kind ? recordsOf[kind](unread) : []) {
    record.count++
    record.newTitle = [{
      lb_message_tit: lbMessageTit ?? record.newTitle?.[0]?.lb_message_tit ?? '',
      lb_message_msg: lbMessageMsg,
      create_time: createTime,
    }]
  }
}

/** "3月7"; nothing for what is no time. */
export function monthDay(time: string | null | undefined) {
  const [, month, day] = /^\d{4}-(\d\d)-(\d\d)/.exec(timeText(newDate(time ?? ''))) ?? []
  return month ? `${Number(month)}月${Number(day)}` : ''
}
