import { and, desc, eq } from 'drizzle-orm'
import { delVehicleEvaluate, getVehicleEvaluate } from '../../../src/api/comment'
import { delEvaluateGiveLike, insertEvaluateGiveLike, selectOneCarEvaluate } from '../../../src/api/evaluate'
import { answer } from '../../answer'
import { db, together } from '../../database'
import { like, removeOpinions, takesOpinions, unlike } from '../../opinions'
import { evaluationsOf } from '../../opinions/evaluations'
import { refuse } from '../../refusal'
import { byId, paging } from '../../rows'
import { vehicleEvaluations as evaluations, vehicles } from '../../tables'

takesOpinions('evaluation', evaluationId => {
  const { id, lbUserId: author } = byId(evaluations, evaluationId) ?? refuse('该评价不存在')
  return { id, author }
})

answer(selectOneCarEvaluate, ({ lbVehicleId = '', page: number, size, type, status }, { user }) =>
  evaluationsOf(evaluations, 'evaluation', eq(evaluations.lbVehicleId, lbVehicleId), user?.id, { type, status, number, size }))

answer(insertEvaluateGiveLike, ({ lbUserId, lbVehicleEvaluateId }, asker) => like('evaluation', lbVehicleEvaluateId, asker.sender(lbUserId)))
answer(delEvaluateGiveLike, ({ lbUserId, lbVehicleEvaluateId }, asker) => unlike('evaluation', lbVehicleEvaluateId, asker.sender(lbUserId)))

/** What the staff have written for the platform stands among their own. */
answer(getVehicleEvaluate, ({ userid, pageNo, pageSize }, asker) => {
  const { limit, offset } = paging(pageNo, pageSize)
  return db.select({
    id: evaluations.id, create_time: evaluations.lbEvaluateTime, lb_count: evaluations.lbCount, lb_evaluation_content_imag: evaluations.lbEvaluateUrl,
    lb_vehicle_img: vehicles.lbVehicleImg, lb_vehicle_name: vehicles.lbVehicleName,
  }).from(evaluations).innerJoin(vehicles, eq(vehicles.id, evaluations.lbVehicleId)).where(eq(evaluations.lbUserId, asker.sender(userid).id))
    .orderBy(desc(evaluations.lbEvaluateTime), desc(evaluations.id)).limit(limit).offset(offset).all()
})

/** Its order stays evaluated. */
answer(delVehicleEvaluate, ({ id = '' }, asker) => together(() => {
  const { changes } = db.delete(evaluations).where(and(eq(evaluations.id, id), eq(evaluations.lbUserId, asker.sender().id))).run()
  if (!changes) refuse('该评价不存在')
  removeOpinions('evaluation', [id])
}))
