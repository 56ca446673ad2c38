import { cancelForm, cancelrelease, formPay, Signin } from '../../src/api/activity'
import type { MessageType } from '../../src/shared/chat/messageTypes'
import { wholeFen } from '../../src/shared/money'
import { nameOf } from '../../src/shared/people/person'
import { cancelPolicy, insure } from '../insuranceNotices'
import { stepsOf, type Given, type Move } from '../moves'
import { refuse } from '../refusal'
import { byId } from '../rows'
import { signUps, users, type Ride, type SignUp } from '../tables'
import { fromNow, hour, stamp } from '../time'
import { rideBy, rideToday } from '.'
import { admit, expel } from './room'
import { coming, settleSignUp, signUpStatus as at, withFee } from './signUps'

interface SignUpMove extends Move<SignUp, 'rider' | 'organiser'> {
  /** Of the news */
  letter?: { type: MessageType; title: string }
}

/** All that moves a sign-up. Its money, its place in the group room and its policy go with it. */
export const signUpMoves: SignUpMove[] = [
  { from: [at.unpaid], who: 'rider', by: formPay, to: at.paid,
    owed: priceOf, also: join, letter: { type: 18, title: '新的报名' }, news: '报名了您的活动' },
  { from: [at.paid], who: 'rider', by: Signin, to: at.checkedIn, also: checkTime },
  { from: coming, who: 'rider', by: cancelForm,
    also: cancel, letter: { type: 19, title: '取消报名' }, news: '取消了报名' },
  // Who had cancelled too late to get anything back does so now.
  { from: withFee, who: 'organiser', by: cancelrelease,
    also: callOff, letter: { type: 20, title: '活动取消' },
    news: ({ lbRegistrationFee }) => lbRegistrationFee ? '发起人取消了活动，报名费将原路退回' : '发起人取消了活动' },
  { from: withFee, who: 'market', by: 'ride over', also: () => ({ feeHeld: false }) },
]

function priceOf({ lbRegistrationFee, lbServiceCharge, premium }: SignUp) {
  return wholeFen(lbRegistrationFee + lbServiceCharge + premium)
}

/** Until it is paid no place is kept, so all is asked again: who comes too late has paid nothing. */
function join({ id, activityId, userId, lbRegistrationFee, lbRidingAccidentNumber }: SignUp, { payType }: Given, paid?: number) {
  const { staty, chatRoomId } = rideToday(activityId)
  if (staty !== '进行中') refuse('该活动报名已截止')
  if (paid !== undefined) {
    admit(chatRoomId, userId)
    if (lbRidingAccidentNumber) insure(2, id)
  }
  return { lbPayType: Number(payType), feeHeld: lbRegistrationFee > 0 }
}

function checkTime({ activityId }: SignUp) {
  const { setoutTime, overTime } = rideBy(activityId)
  // Its page knows this code.
  if (setoutTime > fromNow(2 * hour)) refuse('出发前2小时内才可以签到', 300)
  if (overTime <= stamp()) refuse('活动已结束，不能签到', 300)
}

export const hasBegun = ({ setoutTime }: Pick<Ride, 'setoutTime'>) => setoutTime <= stamp()

/** Too late to get anything back. */
export const isSoon = ({ setoutTime }: Pick<Ride, 'setoutTime'>) => setoutTime < fromNow(24 * hour)

const over = (id: string, status: number) => {
  if (status === at.refunded) cancelPolicy(2, id)
  return { status, feeHeld: status === at.forfeited }
}

function cancel({ id, activityId, userId }: SignUp) {
  const ride = rideBy(activityId)
  if (hasBegun(ride)) refuse('活动已出发，不能取消报名')
  expel(ride.chatRoomId, userId)
  return over(id, isSoon(ride) ? at.forfeited : at.refunded)
}

function callOff({ id, activityId }: SignUp) {
  return over(id, hasBegun(rideBy(activityId)) ? at.feeReturned : at.refunded)
}

export const { step: stepSignUp, pay: paySignUp } = stepsOf({
  name: '报名',
  table: signUps,
  status: 'status',
  moves: signUpMoves,
  sides: { rider: signUp => signUp.userId, organiser: signUp => signUp.organiserId },
  settle: (signUp, paid) => void settleSignUp(signUp, paid),
  news(text, { userId, activityId }, { who, letter }) {
    const name = who === 'rider' ? nameOf(byId(users, userId)!) : ''
    return { ...letter!, text: `${name}${text}（${rideBy(activityId).lbReleaseTheme}）`, about: { kind: 'ride', id: activityId } }
  },
  goods: ({ activityId }) => `活动报名 ${rideBy(activityId).lbReleaseTheme}`,
})
