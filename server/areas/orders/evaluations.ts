import { eq } from 'drizzle-orm'
import { delEvaluateGiveLike, insertEvaluateGiveLike, selectOneCarEvaluate } from '../../../src/api/evaluate'
import { answer } from '../../answer'
import { db } from '../../database'
import { like, takesOpinions, unlike } from '../../opinions'
import { evaluationsOf } from '../../opinions/evaluations'
import { refuse } from '../../refusal'
import { vehicleEvaluations as evaluations } from '../../tables'

takesOpinions('evaluation', (id = '') => {
  const evaluation = db.select({ author: evaluations.lbUserId }).from(evaluations).where(eq(evaluations.id, id)).get() ?? refuse('该评价不存在')
  return { id, ...evaluation }
})

answer(selectOneCarEvaluate, ({ lbVehicleId = '', page: number, size, type, status }, { user }) =>
  evaluationsOf(evaluations, 'evaluation', eq(evaluations.lbVehicleId, lbVehicleId), user?.id, { type, status, number, size }))

answer(insertEvaluateGiveLike, ({ lbUserId, lbVehicleEvaluateId }, asker) => like('evaluation', lbVehicleEvaluateId, asker.sender(lbUserId)))
answer(delEvaluateGiveLike, ({ lbUserId, lbVehicleEvaluateId }, asker) => unlike('evaluation', lbVehicleEvaluateId, asker.sender(lbUserId)))
