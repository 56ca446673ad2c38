import { and, count, eq, getTableColumns, inArray, notInArray, or, type SQL } from 'drizzle-orm'
import { rentDeleteOrder } from '../../src/api/usedCar'
import type { Account, UserProfile } from '../../src/api/user'
import { orderStatus } from '../../src/shared/orders/orderStatus'
import { db, together } from '../database'
import { balance, earningsOf } from '../ledger'
import { cameToNothing, finished, unpaid } from '../orders/statuses'
import { step } from '../orders/step'
import { haveTraded, isTrading, unpaidPurchasesOf } from '../purchases'
import { stepPurchase } from '../purchases/moves'
import { refuse } from '../refusal'
import {
  feedback, follows, likes, merchants, merchantSections, merchantServices, orders, searchHistories, sessions, smsCodes,
  systemMessages, users, vehicleBrowses, vehicleCollects, vehicleEvaluations, vehicleInsurances, vehicles, vehicleStories, vehicleTransfers,
  type User,
} from '../tables'
import { deletePapers } from '../files/uploads'
import { shown } from '../vehicles/vehicleSearch'

/** What only the user may read, and the other party of an order where that needs it. */
const hidden = {
  lbName: null, lbIdCard: null, lbIdCardUrl: null, lbDrivingLicenceImg: null, lbSignaTure: null, lbSesameCredit: null,
  lbAppOpenid: null, lbUnionid: null, lbAlipayId: null, lbEmergencyContactName: null, lbEmergencyContactPhone: null,
  lbSuperiorId: null, bannedDuration: null,
} satisfies Partial<User>

/** A user's names and avatars, as the rows of lists carry them. */
export const personInRow = {
  lb_wechat_nickname: users.lbWechatNickname,
  lb_alipay_nickname: users.lbAlipayNickname,
  lb_nickname: users.lbNickname,
  lb_wechat_url: users.lbWechatUrl,
  lb_alipay_url: users.lbAlipayUrl,
  lb_head_url: users.lbHeadUrl,
}

/** How a tenant's finished rentals ended. */
function rentals(userId: string) {
  const ended = db.select({ how: orders.lbIfOvertimeOutrange, count: count() }).from(orders)
    .where(and(eq(orders.lbTenantId, userId), inArray(orders.lbStatus, finished)))
    .groupBy(orders.lbIfOvertimeOutrange).all()
  const number = (how: number) => ended.find(row => row.how === how)?.count ?? 0
  return {
    lbCarRentalCount: ended.reduce((all, row) => all + row.count, 0),
    lbPunctualityCount: number(1) + number(3),
    lbOvertimeCount: number(2),
    lbOutrangeCount: number(3),
  }
}

/** A user's record for the wire, as the user reads it. */
export function ownAccount(user: User): Account {
  const { passwordHash: _, ...account } = user
  return { ...account, ...rentals(user.id) }
}

/**
 * Who may read a user's phone number: the other party of an order or of a paid purchase, and every user while a motorcycle
 * of theirs is on the shelf.
 */
function mayCall(readerId: string, { id }: User) {
  const isOwner = (userId: string) => or(eq(orders.lbOwnerId, userId), eq(orders.lbUploadPeopleId, userId))
  const ofBoth = or(and(eq(orders.lbTenantId, readerId), isOwner(id)), and(eq(orders.lbTenantId, id), isOwner(readerId)))
  const offers = db.select({ id: vehicles.id }).from(vehicles).where(and(eq(vehicles.lbUploadingUserId, id), shown))
  return readerId === id || Boolean(offers.get() ?? db.select({ id: orders.id }).from(orders).where(ofBoth).get()) || haveTraded(readerId, id)
}

/** What the app asks for before somebody rents or buys. */
export function checkPapers({ lbAuthStatus, lbIdCardUrl, lbDrivingLicenceImg, lbSignaTure }: User) {
  if (lbAuthStatus !== 2) refuse('请先完成实名认证')
  if (!lbIdCardUrl || !lbDrivingLicenceImg) refuse('请先上传身份证和驾驶证')
  if (!lbSignaTure) refuse('请先完成电子签名')
}

/** A user's phone number for somebody else; visitors have no id. */
export const mobileFor = (readerId: string | undefined, user: User) => readerId && mayCall(readerId, user) ? user.lbMobile : null

/** A user's record as somebody else reads it. */
export const othersAccount = (user: User, readerId?: string): Account =>
  ({ ...ownAccount(user), ...hidden, lbMobile: mobileFor(readerId, user) })

const countFollows = (whose: SQL) => db.select({ count: count() }).from(follows).where(whose).get()?.count ?? 0

export function profileOf(user: User, readerId?: string): UserProfile {
  const isOwn = user.id === readerId
  const lbUser = isOwn ? ownAccount(user) : othersAccount(user, readerId)
  const { invoiceState, isHide, evaluationManage } = user
  return {
    ...lbUser,
    lbUser,
    invoiceState,
    isHide,
    evaluationManage,
    lbDeposit: isOwn ? balance({ wallet: user.id, held: true }, 'deposit', 'violationDeposit') : null,
    earningsAll: isOwn ? earningsOf(user.id) : null,
    revenue_money: null,
    praise: db.select({ count: count() }).from(likes).where(and(eq(likes.beuserid, user.id), eq(likes.kind, 'evaluation'))).get()?.count ?? 0,
    followCount: countFollows(eq(follows.userid, user.id)),
    focusCount: countFollows(eq(follows.focusid, user.id)),
    circleCount: 0,
    articleCount: 0,
    videoCount: 0,
  }
}

/** What somebody has written carries the name and picture of then: this brings them up to date. */
export function signAs(userId: string, name: string, picture: string | null) {
  db.update(vehicleEvaluations).set({ lbUserName: name, lbUserHeadportrait: picture }).where(eq(vehicleEvaluations.lbUserId, userId)).run()
  db.update(vehicleStories).set({ username: name, headportrait: picture }).where(eq(vehicleStories.userid, userId)).run()
}

const goneName = '已注销用户'

/**
 * The account goes with all that is personal in it. What others took part in stays for them, under no name: orders with
 * their vehicles, conversations, evaluations, stories.
 */
export async function closeAccount(user: User) {
  const isParty = or(eq(orders.lbTenantId, user.id), eq(orders.lbOwnerId, user.id), eq(orders.lbUploadPeopleId, user.id))
  const isOpen = notInArray(orders.lbStatus, [...unpaid, ...cameToNothing, orderStatus.completed])
  if (db.select().from(orders).where(and(isParty, isOpen)).get() || isTrading(user.id)) refuse('您还有未完成的订单，暂时不能注销')
  const emptied = Object.entries(getTableColumns(users)).filter(([, column]) => !column.notNull).map(([field]) => [field, null])
  const ownVehicles = db.select({ id: vehicles.id }).from(vehicles).where(eq(vehicles.lbUploadingUserId, user.id))
  const ownMerchants = db.select({ id: merchants.id }).from(merchants).where(eq(merchants.userId, user.id))
  together(() => {
    for (const { id } of db.select().from(orders).where(and(isParty, inArray(orders.lbStatus, unpaid))).all()) step(id, 'market', 'account closed')
    for (const { id } of unpaidPurchasesOf(user.id)) stepPurchase(id, user.id, rentDeleteOrder)
    db.delete(vehicleInsurances).where(inArray(vehicleInsurances.lbVehicleId, ownVehicles)).run()
    db.delete(vehicleTransfers).where(or(inArray(vehicleTransfers.vehicleId, ownVehicles), eq(vehicleTransfers.receiverId, user.id))).run()
    db.update(vehicles)
      .set({ lbIsShelf: 2, lbVehiclePlate: null, lbVehicleDrivingLicense: null, lbDispatchVarAddress: null, lng: null, lat: null })
      .where(eq(vehicles.lbUploadingUserId, user.id)).run()
    db.delete(merchantServices).where(inArray(merchantServices.merchantId, ownMerchants)).run()
    db.delete(merchantSections).where(inArray(merchantSections.merchantId, ownMerchants)).run()
    db.delete(merchants).where(eq(merchants.userId, user.id)).run()
    signAs(user.id, goneName, null)
    db.delete(systemMessages).where(eq(systemMessages.userId, user.id)).run()
    db.delete(follows).where(or(eq(follows.userid, user.id), eq(follows.focusid, user.id))).run()
    db.delete(feedback).where(eq(feedback.userId, user.id)).run()
    db.delete(searchHistories).where(eq(searchHistories.userid, user.id)).run()
    db.delete(vehicleCollects).where(eq(vehicleCollects.userId, user.id)).run()
    db.delete(vehicleBrowses).where(eq(vehicleBrowses.userId, user.id)).run()
    db.delete(sessions).where(eq(sessions.userId, user.id)).run()
    if (user.lbMobile) db.delete(smsCodes).where(eq(smsCodes.lbMobile, user.lbMobile)).run()
    db.update(users).set({ ...Object.fromEntries(emptied), lbNickname: goneName, lbAuthStatus: 0, ifUserLogout: 2 })
      .where(eq(users.id, user.id)).run()
  })
  await deletePapers(user.id)
}
