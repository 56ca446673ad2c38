import { and, desc, eq, getTableColumns, inArray, isNotNull, isNull } from 'drizzle-orm'
import { selectReportList } from '../../../src/api/activity'
import {
  delLeaveGiveLike, insertCommentReport, insertLeaveComment, insertLeaveGiveLike, insertLeaveReply, insertVehicleReport, selectLeaveCommentList,
  type ReplyNode,
} from '../../../src/api/usedCar'
import { refusedMessage } from '../../../src/pageE/leaveMessage/rules'
import { nameOf, pictureOf } from '../../../src/shared/people/person'
import { reportReasons } from '../../../src/shared/reportReasons'
import { answer } from '../../answer'
import { db, together } from '../../database'
import { tell } from '../../events'
import { checkPublished } from '../../published'
import { refuse } from '../../refusal'
import { page } from '../../rows'
import { reports, users, vehicleMessageLikes as likes, vehicleMessages as messages, type User } from '../../tables'
import { visibleVehicle } from '../../vehicles'

/** What buyers ask and sellers answer in public under a motorcycle for sale. */

type Message = typeof messages.$inferSelect

const messageBy = (id = '') => db.select().from(messages).where(eq(messages.id, id)).get() ?? refuse('该留言不存在')

/** Names and pictures are those of today. */
function facesOf(rows: Message[]) {
  const ids = [...new Set(rows.map(({ userid }) => userid))]
  const authors = new Map(db.select().from(users).where(inArray(users.id, ids)).all().map(user => [user.id, user]))
  return (id: string | null) => {
    const author = authors.get(id ?? '') ?? {}
    return { username: nameOf(author), headportrait: pictureOf(author) }
  }
}

answer(selectLeaveCommentList, ({ vehicleid, page: number, size }, asker) => {
  const viewer = asker.user?.id
  const { id } = visibleVehicle(vehicleid, viewer)
  const likesOf = (userid?: string) => db.$count(likes, and(eq(likes.leaveid, messages.id), userid === undefined ? undefined : eq(likes.userid, userid)))
  const { list, ...counts } = page(
    db.select({ ...getTableColumns(messages), likenum: likesOf(), givelikenum: likesOf(viewer ?? '') }).from(messages)
      .where(and(eq(messages.vehicleid, id), isNull(messages.commentbackid))).orderBy(desc(messages.createTime), desc(messages.id)),
    number, size, 0)
  const replies = db.select().from(messages).where(and(eq(messages.vehicleid, id), isNotNull(messages.commentbackid)))
    .orderBy(messages.createTime, messages.id).all()
  const faceOf = facesOf([...list, ...replies])

  const below = new Map<string | null, Message[]>([...list, ...replies].map(({ id }) => [id, []]))
  for (const reply of replies) below.get(reply.commentbackid)?.push(reply)
  const nodesBelow = (id: string, level = 0): ReplyNode[] => below.get(id)!.map(({ beuserid, ...reply }) => ({
    lbVehicleLeaveReply: { ...reply, ...faceOf(reply.userid), becommentname: faceOf(beuserid).username, commentbackstatus: level },
    replyNodes: nodesBelow(reply.id, 1),
  }))
  return { ...counts, list: list.map(message =>
    ({ lbVehicleLeaveComment: { ...message, ...faceOf(message.userid) }, replyNodes: nodesBelow(message.id) })) }
})

// --- writing -------------------------------------------------------------------------------------

interface Written {
  to: string
  title: string
  text: string
}

function write(user: User, message: typeof messages.$inferInsert, { to, title, text }: Written) {
  const refused = refusedMessage(message.comdetails)
  if (refused) refuse(refused)
  checkPublished(user, message.comdetails)
  together(() => {
    db.insert(messages).values(message).run()
    if (to !== user.id) tell(to, { about: 'notice', title, vehicleId: message.vehicleid, text: `${nameOf(user)}${text}：${message.comdetails}` })
  })
}

answer(insertLeaveComment, ({ vehicleid, userid, comdetails = '' }, asker) => {
  const user = asker.sender(userid)
  const vehicle = visibleVehicle(vehicleid, user.id)
  write(user, { vehicleid: vehicle.id, userid: user.id, comdetails },
    { to: vehicle.lbUploadingUserId, title: '新的留言', text: `在您的“${vehicle.lbVehicleName}”下留言` })
})

answer(insertLeaveReply, ({ commentbackid, becommentname, comdetails = '' }, asker) => {
  const user = asker.sender()
  let above = messageBy(commentbackid)
  // Pages show three levels: whatever answers the third stands on it, too.
  const parent = above.commentbackid && messageBy(above.commentbackid)
  if (parent && parent.commentbackid) above = parent
  const vehicle = visibleVehicle(above.vehicleid, user.id)
  // The phone tells only a name: it stands for somebody who has written there.
  const thread = [above, ...above.commentbackid ? db.select().from(messages).where(eq(messages.commentbackid, above.id)).all() : []]
  const faceOf = facesOf(thread)
  const answered = thread.findLast(({ userid }) => faceOf(userid).username === becommentname) ?? above
  write(user, { vehicleid: vehicle.id, userid: user.id, comdetails, commentbackid: above.id, beuserid: answered.userid },
    { to: answered.userid, title: '新的回复', text: `在“${vehicle.lbVehicleName}”下回复了您` })
})

answer(insertLeaveGiveLike, ({ leaveid, userid }, asker) => {
  db.insert(likes).values({ leaveid: messageBy(leaveid).id, userid: asker.sender(userid).id }).onConflictDoNothing().run()
})

answer(delLeaveGiveLike, ({ leaveid = '', userid }, asker) => {
  db.delete(likes).where(and(eq(likes.leaveid, leaveid), eq(likes.userid, asker.sender(userid).id))).run()
})

// --- reports -------------------------------------------------------------------------------------

const reasons = reportReasons.map((reportname, n) => ({ id: String(n + 1), reportname }))
answer(selectReportList, () => reasons)

/** For the operator's staff. Of several by one user the last counts. */
function report(userid: string, about: 'vehicle' | 'vehicle message', recordId: string, reportid = '') {
  if (!reasons.some(({ id }) => id === reportid)) refuse('请选择举报理由')
  db.insert(reports).values({ userid, about, recordId, reportid })
    .onConflictDoUpdate({ target: [reports.userid, reports.about, reports.recordId], set: { reportid } }).run()
}

answer(insertVehicleReport, ({ vehicleid, reportid, userid }, asker) => {
  const user = asker.sender(userid)
  report(user.id, 'vehicle', visibleVehicle(vehicleid, user.id).id, reportid)
})

answer(insertCommentReport, ({ leaveid, reportid, userid }, asker) =>
  report(asker.sender(userid).id, 'vehicle message', messageBy(leaveid).id, reportid))
