import { and, eq, lte } from 'drizzle-orm'
import { addMerchant, joinMerchant, selectById, selectByUserId, selectMerchantNumber, updateMerchantType } from '../../../src/api/merchant'
import { answer } from '../../answer'
import { moment, regularly } from '../../chores'
import { db } from '../../database'
import { tell } from '../../events'
import { onlyStored } from '../../files/uploads'
import { storeBy, storeRow } from '../../merchants'
import { find } from '../../merchants/found'
import { checkOwnsStore } from '../../merchants/rights'
import { checkMayCome, checkName, enter, join, newMerchantNumber, whatKeeps } from '../../merchants/staff'
import { refuse } from '../../refusal'
import { byId } from '../../rows'
import { settings } from '../../settings'
import { merchantApplications, merchants, users } from '../../tables'
import { fromNow } from '../../time'

/** How users become merchants, or find the one that they work for. */

const isHead = eq(merchants.merchantId, '0')

answer(selectByUserId, ({ userId }, asker) => {
  const merchant = db.select({ id: merchants.id, merchant_type: merchants.merchantType }).from(merchants)
    .where(and(eq(merchants.userId, asker.sender(userId).id), isHead)).get()
  return merchant ? { isMerchant: 2, merchant } : { isMerchant: 1 }
})

answer(selectById, ({ id }, asker) => {
  const { storeId, ownerId } = checkOwnsStore(asker, id)
  const store = byId(merchants, storeId)!
  const { lbIfMerchant, lbMerchantGrade } = byId(users, ownerId)!
  return {
    lbMerchant: { ...store, ownerName: store.ownerName ?? '', merchantNumber: store.merchantNumber ?? '', shopPhoto: store.shopPhoto ?? '', businessLicense: store.businessLicense ?? '' },
    merchantGrade: store.merchantGrade ?? lbMerchantGrade ?? 3,
    isMerchant: lbIfMerchant,
    isAreaPartner: lbIfMerchant === 3 ? 2 : 1,
  }
})

answer(updateMerchantType, ({ id, userId }, asker) => {
  asker.sender(userId)
  const { headId } = checkOwnsStore(asker, id)
  db.update(merchants).set({ merchantType: 2 }).where(eq(merchants.id, headId)).run()
})

// --- applying ------------------------------------------------------------------------------------

answer(addMerchant, ({ merchantName, ownerName, merchantType, shopPhoto, businessLicense, userId }, asker) => {
  const user = asker.sender(userId)
  checkMayCome(user)
  const [photo, licence] = [shopPhoto, businessLicense].map(picture => onlyStored(picture)[0])
  db.insert(merchantApplications).values({
    userId: user.id,
    merchantName: checkName(merchantName, '商家名称必填'),
    ownerName: checkName(ownerName, '拥有人姓名必填'),
    merchantType: merchantType === '2' ? 2 : 1,
    shopPhoto: photo ?? refuse('门头店照片必填'),
    businessLicense: licence ?? refuse('营业执照必填'),
  }).run()
})

const grades = { A: 1, B: 2 } as Partial<Record<string, number>>

function decide({ userId, createTime: _, ...application }: typeof merchantApplications.$inferSelect) {
  const { merchantReview: review = '' } = settings
  // Who has published for another merchant meanwhile would leave those motorcycles behind.
  const kept = whatKeeps(userId)
  db.delete(merchantApplications).where(eq(merchantApplications.userId, userId)).run()
  if (kept || review === 'refused') {
    return tell(userId, { type: 16, title: '商家审核未通过', text: `您创建的商家“${application.merchantName}”未通过审核${kept ? `：${kept}` : '，请核对信息后再次申请'}。` })
  }
  const merchantGrade = grades[review] ?? 3
  const { id } = db.insert(merchants).values({ ...application, userId, merchantGrade, merchantNumber: newMerchantNumber() }).returning().get()
  enter(userId, storeBy(id)!, 1)
  db.update(users).set({ lbMerchantGrade: merchantGrade, lbIfMerchant: 2 }).where(eq(users.id, userId)).run()
  tell(userId, { type: 16, title: '商家审核通过', text: `您创建的商家“${application.merchantName}”已通过审核，可以在“商家管理”中添加员工了。` })
}

regularly(() => db.select().from(merchantApplications).where(lte(merchantApplications.createTime, fromNow(-moment))).all(), decide)

// --- joining -------------------------------------------------------------------------------------

const merchantWith = (merchantNumber = '') =>
  merchantNumber.trim() ? db.select(storeRow).from(merchants).where(and(eq(merchants.merchantNumber, merchantNumber.trim()), isHead)).get() : undefined

answer(selectMerchantNumber, ({ merchantNumber }, asker) => {
  const user = asker.sender()
  checkMayCome(user)
  return find(user.id, () => merchantWith(merchantNumber)) ?? null
})

answer(joinMerchant, ({ merchantNumber, userId }, asker) => {
  const user = asker.sender(userId)
  const { id } = find(user.id, () => merchantWith(merchantNumber)) ?? refuse('查无此商户')
  join(user, storeBy(id)!)
})
