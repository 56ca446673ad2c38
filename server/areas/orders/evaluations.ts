import { and, desc, eq, getTableColumns, sql } from 'drizzle-orm'
import { delEvaluateGiveLike, insertEvaluateGiveLike, selectOneCarEvaluate } from '../../../src/api/evaluate'
import { answer } from '../../answer'
import { db } from '../../database'
import { refuse } from '../../refusal'
import { page, wire } from '../../rows'
import { evaluationLikes, vehicleEvaluations as evaluations } from '../../tables'
import { scores } from '../../vehicles/scores'

const countOf = (type: number) => sql<number>`count(*) FILTER (WHERE ${eq(evaluations.type, type)})`
const likesOf = (userId?: string) => db.$count(evaluationLikes, and(
  eq(evaluationLikes.lbVehicleEvaluateId, evaluations.id),
  userId === undefined ? undefined : eq(evaluationLikes.lbUserId, userId),
))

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
    db.select({ ...getTableColumns(evaluations), likeTotalNum: likesOf(), giveLikeNum: likesOf(asker.user?.id ?? '') }).from(evaluations)
      .where(and(ofVehicle, Number(type) ? eq(evaluations.type, Number(type)) : undefined))
      .orderBy(desc(evaluations.lbEvaluateTime)),
    number, size, 0)
  return { ...summary, pageInfo: { list: list.map(row => wire(evaluations, row)), ...counts } }
})

answer(insertEvaluateGiveLike, ({ lbUserId, lbVehicleEvaluateId = '' }, asker) => {
  const like = { lbUserId: asker.sender(lbUserId).id, lbVehicleEvaluateId }
  if (!db.select().from(evaluations).where(eq(evaluations.id, lbVehicleEvaluateId)).get()) refuse('该评价不存在')
  db.insert(evaluationLikes).values(like).onConflictDoNothing().run()
})

answer(delEvaluateGiveLike, ({ lbUserId, lbVehicleEvaluateId = '' }, asker) => {
  db.delete(evaluationLikes)
    .where(and(eq(evaluationLikes.lbVehicleEvaluateId, lbVehicleEvaluateId), eq(evaluationLikes.lbUserId, asker.sender(lbUserId).id))).run()
})
