/*
 * Signs users in by password, SMS code, WeChat or Alipay, registers new ones, and changes
 * passwords and phone numbers. Checking and writing are kept apart: checkCode hands back a
 * function that uses up the code, and it is called only next to the write, so a later refusal
 * leaves the code good. Where a password is set, setPassword takes a function that checks and
 * returns another that receives the hash and writes. Sign-ins and registration all end in enter.
 */
import { randomInt } from 'node:crypto'
import { eq } from 'drizzle-orm'
import {
  alipayUserInfoShareRequest, bindMobile, endSession, getMessageCode, insertUserInfo, selectPhoneAudit, selectUserAppLogin,
  selectUserVxZfbLogin, updateUserPassword, updateUserPhone,
} from '../../../src/api/login'
import { updateUserOldPhone } from '../../../src/api/user'
import { isMobile } from '../../../src/shared/people/accountRules'
import { ownAccount } from '../../people/accounts'
import { withoutMark } from '../../../src/shared/people/staff'
import { answer } from '../../answer'
import { db, together } from '../../database'
import { passwordSignIn, setPassword } from '../../people/passwordAccounts'
import { alipayProfile, vouched } from '../../provider'
import { refuse } from '../../refusal'
import { byId } from '../../rows'
import type { Asker } from '../../session'
import { checkCode, sendCode } from '../../people/smsCodes'
import { users, type User } from '../../tables'

const withMobile = (lbMobile: string) => db.select().from(users).where(eq(users.lbMobile, lbMobile)).get()

/**
 * The common end of each way in: it opens the session, has the asker remember the row and returns
 * the account as its owner sees it.
 */
function enter(asker: Asker, user: User) {
  asker.signIn(user.id)
  asker.remember(user)
  return ownAccount(user)
}

/** Refuses a number that isn't the asker's or is somebody's already; gives what uses up its code. */
function checkNewMobile(asker: Asker, lbMobile: string, code: string, whose?: string) {
  if (!isMobile(lbMobile)) refuse('请输入正确的手机号')
  // The code is checked before the number is looked up, so only somebody with a valid code learns
  // that the number is registered.
  const useCode = checkCode(asker, lbMobile, code, whose)
  if (withMobile(lbMobile)) refuse('该手机号已被注册')
  return useCode
}

// ---------------------------------------------------------------- signing in

const signIn = passwordSignIn(withMobile, '使用短信验证码登录')

answer(selectUserAppLogin, async ({ mobile = '', password = '', code }, asker) => {
  // Only a missing code means a password sign-in. An empty one still goes the way of the SMS code.
  if (code === undefined) return enter(asker, await signIn(mobile, password, asker))
  const useCode = checkCode(asker, mobile, code)
  // The page goes on to the registration, which asks for a code again: this one stays good.
  const user = withMobile(mobile) ?? refuse('该手机号尚未注册')
  return together(() => {
    useCode()
    return enter(asker, user)
  })
})

answer(endSession, (_, asker) => asker.signOut())

// Codes other than 500 leave the user on the sign-in page.
answer(selectUserVxZfbLogin, ({ openId, state }, asker) => {
  const who = vouched(asker.context, openId) ?? refuse('授权未保存，请允许浏览器使用Cookie后重试', 401) // given a moment ago, in a cookie
  // State "2" means Alipay, any other value WeChat. The search uses the id that was vouched for,
  // not the one sent.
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
  // WeChat goes first if both ids are sent. With neither, the registration goes on with the phone
  // number alone.
  const openId = lbAppOpenid ?? lbAlipayId
  if (openId === undefined) return {}
  const { nickName: name, avatarUrl, unionId } = vouched(asker.context, openId) ?? refuse('授权已失效，请返回登录页重试')
  const nickName = withoutMark(name)
  const column = lbAppOpenid ? users.lbAppOpenid : users.lbAlipayId
  // An outside account belongs to one user at most, otherwise signing in with it could find
  // either.
  if (db.select().from(users).where(eq(column, openId)).get()) refuse('该账号已绑定其他手机号')
  return lbAppOpenid
    ? { lbAppOpenid, lbUnionid: unionId, lbWechatNickname: nickName, lbWechatUrl: avatarUrl }
    : { lbAlipayId, lbAlipayNickname: nickName, lbAlipayUrl: avatarUrl }
}

answer(insertUserInfo, async ({ lbMobile = '', code = '', lbPassworld = '', lbProvince, lbCity, lbSuperiorId = '', ...other }, asker) => {
  // Six digits, as the upper bound is excluded. The same number makes the nickname and picks one
  // of 24 avatars: 123456 gives 骑友123456 and, with remainder 0, avatar-1.
  const number = randomInt(100_000, 1_000_000)
  return setPassword(lbPassworld, () => {
    const useCode = checkNewMobile(asker, lbMobile, code)
    const who = identity(asker, other)
    return passwordHash => {
      useCode()
      // The inviter's id is looked up first, so an unknown one is left out instead of being
      // stored. The names and pictures from WeChat or Alipay go to columns of their own and don't
      // replace the generated ones.
      return enter(asker, db.insert(users).values({
        lbMobile,
        passwordHash,
        lbProvince: lbProvince?.slice(0, 20),
        lbCity: lbCity?.slice(0, 20),
        lbNickname: `骑友${number}`,
        lbHeadUrl: `/pictures/avatar-${number % 24 + 1}.webp`,
        lbSuperiorId: byId(users, lbSuperiorId)?.id,
        ...who,
      }).returning().get())
    }
  })
})

// ---------------------------------------------------------------- password and phone number

answer(updateUserPassword, async ({ id, phone = '', code = '', password = '' }, asker) => {
  asker.remember(await setPassword(password, () => {
    // With an id, the number must be the one bound to the signed-in account. Without it, as for a
    // forgotten password, the code sent to the phone is the proof.
    if (id !== undefined && asker.sender(id).lbMobile !== phone) refuse('请输入当前账号绑定的手机号')
    const useCode = checkCode(asker, phone, code)
    const user = withMobile(phone) ?? refuse('该手机号尚未注册')
    return passwordHash => {
      useCode()
      // Whoever knew the old password is out.
      asker.signOutElsewhere(user.id)
      return db.update(users).set({ passwordHash }).where(eq(users.id, user.id)).returning().get()
    }
  }))
})

answer(updateUserPhone, ({ id, oldPhone = '', newPhone = '', oldCode = '', newCode = '' }, asker) => {
  const user = asker.sender(id)
  if (user.lbMobile !== oldPhone) refuse('原手机号码不正确')
  // Both codes are checked before either is used, so a mistake in the new one doesn't cost the old
  // one.
  const useOldCode = checkCode(asker, oldPhone, oldCode, '原手机')
  const useNewCode = checkNewMobile(asker, newPhone, newCode, '新手机')
  together(() => {
    useOldCode()
    useNewCode()
    db.update(users).set({ lbMobile: newPhone }).where(eq(users.id, user.id)).run()
  })
})

/** A first number for an account that came without one. */
function checkFirstMobile(asker: Asker, id: string | undefined, lbMobile: string, code: string) {
  const user = asker.sender(id)
  if (user.lbMobile) refuse('该账号已绑定手机号')
  const useCode = checkNewMobile(asker, lbMobile, code)
  // The extra columns go into the same update as the number, so a password set along with it can't
  // be saved without it.
  return (more: Partial<User> = {}) => together(() => {
    useCode()
    return db.update(users).set({ lbMobile, ...more }).where(eq(users.id, user.id)).returning().get()
  })
}

answer(bindMobile, ({ userId, mobile = '', code = '' }, asker) => {
  // The second pair of parentheses does the writing; without it the number would be checked but
  // never bound.
  checkFirstMobile(asker, userId, mobile, code)()
})

answer(updateUserOldPhone, async ({ id, mobile = '', code = '', password = '' }, asker) => {
  asker.remember(await setPassword(password, () => {
    const bind = checkFirstMobile(asker, id, mobile, code)
    return passwordHash => bind({ passwordHash })
  }))
})

answer(getMessageCode, ({ phone = '' }, asker) => sendCode(asker, phone))
