import { selectReportList } from '../../../src/api/activity'
import {
  delLeaveGiveLike, insertCommentReport, insertLeaveComment, insertLeaveGiveLike, insertLeaveReply, insertVehicleReport, selectLeaveCommentList,
  type ReplyNode,
} from '../../../src/api/usedCar'
import { answer } from '../../answer'
import { like, reasons, report, takesOpinions, unlike } from '../../opinions'
import { comment, reply, thread, type Reply } from '../../opinions/comments'
import { mapRows } from '../../rows'
import { visibleVehicle } from '../../vehicles'

/** What buyers ask and sellers answer in public under a motorcycle for sale. */

takesOpinions('vehicle', (vehicleId, userId) => {
  const { id, lbUploadingUserId, lbVehicleName } = visibleVehicle(vehicleId, userId)
  return {
    id,
    author: lbUploadingUserId,
    news: isReply => ({
      type: 16,
      about: { kind: 'vehicle', id },
      ...isReply ? { title: '新的回复', text: `在“${lbVehicleName}”下回复了您` } : { title: '新的留言', text: `在您的“${lbVehicleName}”下留言` },
    }),
  }
})

const replyNodes = (all: Reply[]): ReplyNode[] =>
  all.map(({ replies, ...lbVehicleLeaveReply }) => ({ lbVehicleLeaveReply, replyNodes: replyNodes(replies) }))

answer(selectLeaveCommentList, ({ vehicleid, ...paging }, { user }) => mapRows(
  thread('vehicle', vehicleid, user?.id, paging),
  ({ replies, ...lbVehicleLeaveComment }) => ({ lbVehicleLeaveComment, replyNodes: replyNodes(replies) })))

answer(insertLeaveComment, ({ vehicleid, userid, comdetails = '' }, asker) => comment('vehicle', vehicleid, asker.sender(userid), comdetails))
answer(insertLeaveReply, ({ commentbackid, becommentname, comdetails = '' }, asker) => reply(commentbackid, asker.sender(), comdetails, becommentname))
answer(insertLeaveGiveLike, ({ leaveid, userid }, asker) => like('comment', leaveid, asker.sender(userid)))
answer(delLeaveGiveLike, ({ leaveid, userid }, asker) => unlike('comment', leaveid, asker.sender(userid)))

answer(selectReportList, () => reasons)
answer(insertVehicleReport, ({ vehicleid, reportid, userid }, asker) => report('vehicle', vehicleid, asker.sender(userid), reportid))
answer(insertCommentReport, ({ leaveid, reportid, userid }, asker) => report('comment', leaveid, asker.sender(userid), reportid))
