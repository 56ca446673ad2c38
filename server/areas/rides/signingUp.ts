/*
 * Lets a rider sign up for a ride, pay, sign in on arrival or cancel. These calls work on the
 * rider's newest sign-up for the ride, so a cancelled row stays stored without standing in the way
 * of a new one. The form is checked and priced before the row is written inside together. Paying,
 * signing in and cancelling look that row up again and hand it to paySignUp or stepSignUp.
 */
import { and, desc, eq } from 'drizzle-orm'
import { cancelForm, findactivitydate, formFirst, formPay, selectMyifform, Signin, type SignUpForm } from '../../../src/api/activity'
import { refusedSignUp, signUpFields } from '../../../src/pageD/timeoutApply/rules'
import { isWhole } from '../../../src/shared/forms/amount'
import { rideInsurances, signUpBill } from '../../../src/shared/rides/signUpBill'
import { answer, type Received } from '../../answer'
import { db, together } from '../../database'
import { dailyLimit } from '../../limit'
import { refuse } from '../../refusal'
import { insurancePrices, rideBy, rideToday } from '../../rides'
import { isSoon, paySignUp, stepSignUp } from '../../rides/moves'
import { coming, signUpStatus } from '../../rides/signUps'
import { wire } from '../../rows'
import { rides, signUps } from '../../tables'
import { stamp } from '../../time'

/** Riders join a ride, arrive there, or don't come after all. */

/** The newest: after a cancellation there is another one. */
const signUpOf = (userId: string, activityId = '') => db.select().from(signUps)
  .where(and(eq(signUps.userId, userId), eq(signUps.activityId, activityId))).orderBy(desc(signUps.createTime), desc(signUps.id)).get()

const isComing = (userId: string, activityId?: string) => coming.includes(signUpOf(userId, activityId)?.status ?? 0)

// Visitors have signed up for nothing.
answer(selectMyifform, ({ userid, activityid }, asker) => {
  // Without a userid the session's own user counts, who may be missing; the answer is then 2.
  const rider = userid ? asker.sender(userid) : asker.user
  return rider && isComing(rider.id, activityid) ? 1 : 2
})

/** How many copies of each insurance the form asks for. */
const copiesIn = (form: Received<SignUpForm>) => Object.fromEntries(rideInsurances.map(({ name, tick }) => {
  // The tick decides: without it a sent number is ignored and 0 copies are taken, while a tick
  // without a number means one copy.
  const number = form[tick] === '1' ? form[`${name}Number`] ?? '1' : '0'
  return [name, isWhole(number) ? Number(number) : refuse('投保份数错误')]
}))

/** After a cancellation there is always another one. */
const countSignUp = dailyLimit(200, '提交的报名')

answer(formFirst, (form, asker) => {
  const userId = asker.sender(form.userId).id
  const { staty, ...ride } = rideToday(form.acticiclyId)
  if (ride.suerId === userId) refuse('您是活动的发起人，无需报名')
  if (isComing(userId, ride.id)) refuse('您已报名该活动')
  if (staty !== '进行中') refuse('该活动报名已截止')
  const lacking = refusedSignUp(form)
  if (lacking) refuse(lacking)
  // The bill comes from the stored ride and the current prices. The form's money is merely
  // compared with it, so a form showing 120 against a total of 130 is refused instead of being
  // charged differently.
  const { copies, days, premium, fee, serviceCharge, total } = signUpBill(wire(rides, ride), insurancePrices, copiesIn(form))
  if (Number(form.money) !== total) refuse('报名费用有变化，请核对后重新提交')

  // Just the keys in signUpFields are copied from the form, so other sent fields can't reach the
  // row.
  const values = {
    ...Object.fromEntries(signUpFields.map(({ key }) => [key, form[key]])),
    ...Object.fromEntries(rideInsurances.map(({ name }) => [`${name}Number`, copies[name] ?? 0])),
    insuredDays: days, premium, lbRegistrationFee: fee, lbServiceCharge: serviceCharge, createTime: stamp(),
  }
  together(() => {
    // An unpaid sign-up is overwritten with the new details and not counted against the daily
    // limit. In the other cases, such as after a cancellation, a new row is inserted and counted.
    const before = signUpOf(userId, ride.id)
    const isUnpaid = before?.status === signUpStatus.unpaid
    if (!isUnpaid) countSignUp(userId)
    const signUp = isUnpaid
      ? db.update(signUps).set(values).where(eq(signUps.id, before.id)).returning().get()
      : db.insert(signUps).values({ ...values, userId, activityId: ride.id, organiserId: ride.suerId }).returning().get()
    // With a total of 0 there is nothing left for the rider to pay, so the sign-up goes through
    // the payment step at once.
    if (!total) paySignUp(signUp, formPay, 3)
  })
})

const ownSignUp = (userId: string, activityId: string | undefined, code?: number) => signUpOf(userId, activityId) ?? refuse('您还没有报名该活动', code)

/** The ways to pay have other codes here. */
const payTypes = new Map([['1', 1], ['2', 3], ['3', 2]])

answer(formPay, ({ userid, activityid, type = '' }, asker) => {
  // Type '2' becomes 3 and '3' becomes 2; a missing or unknown type is refused before the sign-up
  // is looked up.
  const payType = payTypes.get(type) ?? refuse('请选择支付方式')
  const payment = paySignUp(ownSignUp(asker.sender(userid).id, activityid), formPay, payType)
  return payment.orderInfo ?? payment
})

answer(Signin, ({ userid, acticiclyId }, asker) => {
  stepSignUp(ownSignUp(asker.sender(userid).id, acticiclyId, 300).id, 'rider', Signin)
})

answer(findactivitydate, ({ activityid }) => isSoon(rideBy(activityid)) ? 1 : 2)

answer(cancelForm, ({ userid, activityid }, asker) => {
  stepSignUp(ownSignUp(asker.sender(userid).id, activityid).id, 'rider', cancelForm)
})
