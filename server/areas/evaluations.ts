import { and, avg, desc, eq, getTableColumns, sql } from 'drizzle-orm'
import { selectOneCarEvaluate } from '../../src/api/evaluate'
import { answer } from '../answer'
import { db } from '../database'
import { page, wire } from '../rows'
import { evaluationLikes, vehicleEvaluations as evaluations } from '../tables'

/** With one decimal, as scores are shown. */
const score = (average: number) => Math.round(average * 10) / 10
const countOf = (type: number) => sql<number>`count(*) FILTER (WHERE ${eq(evaluations.type, type)})`
const likesOf = (userId?: string) => userId === undefined
  ? db.$count(evaluationLikes, eq(evaluationLikes.lbVehicleEvaluateId, evaluations.id))
  : db.$count(evaluationLikes, and(eq(evaluationLikes.lbVehicleEvaluateId, evaluations.id), eq(evaluationLikes.lbUserId, userId)))

answer(selectOneCarEvaluate, ({ lbVehicleId = '', page: number, size, type }, asker) => {
  const ofVehicle = eq(evaluations.lbVehicleId, lbVehicleId)
  const { basics, drive, attitude, goodNum, middleNum, poorNum } = db.select({
    basics: avg(evaluations.lbBasicsCarCondition).mapWith(Number),
    drive: avg(evaluations.lbDriveExperience).mapWith(Number),
    attitude: avg(evaluations.lbOwnerAttitude).mapWith(Number),
    goodNum: countOf(1),
    middleNum: countOf(2),
    poorNum: countOf(3),
  }).from(evaluations).where(ofVehicle).get()!
  const { list, ...counts } = page(
    db.select({ ...getTableColumns(evaluations), likeTotalNum: likesOf(), giveLikeNum: likesOf(asker.user?.id ?? '') }).from(evaluations)
      .where(and(ofVehicle, Number(type) ? eq(evaluations.type, Number(type)) : undefined))
      .orderBy(desc(evaluations.lbEvaluateTime)),
    number, size, 0)
  return {
    totalEvaluate: score((basics + drive + attitude) / 3),
    basicsEvaluate: score(basics),
    driveEvaluate: score(drive),
    attitudeEvaluate: score(attitude),
    totalNum: goodNum + middleNum + poorNum,
    goodNum,
    middleNum,
    poorNum,
    pageInfo: { list: list.map(row => wire(evaluations, row)), ...counts },
  }
})
