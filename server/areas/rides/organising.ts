import { and, desc, eq, inArray, lte, sql } from 'drizzle-orm'
import {
  addActive, ApplicationWithdrawal, cancelrelease, editmyactivity, Publisherrevenue, selectActivityrevenue, Withdrawalrecord,
} from '../../../src/api/activity'
import { wholeFen } from '../../../src/shared/money'
import { newDate, timeText } from '../../../src/shared/newDate'
import { refusedRide } from '../../../src/shared/rides/refusedRide'
import { answer } from '../../answer'
import { regularly } from '../../chores'
import { db, together } from '../../database'
import { storedPictures, storedVideos } from '../../files/uploads'
import { balance, earningsOf } from '../../ledger'
import { cityNamedIn } from '../../places'
import { checkPublished } from '../../published'
import { refuse } from '../../refusal'
import { rideBy, staty } from '../../rides'
import { stepSignUp } from '../../rides/moves'
import { openRoom } from '../../rides/room'
import { cancelled, coming, signUpStatus as at, withFee } from '../../rides/signUps'
import type { Asker } from '../../session'
import { rides, signUps } from '../../tables'
import { hour, now, stamp } from '../../time'
import { channelOf, withdraw, withdrawalsOf } from '../../withdrawals'

/** Somebody offers a ride, and gets the fees once it has ended. */

/** Per rider of a touring group, for the platform */
const serviceCharge = 5

const mostPictures = 12
const media = ({ beautifulScenery, charmingPhoto, publicityVideo }: { [Key in 'beautifulScenery' | 'charmingPhoto' | 'publicityVideo']?: string }) => ({
  beautifulScenery: storedPictures(beautifulScenery).slice(0, mostPictures).join(),
  charmingPhoto: storedPictures(charmingPhoto).slice(0, mostPictures).join(),
  publicityVideo: storedVideos(publicityVideo)[0] ?? '',
})

answer(addActive, (sent, asker) => {
  const user = asker.sender(sent.suerId)
  const ride = { ...sent, coverPhoto: storedPictures(sent.coverPhoto)[0] ?? '' }
  const lacking = refusedRide(ride, { now: now() })
  if (lacking) refuse(lacking)
  checkPublished(user, ...Object.values(sent))

  const isTour = ride.lbCyclingActivitiesType === '2'
  const setoutTime = timeText(newDate(ride.setoutTime!))
  const endTime = isTour ? timeText(newDate(ride.endTime!)) : null
  const [totalFee, registrationFee] = [Number(ride.totalFee), Number(ride.registrationFee || 0)]
  const chatRoomId = together(() => db.insert(rides).values({
    suerId: user.id,
    chatRoomId: openRoom(ride.lbReleaseTheme!, ride.coverPhoto, user.id),
    lbReleaseUserName: ride.lbReleaseUserName!,
    lbReleaseMobile: ride.lbReleaseMobile!,
    lbReleaseWx: ride.lbReleaseWx!,
    lbReleaseTheme: ride.lbReleaseTheme!,
    setoutTime,
    endTime,
    overTime: endTime ?? timeText(new Date(newDate(setoutTime).getTime() + Number(ride.setoutDuration) * 24 * hour)),
    collectionPlace: ride.collectionPlace!,
    address: ride.address,
    city: cityNamedIn(ride.collectionPlace!) ?? cityNamedIn(ride.address ?? '') ?? '',
    numberCount: ride.numberRequirement === '2' ? Number(ride.numberCount) || null : null,
    vehicleRequirements: ride.vehicleRequirements!,
    lbCarDamageInsuranceExpire: ride.lbCarDamageInsuranceExpire === '1' ? 1 : 2,
    insuranceDuration: ride.lbCarDamageInsuranceExpire === '1' ? Number(ride.insuranceDuration) : null,
    necessaryEquipment: ride.necessaryEquipment!,
    optionalEquipment: ride.optionalEquipment,
    activityContent: ride.activityContent ?? '',
    activityRecord: ride.activityRecord,
    coverPhoto: ride.coverPhoto,
    ...media(ride),
    ...isTour ? {
      lbCyclingActivitiesType: 2, totalFee, registrationFee, balanceFee: wholeFen(totalFee - registrationFee), serviceCharge, feePurpose: ride.feePurpose,
    } : { setoutDuration: Number(ride.setoutDuration) },
  }).returning().get()).chatRoomId
  return { chatRoomId }
})

function ownRide(id: string | undefined, asker: Asker) {
  const ride = rideBy(id)
  asker.party(ride.suerId)
  return ride
}

answer(editmyactivity, ({ id, ...sent }, asker) => {
  db.update(rides).set(media(sent)).where(eq(rides.id, ownRide(id, asker).id)).run()
})

answer(cancelrelease, ({ id: rideId }, asker) => together(() => {
  const { id, calledOff, overTime } = ownRide(rideId, asker)
  if (calledOff) refuse('该活动已取消')
  if (overTime <= stamp()) refuse('该活动已结束')
  const paid = db.select({ id: signUps.id }).from(signUps).where(and(eq(signUps.activityId, id), inArray(signUps.status, withFee))).all()
  for (const signUp of paid) stepSignUp(signUp.id, 'organiser', cancelrelease)
  db.update(rides).set({ calledOff: true, overTime: stamp() }).where(eq(rides.id, id)).run()
}))

regularly(
  () => db.select({ id: signUps.id }).from(signUps).innerJoin(rides, eq(rides.id, signUps.activityId))
    .where(and(eq(signUps.feeHeld, true), lte(rides.overTime, stamp()))).all(),
  ({ id }) => stepSignUp(id, 'market', 'ride over'))

const earning = 'organiser'

answer(Publisherrevenue, ({ userid }, asker) => {
  const purse = { wallet: asker.sender(userid).id, earning } as const
  return {
    bigDecimal: balance(purse),
    revenue_money: earningsOf(purse.wallet, earning),
    lb_registration_fee: balance({ ...purse, held: true }),
  }
})

answer(selectActivityrevenue, ({ userid }, asker) => {
  const number = (statuses: number[]) => sql<number>`total(${inArray(signUps.status, statuses)})`.mapWith(Number)
  const fees = (statuses: number[]) => sql`total(iif(${inArray(signUps.status, statuses)}, ${signUps.lbRegistrationFee}, 0))`.mapWith(signUps.lbRegistrationFee)
  return db.select({
    staty: staty(),
    setout_time: rides.setoutTime,
    lb_release_theme: rides.lbReleaseTheme,
    lb_cycling_activities_type: rides.lbCyclingActivitiesType,
    registration_fee: sql`coalesce(${rides.registrationFee}, 0)`.mapWith(signUps.lbRegistrationFee),
    formcount: number([...coming, ...cancelled]),
    totalfee: fees([...coming, ...cancelled]),
    delreturnformCount: number([at.refunded, at.feeReturned]),
    delnoreturnformCount: number([at.forfeited]),
    signformCount: number([at.checkedIn]),
    retotalfee: fees(withFee),
  }).from(rides).leftJoin(signUps, eq(signUps.activityId, rides.id))
    .where(eq(rides.suerId, asker.sender(userid).id)).groupBy(rides.id).orderBy(desc(rides.createTime), desc(rides.id)).all()
})

answer(ApplicationWithdrawal, ({ userId, withdrawalMoney, withdrawalMode }, asker) =>
  withdraw({ wallet: asker.sender(userId).id, earning }, withdrawalMoney, channelOf(withdrawalMode)))

answer(Withdrawalrecord, ({ userid }, asker) => withdrawalsOf(asker.sender(userid).id, earning).all().map(({ channel, amount, createTime }) =>
  ({ withdrawalMode: channel === 'wxpay' ? 2 : 3, withdrawalMoney: amount, createTime })))
