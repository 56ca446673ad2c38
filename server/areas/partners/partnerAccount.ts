import { and, eq, lte } from 'drizzle-orm'
import { ifArePartner } from '../../../src/api/earnings'
import {
  getPartnerMessageCode, insertAreaPartner, selectBusinessList, selectPartnerAppLogin, updatePartnerPassword,
} from '../../../src/api/partner'
import { partnerCity } from '../../../src/shared/partners/partnerArea'
import { isMobile, partnersFirst } from '../../../src/shared/people/accountRules'
import { isMunicipality } from '../../../src/shared/places/municipalities'
import { provinces } from '../../../src/shared/places/regionTree'
import { answer } from '../../answer'
import { moment, regularly } from '../../chores'
import { db } from '../../database'
import { tell } from '../../events'
import { partnerOf } from '../../partners'
import { posterOf } from '../../partners/posters'
import { businesses, businessesIn } from '../../people/businesses'
import { passwordSignIn, setPassword } from '../../people/passwordAccounts'
import { checkCode, sendCode } from '../../people/smsCodes'
import { checkWords } from '../../published'
import { refuse } from '../../refusal'
import { settings } from '../../settings'
import { partners, sessions, users, type Partner } from '../../tables'
import { fromNow } from '../../time'

answer(selectBusinessList, () => businesses.map(({ id, name: businessname }) => ({ id, businessname })))
answer(getPartnerMessageCode, ({ phone = '' }, asker) => sendCode(asker, phone))

const accountWith = (number: string) => db.select().from(partners).where(eq(partners.lbAccountNumber, number)).get()

const isArea = (province: string, city: string) =>
  provinces.some(({ label, children }) => label === province && children.some(({ label }) => partnerCity(province, label) === city))

answer(insertAreaPartner, async ({ lbUserId, lbAccountNumber = '', lbPassworld = '', code = '', lbProvince = '', lbCity = '', lbBusiness, lbOther }, asker) => {
  await setPassword(lbPassworld, () => {
    const user = asker.sender(lbUserId)
    if (user.lbAuthStatus !== 2) refuse('请先完成实名认证')
    const own = db.select().from(partners).where(eq(partners.lbUserId, user.id)).get()
    if (own) refuse(own.audit === 1 ? '您的报名正在审核中，请耐心等待' : '您已是区域合伙人')
    if (user.lbIfMerchant !== 2) refuse('您须成为商家后，才能够申请区域合伙人')
    if (!isArea(lbProvince, lbCity)) refuse('请选择城市')
    const chosen = businessesIn(lbBusiness) || refuse('请选择业务')
    checkWords(lbOther)
    if (!isMobile(lbAccountNumber)) refuse('请输入正确的手机号')
    const useCode = checkCode(asker, lbAccountNumber, code)
    if (accountWith(lbAccountNumber)) refuse('该手机号已注册合伙人账号')
    return passwordHash => {
      useCode()
      db.insert(partners).values({ lbUserId: user.id, lbAccountNumber, passwordHash, lbProvince, lbCity, lbBusiness: chosen, lbOther }).run()
    }
  }, partnersFirst)
})

function review({ id, lbUserId, lbCity, lbProvince }: Partner) {
  const place = isMunicipality(lbProvince) ? lbProvince : lbCity
  if (settings.partnerReview === 'refused') {
    db.delete(partners).where(eq(partners.id, id)).run()
    return tell(lbUserId, { type: 16, title: '合伙人报名未通过', text: `您成为${place}区域合伙人的报名未通过审核，您可以修改后再次报名。` })
  }
  db.update(partners).set({ audit: 2 }).where(eq(partners.id, id)).run()
  db.update(users).set({ lbIfMerchant: 3 }).where(eq(users.id, lbUserId)).run()
  tell(lbUserId, { type: 16, title: '合伙人报名通过', text: `您已成为${place}的区域合伙人，现在可以登录合伙人账号了。` })
}

regularly(() => db.select().from(partners).where(and(eq(partners.audit, 1), lte(partners.createTime, fromNow(-moment)))).all(), review)

// --- the account's own sign-in -------------------------------------------------------------------

const signIn = passwordSignIn(accountWith, '重新设置密码')

answer(selectPartnerAppLogin, async ({ lbAccountNumber = '', lbPassworld = '' }, asker) => {
  asker.sender()
  const partner = await signIn(lbAccountNumber, lbPassworld, asker)
  if (partner.audit !== 2) refuse('您的报名正在审核中，请耐心等待')
  asker.partnerId = partner.id
  asker.remember(partner)
  return { id: partner.id }
})

answer(updatePartnerPassword, async ({ lbAccountNumber = '', code = '', lbPassworld = '', userId }, asker) => {
  asker.remember(await setPassword(lbPassworld, () => {
    asker.sender(userId)
    if (!isMobile(lbAccountNumber)) refuse('请输入正确的手机号')
    const useCode = checkCode(asker, lbAccountNumber, code)
    const partner = accountWith(lbAccountNumber) ?? refuse('该手机号尚未注册合伙人账号')
    return passwordHash => {
      useCode()
      // Whoever knew the old password is out.
      db.update(sessions).set({ partnerId: null }).where(eq(sessions.partnerId, partner.id)).run()
      return db.update(partners).set({ passwordHash }).where(eq(partners.id, partner.id)).returning().get()
    }
  }))
})

/** What a partner passes on carries the partner's own code. */
answer(ifArePartner, ({ userId = '' }) => {
  const partner = partnerOf(userId) ?? refuse('该用户不是区域合伙人')
  return { lbAppCode: posterOf(partner, 'code') }
})
