import { createHash, createHmac, randomBytes } from 'node:crypto'
import type { HttpBindings } from '@hono/node-server'
import { and, eq, ne, sql } from 'drizzle-orm'
import type { Context } from 'hono'
import { deleteCookie, getCookie, setCookie } from 'hono/cookie'
import { parse } from 'hono/utils/cookie'
import { isStaff } from '../src/shared/people/staff'
import { db } from './database'
import { onClosing } from './people/closing'
import { refuse } from './refusal'
import { byId } from './rows'
import { settings } from './settings'
import { sessions, users, type User } from './tables'

const cookie = 'session'
const lasting = { httpOnly: true, sameSite: 'Lax', path: '/', maxAge: 400 * 24 * 3600 } as const
const fingerprint = (token: string) => createHash('sha256').update(token).digest('hex')
const tokenOf = (cookies = '') => parse(cookies, cookie)[cookie] ?? ''

/**
 * Does a page of another site, or of another port of this machine, send this? The browser would add the user's cookie.
 * The host is the request's own: a phone reaches the server under another name than this machine does.
 */
export const isForeign = (origin: string | undefined, host = '') => origin !== undefined && origin.replace(/^https?:\/\//, '') !== host

/** An account with a password, or with none yet. */
export type Protected = Pick<User, 'passwordHash'>

/** Nobody else can make it, since nobody knows the hash. */
const markOf = (browser: string, { passwordHash }: Protected) => createHmac('sha256', passwordHash ?? '').update(browser).digest('base64url')

// Prepared: each message to a room asks for every phone in it.
const sessionBy = db.select({ userId: sessions.userId }).from(sessions).where(eq(sessions.tokenHash, sql.placeholder('hash'))).prepare()

/** The signed-in user, by a request's Cookie header. */
export function userOf(cookies: string | undefined): User | undefined {
  const session = sessionBy.get({ hash: fingerprint(tokenOf(cookies)) })
  const user = byId(users, session?.userId ?? settings.testUserId)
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

  /**
   * Whose network the request comes from. A proxy on this machine has the machine's own address, and names the rider's behind
   * all that the rider may have sent. One can have endless IPv6 addresses, which begin alike.
   */
  get network() {
    const { remoteAddress = '', localAddress } = (this.context.env as HttpBindings | undefined)?.incoming.socket ?? {}
    const told = remoteAddress === localAddress && this.context.req.header('x-forwarded-for')?.split(',').at(-1)?.trim()
    return (told || remoteAddress).replace('::ffff:', '').split('::')[0]!.split(':').slice(0, 4).join(':')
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

  /** The acting user, who must work for the operator. */
  staff(id?: string): User {
    const user = this.sender(id)
    return isStaff(user) ? user : refuse('无权查看或操作')
  }

  private get isOwn() {
    return eq(sessions.tokenHash, fingerprint(tokenOf(this.cookies)))
  }

  /** Ends another user's session here, but keeps the user's own: an open chat socket hangs on it. */
  signIn(userId: string) {
    if (this.user?.id === userId) return this.partnerId = null
    this.forget()
    const token = randomBytes(32).toString('base64url')
    db.insert(sessions).values({ tokenHash: fingerprint(token), userId }).run()
    setCookie(this.context, cookie, token, lasting)
  }

  /** The partner account that this session has signed in to, until the next sign-in to the app. */
  get partnerId() {
    return db.select().from(sessions).where(this.isOwn).get()?.partnerId ?? null
  }

  set partnerId(partnerId: string | null) {
    db.update(sessions).set({ partnerId }).where(this.isOwn).run()
  }

  /** This browser's id, and its marks of the accounts that have been signed in to here. */
  private get known() {
    return getCookie(this.context, 'known')?.split('.') ?? [randomBytes(16).toString('base64url')]
  }

  /** Lets this browser be known to an account even after signing out, until the password changes. */
  remember(account: Protected) {
    const [id = '', ...marks] = this.known
    const five = [...new Set([markOf(id, account), ...marks])].slice(0, 5)
    setCookie(this.context, 'known', [id, ...five].join('.'), lasting)
  }

  /** The mark of a browser that has been signed in to this account before. */
  markOf(account: Protected | undefined) {
    const [id = '', ...marks] = this.known
    // Once, not for each mark: a cookie can bring thousands.
    const mark = account?.passwordHash && markOf(id, account)
    return mark && marks.includes(mark) ? mark : undefined
  }

  private forget() {
    db.delete(sessions).where(this.isOwn).run()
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

onClosing({ removes: ({ id }) => db.delete(sessions).where(eq(sessions.userId, id)).run() })
