import type { Id } from '../../api/endpoint'
import type { MessageNode, ReplyNode, UsedVehicle, VehicleMessage } from '../../api/usedCar'
import type { OrNull } from '../../api/vehicle'
import { newDate } from '../../shared/newDate'
import { shortened } from '../../shared/shortened'

/** What the page shows of a motorcycle for sale: nothing here asks or draws. */

/** The record, or before it has come what the list has told. */
export type ShownVehicle = Partial<OrNull<UsedVehicle>> & { lb_uploading_user_id?: Id; isGlimpse?: true }

export function saleState({ lb_if_reserve, ifReserve, isGlimpse }: ShownVehicle) {
  if (isGlimpse) return ''
  if (lb_if_reserve !== 1) return '已出售'
  return ifReserve ? '已预订' : '出售中'
}

/** A long description, folded. */
export const shortForm = (text: string) => shortened(text, 62)

/** How many of the pictures take the whole width; the others stand in pairs. */
export const fullWidth = (count: number) => count > 3 && count % 2 ? 3 : count > 4 ? 4 : count

const minute = 60_000
const units = [[24 * 60 * minute, '天'], [60 * minute, '小时'], [minute, '分钟']] as const

export function timeAgo(time: string, now = Date.now()) {
  const passed = now - newDate(time).getTime()
  const unit = passed >= 10 * minute && units.find(([length]) => passed >= length)
  return unit ? `${Math.round(passed / unit[0])}${unit[1]}前更新了车辆` : '刚刚更新'
}

// --- messages ------------------------------------------------------------------------------------

/** A message or reply as it stands in the list, with what an answer to it sends. */
interface Entry {
  /** 0 to 2 */
  level: number
  id: Id
  author: string
  userid?: Id
  /** Whom a reply to a reply answers. */
  answered?: string
  text: string
  time: string
  /** Of a message; replies have no likes. */
  message?: VehicleMessage
  answer: { commentid: Id; commentbackstatus: string; becommentname: string }
}

/** The tree as one list. Replies to the third level stand on it, too: they belong to the second. */
export function entriesOf(tree: MessageNode[]): Entry[] {
  const below = (nodes: ReplyNode[] | null, level: number, parent?: Id): Entry[] =>
    (nodes ?? []).flatMap(({ lbVehicleLeaveReply: reply, replyNodes }) => [{
      ...common(reply, level),
      answered: reply.commentbackstatus === 1 ? reply.becommentname : undefined,
      answer: { commentid: parent ?? reply.id, commentbackstatus: '1', becommentname: reply.username },
    }, ...level < 2 ? below(replyNodes, level + 1, reply.id) : []])

  return tree.flatMap(({ lbVehicleLeaveComment: message, replyNodes }) => [{
    ...common(message, 0),
    message,
    answer: { commentid: message.id, commentbackstatus: '0', becommentname: message.username },
  }, ...below(replyNodes, 1)])
}

const common = ({ id, userid, username, comdetails, createTime }: VehicleMessage | ReplyNode['lbVehicleLeaveReply'], level: number) =>
  ({ id, userid, level, author: username, text: comdetails, time: createTime })
