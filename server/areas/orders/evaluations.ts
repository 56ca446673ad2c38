import { and, desc, eq, getTableColumns, sql } from 'drizzle-orm'
import { delEvaluateGiveLike, insertEvaluateGiveLike, selectOneCarEvaluate } from '../../../src/api/evaluate'
import { answer } from '../../answer'
import { db } from '../../database'
import { like, likedBy, likesOf, takesOpinions, unlike } from '../../opinions'
import { facesOf } from '../../people/faces'
import { refuse } from '../../refusal'
import { page, wire } from '../../rows'
import { vehicleEvaluations as evaluations } from '../../tables'
import { scores } from '../../vehicles/scores'

const countOf = (type: number) => sql<number>`count(*) FILTER (WHERE ${eq(evaluations.type, type)})`
takesOpinions('evaluation', (id = '') => {
  const evaluation = db.select({ author: evaluations.lbUserId }).from(evaluations).where(eq(evaluations.id, id)).get() ?? refuse('该评价不存在')
  return { id, ...evaluation }
})

answer(selectOneCarEvaluate, ({ lbVehicleId = '', page: number, size, type }, asker) => {
  const ofVehicle = eq(evaluations.lbVehicleId, lbVehicleId)
  const summary = db.select({
    ...scores,
    totalNum: sql<number>`count(*)`,
    goodNum: countOf(1),
    middleNum: countOf(2),
    poorNum: countOf(3),
  }).from(evaluations).where(ofVehicle).get()!
  const { list, ...counts } = page(
    db.select({
      ...getTableColumns(evaluations),
      likeTotalNum: likesOf('evaluation', evaluations.id),
      giveLikeNum: likedBy(asker.user?.id, 'evaluation', evaluations.id),
    }).from(evaluations)
      .where(and(ofVehicle, Number(type) ? eq(evaluations.type, Number(type)) : undefined))
      .orderBy(desc(evaluations.lbEvaluateTime)),
    number, size, 0)
  const faceOf = facesOf(list.map(({ lbUserId }) => lbUserId))
  const rows = list.map(row => {
    const { username, headportrait } = faceOf(row.lbUserId)
    return { ...wire(evaluations, row), lb_user_name: username, lb_user_headportrait: headportrait }
  })
  return { ...summary, pageInfo: { list: rows, ...counts } }
})

answer(insertEvaluateGiveLike, ({ lbUserId, lbVehicleEvaluateId }, asker) => like('evaluation', lbVehicleEvaluateId, asker.sender(lbUserId)))
answer(delEvaluateGiveLike, ({ lbUserId, lbVehicleEvaluateId }, asker) => unlike('evaluation', lbVehicleEvaluateId, asker.sender(lbUserId)))
