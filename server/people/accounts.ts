import { and, eq, sql } from 'drizzle-orm'
import type { Account, PersonInRow, UserProfile } from '../../src/api/user'
import { db } from '../database'
import { balance, earningsOf } from '../ledger'
import { storeOf } from '../merchants'
import { refuse } from '../refusal'
import { isOneOf } from '../rows'
import { users, type User } from '../tables'

/** What only the user may read, and the other party of an order where that needs it. */
const hidden = {
  lbName: null, lbIdCard: null, lbIdCardUrl: null, lbDrivingLicenceImg: null, lbSignaTure: null, lbSesameCredit: null,
  lbAppOpenid: null, lbUnionid: null, lbAlipayId: null, lbEmergencyContactName: null, lbEmergencyContactPhone: null,
  lbSuperiorId: null, bannedDuration: null,
} satisfies Partial<User>

/** Somebody with a verified name, for whoever knows all of this. */
export const personWith = (name = '', mobile = '', card?: string) => db.select().from(users).where(and(
  eq(users.lbName, name.trim()), eq(users.lbMobile, mobile.trim()), eq(users.lbAuthStatus, 2),
  card === undefined ? undefined : eq(users.lbIdCard, card.trim().toUpperCase()),
)).get()

/** What of an ID number may be read by others who have to do with the user. */
export const maskedIdCard = sql<string | null>`substr(${users.lbIdCard}, 1, 3) || '***********' || substr(${users.lbIdCard}, -4)`

/** A user's names and avatars, as the rows of lists carry them. */
export const personInRow = {
  lb_wechat_nickname: users.lbWechatNickname,
  lb_alipay_nickname: users.lbAlipayNickname,
  lb_nickname: users.lbNickname,
  lb_wechat_url: users.lbWechatUrl,
  lb_alipay_url: users.lbAlipayUrl,
  lb_head_url: users.lbHeadUrl,
}

export const nobody: PersonInRow = {
  lb_wechat_nickname: null, lb_alipay_nickname: null, lb_nickname: null, lb_wechat_url: null, lb_alipay_url: null, lb_head_url: null,
}

/** The same for the few rows of a page that has been found without them: `peopleInRows(ids)(id)`. */
export function peopleInRows(ids: string[]) {
  const known = new Map(db.select({ id: users.id, ...personInRow }).from(users).where(isOneOf(users.id, ids)).all().map(({ id, ...person }) => [id, person]))
  return (id: string): PersonInRow => known.get(id) ?? nobody
}

/** A user's record for the wire, as the user reads it. */
export function ownAccount(user: User): Account {
  const { passwordHash: _, ...account } = user
  return account
}

/** What the app asks for before somebody rents or buys. */
export function checkPapers({ lbAuthStatus, lbIdCardUrl, lbDrivingLicenceImg, lbSignaTure }: User) {
  if (lbAuthStatus !== 2) refuse('请先完成实名认证')
  if (!lbIdCardUrl || !lbDrivingLicenceImg) refuse('请先上传身份证和驾驶证')
  if (!lbSignaTure) refuse('请先完成电子签名')
}

type MayCall = (readerId: string, userId: string) => boolean

const callers: MayCall[] = []

/** Lets users read each other's phone number where a subject brings them together. */
export const mayCallIf = (mayCall: MayCall) => void callers.push(mayCall)

/** A user's phone number for somebody else; visitors have no id. */
export const mobileFor = (readerId: string | undefined, { id, lbMobile }: User) =>
  readerId && (readerId === id || callers.some(mayCall => mayCall(readerId, id))) ? lbMobile : null

/** A user's record as somebody else reads it. */
export const othersAccount = (user: User, readerId?: string): Account =>
  ({ ...ownAccount(user), ...hidden, lbMobile: mobileFor(readerId, user) })

/** What a profile counts. */
const none = {
  lbCarRentalCount: 0, lbPunctualityCount: 0, lbOvertimeCount: 0, lbOutrangeCount: 0,
  praise: 0, followCount: 0, focusCount: 0, circleCount: 0, articleCount: 0, videoCount: 0,
}

type Count = (userId: string) => Partial<typeof none>

const counters: Count[] = []

/** Adds to what a profile counts: several subjects may have likes, say. */
export const profileCounts = (count: Count) => void counters.push(count)

function countsOf(userId: string) {
  const counts = { ...none }
  for (const [name, number] of counters.flatMap(count => Object.entries(count(userId)))) counts[name as keyof typeof none] += number
  return counts
}

export function profileOf(user: User, readerId?: string): UserProfile {
  const isOwn = user.id === readerId
  const lbUser = isOwn ? ownAccount(user) : othersAccount(user, readerId)
  const { invoiceState, evaluationManage } = user
  return {
    ...lbUser,
    lbUser,
    invoiceState,
    isHide: storeOf(user.id) ? 0 : 1,
    evaluationManage,
    lbDeposit: isOwn ? balance({ wallet: user.id, held: true }, 'deposit', 'violationDeposit') : null,
    earningsAll: isOwn ? earningsOf(user.id, 'owner') : null,
    revenue_money: isOwn ? earningsOf(user.id, 'organiser') : null,
    ...countsOf(user.id),
  }
}
