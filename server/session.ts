import { createHash, randomBytes } from 'node:crypto'
import { and, eq, ne } from 'drizzle-orm'
import type { Context } from 'hono'
import { deleteCookie, setCookie } from 'hono/cookie'
import { parse } from 'hono/utils/cookie'
import { db } from './database'
import { refuse } from './refusal'
import { settings } from './settings'
import { sessions, users, type User } from './tables'

const cookie = 'session'
const fingerprint = (token: string) => createHash('sha256').update(token).digest('hex')
const tokenOf = (cookies = '') => parse(cookies, cookie)[cookie] ?? ''

/** The signed-in user, by a request's Cookie header. */
export function userOf(cookies: string | undefined): User | undefined {
  const session = db.select().from(sessions).where(eq(sessions.tokenHash, fingerprint(tokenOf(cookies)))).get()
  const id = session?.userId ?? settings.testUserId
  const user = id ? db.select().from(users).where(eq(users.id, id)).get() : undefined
  return user?.ifUserLogout === 2 ? undefined : user
}

/** Who asks, as the session tells it. */
export class Asker {
  constructor(readonly context: Context) {}

  private get cookies() {
    return this.context.req.header('cookie')
  }

  get user() {
    return userOf(this.cookies)
  }

  /** Nobody has signed in here, not even long ago. */
  get isVisitor() {
    return !this.user && !tokenOf(this.cookies)
  }

  /** The acting user. `id` is whom the request names as its sender: nobody can send for somebody else. */
  sender(id?: string): User {
    const { user } = this
    if (!user || (id && id !== user.id)) refuse('该用户不存在')
    return user
  }

  /** The acting user, who must be one of a record's parties. */
  party(...ids: (string | null)[]): User {
    const user = this.sender()
    if (!ids.includes(user.id)) refuse('无权查看或操作')
    return user
  }

  /** Ends another user's session here, but keeps the user's own: an open chat socket hangs on it. */
  signIn(userId: string) {
    if (this.user?.id === userId) return
    this.forget()
    const token = randomBytes(32).toString('base64url')
    db.insert(sessions).values({ tokenHash: fingerprint(token), userId }).run()
    setCookie(this.context, cookie, token, { httpOnly: true, sameSite: 'Lax', path: '/', maxAge: 400 * 24 * 3600 })
  }

  private forget() {
    db.delete(sessions).where(eq(sessions.tokenHash, fingerprint(tokenOf(this.cookies)))).run()
  }

  /** Ends the user's sessions in all other browsers. */
  signOutElsewhere(userId: string) {
    db.delete(sessions).where(and(eq(sessions.userId, userId), ne(sessions.tokenHash, fingerprint(tokenOf(this.cookies))))).run()
  }

  signOut() {
    this.forget()
    deleteCookie(this.context, cookie, { path: '/' })
  }
}
