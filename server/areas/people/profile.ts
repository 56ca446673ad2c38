/*
 * Serves a user's profile and session state, closes accounts and records the real name. The state
 * shared by the last two handlers is lbAuthStatus: authentication sets it to 2 once, after which
 * both it and nominator refuse. The handlers that change something take the user from
 * asker.sender, not from the id alone.
 */
import { eq } from 'drizzle-orm'
import { nominator } from '../../../src/api/usedCar'
import { authentication, ifUserLogout, queryLbUserById, userInfo, userLogout } from '../../../src/api/user'
import { isIdCard } from '../../../src/shared/people/accountRules'
import { profileOf } from '../../people/accounts'
import { closeAccount } from '../../people/closing'
import { answer } from '../../answer'
import { db } from '../../database'
import { refuse } from '../../refusal'
import { byId } from '../../rows'
import { users } from '../../tables'
import { deletePapers } from '../../files/uploads'

answer(userInfo, ({ userId }, asker) => {
  // A visitor sees whose motorcycle it is; whoever asks for himself, or has lost his session, must sign in.
  const asking = userId && asker.isVisitor ? undefined : asker.sender()
  const user = byId(users, userId) ?? refuse('未找到该用户')
  return profileOf(user, asking?.id)
})

answer(queryLbUserById, ({ userId }, { user }) => {
  if (!user || user.id !== userId) refuse('登录已失效，请重新登录', 101)
  return { id: user.id, lb_auth_status: user.lbAuthStatus, lb_if_merchant: user.lbIfMerchant, lb_merchant_grade: user.lbMerchantGrade }
})

// Somebody whose session has ended is sent to the sign-in page in the same way.
answer(ifUserLogout, ({ userId }, { user }) => ({ ifUserLogout: userId && userId !== user?.id ? 2 : 1 }))

answer(userLogout, async ({ userId }, asker) => {
  const user = asker.sender(userId)
  // The user's row is read before closing because its id is still needed to delete the papers.
  // Signing out comes last, after that deletion has been awaited.
  closeAccount(user)
  await deletePapers(user.id)
  asker.signOut()
})

// ---------------------------------------------------------------- the real name

/** 200 asks for the real-name check. Any other refusal than 500 would be shown. */
answer(nominator, (_, { user }) => {
  if (!user || user.lbAuthStatus === 2) refuse('无需实名认证')
})

answer(authentication, ({ userId, name = '', idCard = '', sex = '', stature, lbNowDrivingModel, driveExperience = '' }, asker) => {
  const user = asker.sender(userId)
  if (user.lbAuthStatus === 2) refuse('您已通过实名认证')
  const lbName = name.trim()
  const lbIdCard = idCard.trim().toUpperCase()
  // A missing or non-numeric height becomes NaN here and falls to the range check below.
  const lbStature = Math.round(Number(stature))
  if (!lbName) refuse('请输入您的姓名')
  if (lbName.length > 50) refuse('请输入正确的姓名')
  if (!['2', '3'].includes(sex)) refuse('请选择性别')
  if (!isIdCard(lbIdCard)) refuse('请输入正确的身份证号码')
  // Written as a negated range because every comparison with NaN is false, so NaN is refused too.
  // Rounding comes first: 49.5 counts as 50 and passes.
  if (!(lbStature >= 50 && lbStature <= 250)) refuse('请输入正确的身高')
  if (!['0', '1', '2'].includes(driveExperience)) refuse('请选择驾驶经验')
  // One identity card serves one account. The search uses the trimmed, upper-case form that is
  // also stored, so a final "x" finds an "X".
  if (db.select().from(users).where(eq(users.lbIdCard, lbIdCard)).get()) refuse('该身份证号已认证其他账号')
  db.update(users).set({
    lbAuthStatus: 2,
    lbName,
    lbIdCard,
    lbSex: Number(sex),
    lbStature,
    lbNowDrivingModel: lbNowDrivingModel?.trim().slice(0, 50) || null,
    lbDriveExperience: driveExperience,
  }).where(eq(users.id, user.id)).run()
})
