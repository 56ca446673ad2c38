import { randomInt } from 'node:crypto'
import { and, eq, inArray, isNull, ne, or, type SQL } from 'drizzle-orm'
import { realNameForMerchant } from '../../src/shared/refusals'
import { db, together } from '../database'
import { tell } from '../events'
import { checkWords } from '../published'
import { refuse } from '../refusal'
import { byId } from '../rows'
import { merchantApplications, merchantEmployees, merchants, orders, purchases, users, vehicles, vehicleTransfers, type User } from '../tables'
import { storeOf, type Store } from '.'
import { checkFound } from './found'
import { inMerchant } from './vehicles'

/** Who comes into a store and who leaves it. Everybody works in one at most; a merchant's owner stays with the head store. */

export const nameOfStore = (id: string) => byId(merchants, id)?.merchantName ?? ''

/** What others read of a merchant in one line. A branch's name begins with the head store's. */
export function checkName(text = '', otherwise = '') {
  const name = text.trim()
  if (!name) refuse(otherwise)
  if (name.length > 100) refuse('名称不能超过100字')
  checkWords(name)
  return name
}

/** Staff type it to join. It can't be guessed from others. */
export function newMerchantNumber(): string {
  const merchantNumber = String(randomInt(1e7, 1e8))
  return db.select({ id: merchants.id }).from(merchants).where(eq(merchants.merchantNumber, merchantNumber)).get() ? newMerchantNumber() : merchantNumber
}

const applies = (userId: string) => db.select({ userId: merchantApplications.userId }).from(merchantApplications).where(eq(merchantApplications.userId, userId)).get()

/** What staff have published for the merchant. */
const publishedBy = (userId: string) =>
  and(eq(vehicles.lbUploadingUserId, userId), eq(vehicles.type2, '1'), ne(vehicles.lbIfRentableVendibility, 0))

/** Why somebody can't go to another merchant by themselves, or nothing. */
export function whatKeeps(userId: string) {
  const place = storeOf(userId)
  if (place?.ownerId === userId) return '您已创建商家'
  const those = and(publishedBy(userId), isNull(vehicles.deletedTime), ne(vehicles.lbIfReserve, 2))
  return place && db.select({ id: vehicles.id }).from(vehicles).where(those).get() && '您已加入商家，并有车辆在该商家名下，请先联系商家将您移出'
}

/** For whoever wants to join or found a merchant. */
export function checkMayCome({ id, lbAuthStatus }: User) {
  if (lbAuthStatus !== 2) refuse(realNameForMerchant)
  if (applies(id)) refuse('您的商家正在审核中，请耐心等待')
  const kept = whatKeeps(id)
  if (kept) refuse(kept)
}

/** For whoever comes by the merchant's number. */
export function join(user: User, store: Store) {
  checkMayCome(user)
  checkFound(user.id, store.headId, '请先输入商户号查找商户')
  if (storeOf(user.id)?.storeId === store.storeId) refuse('您已是该店员工')
  together(() => {
    enter(user.id, store)
    tell(store.ownerId, { type: 16, title: '新员工加入', text: `有新员工加入了“${nameOfStore(store.storeId)}”，可在“商家管理”中查看。` })
  })
}

/** For whom the merchant's owner brings into a store. Colleagues may change stores, unless they run one. */
export function checkMayBring(userId: string, { storeId, headId, ownerId }: Store, code?: number) {
  const place = storeOf(userId)
  if (place && place.headId !== headId) refuse('该用户已加入其他商家', code)
  if (place?.employeeType === 1 && place.storeId !== storeId) refuse('该用户是其他店铺的负责人', code)
  if (!place) checkFound(ownerId, userId, '请先查找该用户')
  if (applies(userId)) refuse('该用户正在申请创建商家', code)
  return place
}

/** Puts somebody in charge of a branch. Whoever was before stays there as staff. */
export function appoint(branch: Store, userId: string, code?: number) {
  const { storeId, principalId, ownerId } = branch
  if (userId !== ownerId) {
    checkMayBring(userId, branch, code)
    enter(userId, branch, 1)
  }
  putInCharge(storeId, userId)
  if (userId === principalId) return
  db.update(merchantEmployees).set({ employeeType: 2 }).where(and(eq(merchantEmployees.userId, principalId), eq(merchantEmployees.merchantId, storeId))).run()
  if (userId !== ownerId) tell(userId, { type: 16, title: '成为负责人', text: `您已成为“${nameOfStore(storeId)}”的负责人。` })
}

/** Colleagues come with their motorcycles; those of another merchant stay there. */
export function enter(userId: string, { storeId, headId }: Store, employeeType = 2) {
  const place = storeOf(userId)
  if (place?.headId === headId) {
    if (place.storeId !== storeId) giveUpBranch(userId)
    db.update(merchantEmployees).set({ merchantId: storeId, employeeType }).where(eq(merchantEmployees.userId, userId)).run()
  } else {
    leave(userId)
    db.insert(merchantEmployees).values({ userId, merchantId: storeId, employeeType }).run()
  }
}

/** Who runs a store has its name in the store's record. */
const putInCharge = (storeId: string, userId: string) =>
  db.update(merchants).set({ userId, ownerName: byId(users, userId)?.lbName }).where(eq(merchants.id, storeId)).run()

/** A branch without a principal is its owner's. */
function giveUpBranch(userId: string) {
  const place = storeOf(userId)
  if (place?.employeeType === 1 && place.ownerId !== userId) putInCharge(place.storeId, place.ownerId)
}

/** The merchant's motorcycles stay with it, and so does all that is still to be done for their orders: the owner takes over, and hears of it. */
export function leave(userId: string) {
  const place = storeOf(userId)
  if (!place || place.ownerId === userId) return
  const { ownerId } = place
  giveUpBranch(userId)
  const motorcycles = publishedBy(userId)
  const isAbout = (those: SQL | undefined) => inArray(vehicleTransfers.vehicleId, db.select({ id: vehicles.id }).from(vehicles).where(those))
  // Accepted after leaving, what a colleague was to have for the merchant would be private.
  const isForColleague = and(eq(vehicleTransfers.receiverId, userId), isAbout(inMerchant(place)))
  db.delete(vehicleTransfers).where(or(isAbout(motorcycles), isForColleague)).run()
  db.update(vehicles).set({ lbUploadingUserId: ownerId }).where(motorcycles).run()
  db.update(orders).set({ lbOwnerId: ownerId, lbUploadPeopleId: ownerId })
    .where(and(eq(orders.lbOwnerId, userId), eq(orders.earnerId, ownerId))).run()
  db.update(purchases).set({ lbUpdateId: ownerId }).where(and(eq(purchases.lbUpdateId, userId), eq(purchases.earnerId, ownerId))).run()
  db.delete(merchantEmployees).where(eq(merchantEmployees.userId, userId)).run()
  tell(ownerId, { type: 16, title: '员工离开', text: `有员工离开了“${nameOfStore(place.storeId)}”，为商家上传的车辆和相关订单由您接管。` })
}
