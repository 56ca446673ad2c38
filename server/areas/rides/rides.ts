import { and, desc, eq, inArray, not, or, sql, type SQLWrapper } from 'drizzle-orm'
import {
  activityInsurance, eventdetails, findInsurance, findMyreleasenumber, finduserByid, selectActivities, selectMyrelease, selectMySignupActivities,
} from '../../../src/api/activity'
import { answer } from '../../answer'
import { db } from '../../database'
import { personInRow } from '../../people/accounts'
import { inRow, insurancePrices, insuranceTerms, rideBy, rideToday, staty, statyForRiders } from '../../rides'
import { cancelled, coming, signUpStatus } from '../../rides/signUps'
import { page, wire, wordsIn } from '../../rows'
import { rides, signUps, users } from '../../tables'

answer(activityInsurance, () => ({ ...insurancePrices, ...insuranceTerms }))
answer(findInsurance, () => insurancePrices)

answer(finduserByid, ({ userid }, asker) => {
  const { lbName, lbMobile } = asker.sender(userid)
  return { lb_name: lbName, lb_mobile: lbMobile }
})

/** Those that riders can still join come first, the next departure on top; those that are over come last, the latest on top. */
const soonest = () => [
  sql`CASE ${staty()} WHEN '进行中' THEN 0 WHEN '报名截止' THEN 1 ELSE 2 END`,
  sql`iif(${staty(sql`FALSE`)} = '已结束', NULL, ${rides.setoutTime})`,
  desc(rides.setoutTime), rides.id,
]

answer(selectActivities, ({ city, type = '', pageNo, pageSize }) => {
  const names = (column: SQLWrapper, word: string) => sql`instr(lower(${column}), ${word})`
  return page(
    db.select(inRow()).from(rides).where(and(
      not(rides.calledOff),
      city ? eq(rides.city, city) : undefined,
      ...wordsIn(type.toLowerCase()).map(word => or(names(rides.lbReleaseTheme, word), names(rides.collectionPlace, word))),
    )).orderBy(...soonest()),
    pageNo, pageSize)
})

answer(eventdetails, ({ id }) => {
  const { staty, address: _, ...ride } = rideToday(id)
  const { lb_wechat_url, lb_alipay_url, lb_head_url } = personInRow
  const faces = db.select({ lb_wechat_url, lb_alipay_url, lb_head_url }).from(users).where(eq(users.id, ride.suerId)).get()!
  return { ...wire(rides, ride), ...faces, staty, lb_if_riding_accident: insurancePrices.lbRidingAccident }
})

answer(selectMyrelease, ({ userid }, asker) =>
  db.select({ ...inRow(), chat_room_id: rides.chatRoomId }).from(rides)
    .where(eq(rides.suerId, asker.sender(userid).id)).orderBy(desc(rides.createTime), desc(rides.id)).all())

answer(selectMySignupActivities, ({ userid }, asker) =>
  db.select({
    ...inRow(statyForRiders()),
    chat_room_id: rides.chatRoomId,
    lb_if_sign_in: sql<number>`iif(${signUps.status} = ${signUpStatus.checkedIn}, 1, 2)`,
  }).from(signUps).innerJoin(rides, eq(rides.id, signUps.activityId))
    .where(and(eq(signUps.userId, asker.sender(userid).id), inArray(signUps.status, coming)))
    .orderBy(desc(signUps.createTime), desc(signUps.id)).all())

const statusesOf = new Map([['1', [signUpStatus.paid]], ['2', [signUpStatus.checkedIn]], ['3', cancelled]])

/** How to reach the riders is for the organiser alone. */
answer(findMyreleasenumber, ({ activityid, type = '' }, { user }) => {
  const { id, suerId } = rideBy(activityid)
  const { lbMobile: lb_mobile, lbEmergencyContact: lb_emergency_contact, lbEmergencyContactMobile: lb_emergency_contact_mobile } = signUps
  const rows = db.select({
    ...personInRow,
    create_time: signUps.createTime,
    form: sql<number>`iif(${inArray(signUps.status, coming)}, 2, 3)`,
    lb_riding_accident_number: signUps.lbRidingAccidentNumber,
    lb_car_damage_insurance_number: signUps.lbCarDamageInsuranceNumber,
    lb_tertium_quid_number: signUps.lbTertiumQuidNumber,
    lb_dao_qiang_number: signUps.lbDaoQiangNumber,
    lb_mobile, lb_emergency_contact, lb_emergency_contact_mobile,
  }).from(signUps).innerJoin(users, eq(users.id, signUps.userId))
    .where(and(eq(signUps.activityId, id), inArray(signUps.status, statusesOf.get(type) ?? [...coming, ...cancelled])))
    .orderBy(signUps.createTime, signUps.id).all()
  return user?.id === suerId ? rows : rows.map(row => ({ ...row, lb_mobile: null, lb_emergency_contact: null, lb_emergency_contact_mobile: null }))
})
