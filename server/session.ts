import { createHash, randomBytes } from 'node:crypto'
import { eq } from 'drizzle-orm'
import type { Context } from 'hono'
import { getCookie, setCookie, deleteCookie } from 'hono/cookie'
import { refuse } from './answer'
import { db } from './database'
import { settings } from './settings'
import { sessions, users, type User } from './tables'

const cookie = 'session'
const fingerprint = (token: string) => createHash('sha256').update(token).digest('hex')

export function userOf(token: string | undefined): User | undefined {
  if (!token) return undefined
  return db.select().from(sessions).innerJoin(users, eq(users.id, sessions.userId))
    .where(eq(sessions.tokenHash, fingerprint(token))).get()?.lb_user
}

/** Who asks, as the session tells it. */
export class Asker {
  constructor(private readonly context: Context) {}

  get user(): User | undefined {
    const user = userOf(getCookie(this.context, cookie))
    if (user || !settings.testUserId) return user
    return db.select().from(users).where(eq(users.id, settings.testUserId)).get()
  }

  /** The acting user. `id` is whom the request names as its sender: nobody can send for somebody else. */
  sender(id?: string): User {
    const user = this.user
    if (!user || (id && id !== user.id)) refuse('该用户不存在')
    return user
  }

  signIn(userId: string) {
    const token = randomBytes(32).toString('base64url')
    db.insert(sessions).values({ tokenHash: fingerprint(token), userId }).run()
    setCookie(this.context, cookie, token, { httpOnly: true, sameSite: 'Lax', path: '/', maxAge: 400 * 24 * 3600 })
  }

  signOut() {
    const token = getCookie(this.context, cookie)
    if (token) db.delete(sessions).where(eq(sessions.tokenHash, fingerprint(token))).run()
    deleteCookie(this.context, cookie, { path: '/' })
  }
}
