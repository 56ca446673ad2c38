import { and, eq, gt, inArray, or } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { chatUserId } from '../../src/shared/chat/chatFrames'
import { db } from '../database'
import { balance } from '../ledger'
import { mayCallIf } from '../people/accounts'
import { goneName, onClosing } from '../people/closing'
import { refuse } from '../refusal'
import { chatRoomMembers, rides, signUps } from '../tables'
import { stamp } from '../time'
import { coming, signUpStatus } from './signUps'

const others = alias(chatRoomMembers, 'others')

// Who rides together has one room.
mayCallIf((readerId, userId) => Boolean(db.select({ id: rides.id }).from(chatRoomMembers)
  .innerJoin(others, and(eq(others.chatRoomId, chatRoomMembers.chatRoomId), eq(others.chatUserUuid, chatUserId(userId))))
  .innerJoin(rides, eq(rides.chatRoomId, chatRoomMembers.chatRoomId))
  .where(eq(chatRoomMembers.chatUserUuid, chatUserId(readerId))).get()))

const joinedBy = (userId: string) => db.select({ id: signUps.activityId }).from(signUps).where(and(eq(signUps.userId, userId), inArray(signUps.status, coming)))

onClosing({
  refuses({ id }) {
    const isOpen = and(gt(rides.overTime, stamp()), or(eq(rides.suerId, id), inArray(rides.id, joinedBy(id))))
    if (db.select({ id: rides.id }).from(rides).where(isOpen).get()) refuse('您发布或报名的活动还未结束，暂时不能注销')
    // Of a ride that has just ended: a moment later they would be free, and nobody's.
    if (balance({ wallet: id, held: true, earning: 'organiser' })) refuse('活动报名费正在结算，请稍后再试')
  },
  removes({ id }) {
    db.update(rides).set({ lbReleaseUserName: goneName, lbReleaseMobile: '', lbReleaseWx: '', address: null }).where(eq(rides.suerId, id)).run()
    db.delete(signUps).where(and(eq(signUps.userId, id), eq(signUps.status, signUpStatus.unpaid))).run()
    db.update(signUps).set({
      lbName: null, lbCard: null, lbMobile: null, lbEmergencyContact: null, lbEmergencyContactMobile: null, lbLicensePlateNumber: null,
    }).where(eq(signUps.userId, id)).run()
  },
})
