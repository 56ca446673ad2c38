/*
 * Signs users in by password, text message code or an identity at WeChat or Alipay, creates
 * accounts, and changes passwords and phone numbers. A code takes two steps: checkCode returns a
 * function that uses the code up, and the handlers call it after the checks that could still
 * refuse, so a failed request doesn't cost the user the code. A new number passes checkNewMobile
 * before it is stored, which keeps one account to a number.
 */
import { randomInt } from 'node:crypto'
import { eq } from 'drizzle-orm'
import {
  alipayUserInfoShareRequest, bindMobile, endSession, getMessageCode, insertUserInfo, selectPhoneAudit, selectUserAppLogin,
  selectUserVxZfbLogin, updateUserPassword, updateUserPhone,
} from '../../src/api/login'
import { updateUserOldPhone } from '../../src/api/user'
import { isLongEnough, isMobile, tooShort } from '../../src/shared/accountRules'
import { ownAccount } from '../accounts'
import { answer } from '../answer'
import { db, together } from '../database'
import { hashPassword, passwordMatches } from '../passwords'
import { alipayProfile, vouched } from '../provider'
import { refuse } from '../refusal'
import type { Asker } from '../session'
import { checkCode, sendCode } from '../smsCodes'
import { users, type User } from '../tables'

const withMobile = (lbMobile: string) => db.select().from(users).where(eq(users.lbMobile, lbMobile)).get()

/**
 * Callers must have established who the user is, because nothing is checked here.
 */
function enter(asker: Asker, user: User) {
  asker.signIn(user.id)
  return ownAccount(user)
}

/** The hash of a new password, which must be long enough. */
const newPassword = (password: string) => isLongEnough(password) ? hashPassword(password) : refuse(tooShort)

/** Refuses a number that isn't the asker's or is somebody's already; gives what uses up its code. */
function checkNewMobile(lbMobile: string, code: string, whose?: string) {
  if (!isMobile(lbMobile)) refuse('请输入正确的手机号')
  // The code comes before the lookup, so just somebody holding a code for the number learns that
  // it is registered.
  const useCode = checkCode(lbMobile, code, whose)
  if (withMobile(lbMobile)) refuse('该手机号已被注册')
  return useCode
}

// ---------------------------------------------------------------- signing in

/** Wrong passwords by phone number, forgotten every ten minutes. */
const wrongPasswords = new Map<string, number>()
let countedSince = Date.now()

function checkPassword(lbMobile: string, password: string) {
  // The first attempt after the ten minutes empties the map for all numbers together, so no timer
  // is needed.
  if (Date.now() - countedSince > 600_000) {
    wrongPasswords.clear()
    countedSince = Date.now()
  }
  const wrong = wrongPasswords.get(lbMobile) ?? 0
  // After ten wrong passwords the eleventh attempt is refused before the password is compared,
  // even if it is right. Signing in by code doesn't pass through here and still works.
  if (wrong >= 10) refuse('密码错误次数过多，请稍后再试，或使用短信验证码登录')
  const user = withMobile(lbMobile)
  if (user && passwordMatches(password, user.passwordHash)) return user
  // An unknown number is counted and refused just like a wrong password, so the reply doesn't tell
  // which numbers are registered.
  wrongPasswords.set(lbMobile, wrong + 1)
  return refuse('手机号或密码错误')
}

answer(selectUserAppLogin, ({ mobile = '', password, code }, asker) => {
  // Leaving out the code selects the password; an empty code still counts as a code.
  if (code === undefined) return enter(asker, checkPassword(mobile, password ?? ''))
  const useCode = checkCode(mobile, code)
  // The page goes on to the registration, which asks for a code again: this one stays good.
  const user = withMobile(mobile) ?? refuse('该手机号尚未注册')
  useCode()
  return enter(asker, user)
})

answer(endSession, (_, asker) => asker.signOut())

// Codes other than 500 leave the user on the sign-in page.
answer(selectUserVxZfbLogin, ({ openId, state }, asker) => {
  const who = vouched(asker.context, openId) ?? refuse('授权已失效，请重试', 401)
  const column = state === '2' ? users.lbAlipayId : users.lbAppOpenid
  return enter(asker, db.select().from(users).where(eq(column, who.openId)).get() ?? refuse('该账号尚未绑定手机号'))
})

answer(alipayUserInfoShareRequest, ({ accessToken }) => {
  const { nickName, avatarUrl } = alipayProfile(accessToken) ?? refuse('授权已失效，请重试')
  return { nickName, avatar: avatarUrl }
})

// No build is under review.
answer(selectPhoneAudit, () => ({ audittype: 1, versionnum: 0 }))

// ---------------------------------------------------------------- a new account

/** Who the new user is at WeChat or Alipay, as those say it themselves. */
function identity(asker: Asker, { lbAppOpenid, lbAlipayId }: { lbAppOpenid?: string; lbAlipayId?: string }): Partial<User> {
  const openId = lbAppOpenid ?? lbAlipayId
  if (openId === undefined) return {}
  // Name, picture and union id come from what vouched returns for this session, not from the
  // request.
  const { nickName, avatarUrl, unionId } = vouched(asker.context, openId) ?? refuse('授权已失效，请返回登录页重试')
  const column = lbAppOpenid ? users.lbAppOpenid : users.lbAlipayId
  if (db.select().from(users).where(eq(column, openId)).get()) refuse('该账号已绑定其他手机号')
  return lbAppOpenid
    ? { lbAppOpenid, lbUnionid: unionId, lbWechatNickname: nickName, lbWechatUrl: avatarUrl }
    : { lbAlipayId, lbAlipayNickname: nickName, lbAlipayUrl: avatarUrl }
}

answer(insertUserInfo, ({ lbMobile = '', code = '', lbPassworld = '', lbProvince, lbCity, lbSuperiorId = '', ...other }, asker) => {
  // The password is judged first, so one that is too short is refused before the code is looked
  // at.
  const passwordHash = newPassword(lbPassworld)
  const useCode = checkNewMobile(lbMobile, code)
  // The upper bound is exclusive, which gives six digits. The remainder picks one of 24 pictures:
  // 123456 % 24 is 0, hence avatar-1.webp.
  const number = randomInt(100_000, 1_000_000)
  // An lbSuperiorId that belongs to no user is left unset instead of stopping the registration.
  // identity runs while the values are being built, so its refusals come before the insert.
  const user = db.insert(users).values({
    lbMobile,
    passwordHash,
    lbProvince,
    lbCity,
    lbNickname: `骑友${number}`,
    lbHeadUrl: `/pictures/avatar-${number % 24 + 1}.webp`,
    lbSuperiorId: db.select().from(users).where(eq(users.id, lbSuperiorId)).get()?.id,
    ...identity(asker, other),
  }).returning().get()
  useCode()
  return enter(asker, user)
})

// ---------------------------------------------------------------- password and phone number

answer(updateUserPassword, ({ id, phone = '', code = '', password = '' }, asker) => {
  const passwordHash = newPassword(password)
  // With an id the phone must be that account's own; without one, as when the password is
  // forgotten, the code alone proves the owner.
  if (id !== undefined && asker.sender(id).lbMobile !== phone) refuse('请输入当前账号绑定的手机号')
  const useCode = checkCode(phone, code)
  const user = withMobile(phone) ?? refuse('该手机号尚未注册')
  together(() => {
    db.update(users).set({ passwordHash }).where(eq(users.id, user.id)).run()
    // Whoever knew the old password is out.
    asker.signOutElsewhere(user.id)
    useCode()
  })
  // Earlier wrong guesses must not keep the user from signing in with the new password.
  wrongPasswords.delete(phone)
})

answer(updateUserPhone, ({ id, oldPhone = '', newPhone = '', oldCode = '', newCode = '' }, asker) => {
  const user = asker.sender(id)
  if (user.lbMobile !== oldPhone) refuse('原手机号码不正确')
  const useOldCode = checkCode(oldPhone, oldCode, '原手机')
  // Both codes are checked before the number changes and used up afterwards, so a mistake in the
  // second leaves the first one good.
  const useNewCode = checkNewMobile(newPhone, newCode, '新手机')
  db.update(users).set({ lbMobile: newPhone }).where(eq(users.id, user.id)).run()
  useOldCode()
  useNewCode()
})

/** A first number for an account that came without one. */
function bind(user: User, lbMobile: string, code: string, more: Partial<User> = {}) {
  // An account that has a number must go through updateUserPhone, which also asks for a code from
  // the old phone.
  if (user.lbMobile) refuse('该账号已绑定手机号')
  const useCode = checkNewMobile(lbMobile, code)
  db.update(users).set({ lbMobile, ...more }).where(eq(users.id, user.id)).run()
  useCode()
}

answer(bindMobile, ({ userId, mobile = '', code = '' }, asker) => bind(asker.sender(userId), mobile, code))

// The password is hashed while the arguments are built, so one that is too short is refused before
// bind checks the code.
answer(updateUserOldPhone, ({ id, mobile = '', code = '', password = '' }, asker) =>
  bind(asker.sender(id), mobile, code, { passwordHash: newPassword(password) }))

answer(getMessageCode, ({ phone = '' }) => sendCode(phone))
