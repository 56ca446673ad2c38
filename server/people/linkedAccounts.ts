import { and, eq, ne } from 'drizzle-orm'
import { withoutMark } from '../../src/shared/people/staff'
import { db } from '../database'
import { refuse } from '../refusal'
import { users, type User } from '../tables'

/** WeChat and Alipay accounts that users sign in with and are paid out to: each belongs to one user. */

/** Who somebody is there */
export interface Identity {
  openId: string
  unionId: string
  nickName: string
  avatarUrl: string
}

const isOthers = (column: typeof users.lbAppOpenid | typeof users.lbAlipayId, openId: string, { id }: User) =>
  db.select({ id: users.id }).from(users).where(and(eq(column, openId), ne(users.id, id))).get()

export function linkAlipay(user: User, { openId, nickName, avatarUrl }: Identity) {
  if (isOthers(users.lbAlipayId, openId, user)) refuse('该支付宝账号已绑定其他用户')
  db.update(users).set({ lbAlipayId: openId, lbAlipayNickname: withoutMark(nickName), lbAlipayUrl: avatarUrl }).where(eq(users.id, user.id)).run()
}

/** What a profile has of it; its name and picture are the user's to choose. */
export function weChatLink(user: User, { openId, unionId }: Identity): Partial<User> {
  if (isOthers(users.lbAppOpenid, openId, user)) refuse('该微信已绑定其他账号')
  return { lbAppOpenid: openId, lbUnionid: unionId }
}
