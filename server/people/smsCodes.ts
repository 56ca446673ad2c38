import { createHash, randomInt } from 'node:crypto'
import { appendFileSync, mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { and, desc, eq, gt } from 'drizzle-orm'
import { isMobile } from '../../src/shared/people/accountRules'
import { db } from '../database'
import { limit } from '../limit'
import { refuse } from '../refusal'
import type { Asker } from '../session'
import { settings } from '../settings'
import { partners, smsCodes, users } from '../tables'
import { fromNow, minute, stamp } from '../time'
import { onClosing } from './closing'

/** Where text messages go: no phone is reached from here. */
export const outbox = join(settings.dataFolder, 'sms-outbox.txt')

function deliver(lbMobile: string, text: string) {
  const line = `${stamp()} ${lbMobile} ${text}`
  if (!settings.inMemory) console.info(`SMS ${line}`)
  mkdirSync(settings.dataFolder, { recursive: true })
  appendFileSync(outbox, `${line}\n`, { mode: 0o600 })
}

const tooOften = '获取验证码太频繁，请稍后再试'
/** Whoever is known has messages of their own, which strangers can't use up. */
const countOwn = limit(10, tooOften)

/** Only codes that nobody has used count: all riders of a rally may ask at once, and a stranger can't cost much. */
const countUnused = limit(500, '当前网络获取验证码太频繁，请切换网络或稍后再试')

/** Five tries for each code are many for somebody who has codes sent to hundreds of numbers. */
const countNetworkTry = limit(100, '当前网络验证码错误次数过多，请重新获取验证码')

/** Has this browser been signed in with the number before, as a user or a partner? Then its network doesn't matter. */
const isKnown = (asker: Asker, lbMobile: string) => !!(
  asker.markOf(db.select({ passwordHash: users.passwordHash }).from(users).where(eq(users.lbMobile, lbMobile)).get())
  ?? asker.markOf(db.select({ passwordHash: partners.passwordHash }).from(partners).where(eq(partners.lbAccountNumber, lbMobile)).get()))

/** Quick to work out: a code is worth nothing after five minutes, and a slow hash would only keep the server busy. */
const hashOf = (lbMobile: string, code: string) => createHash('sha256').update(`${lbMobile} ${code}`).digest('base64url')

/** A code works once, for five minutes and five tries. */
export function sendCode(asker: Asker, lbMobile: string) {
  if (!isMobile(lbMobile)) refuse('请输入正确的手机号')
  if (isKnown(asker, lbMobile)) countOwn(lbMobile)
  else {
    const lately = db.select().from(smsCodes).where(and(eq(smsCodes.lbMobile, lbMobile), gt(smsCodes.createTime, fromNow(-10 * minute)))).all()
    // The app's button allows one a minute.
    if (lately.length >= 10) refuse(tooOften)
    countUnused(asker.network)
  }
  const code = String(randomInt(1e6)).padStart(6, '0')
  db.insert(smsCodes).values({ lbMobile, codeHash: hashOf(lbMobile, code), expireTime: fromNow(5 * minute) }).run()
  deliver(lbMobile, `验证码${code}，5分钟内有效，请勿告诉他人。`)
}

/**
 * Refuses a code that isn't the newest one sent to this number. Gives what uses it up: whoever is refused for another
 * reason may send it again. The sign-in page tells the two messages apart from all others.
 */
export function checkCode(asker: Asker, lbMobile: string, code: string, whose = '') {
  if (!code) refuse(`请输入${whose}短信验证码`)
  const sent = db.select().from(smsCodes).where(eq(smsCodes.lbMobile, lbMobile)).orderBy(desc(smsCodes.id)).get()
  if (!sent) refuse(`${whose}验证码错误`)
  const thisCode = eq(smsCodes.id, sent.id)
  if (sent.used || !sent.triesLeft || sent.expireTime < stamp()) refuse(`${whose}验证码已过期`)
  const known = isKnown(asker, lbMobile)
  // Whoever has received a code types it right: the first try is always free, and guesses shut out nobody else in the network.
  const forgive = known || sent.triesLeft === 5 ? undefined : countNetworkTry(asker.network)
  if (hashOf(lbMobile, code) !== sent.codeHash) {
    db.update(smsCodes).set({ triesLeft: sent.triesLeft - 1 }).where(thisCode).run()
    refuse(`${whose}验证码错误`)
  }
  forgive?.()
  return () => {
    const { changes } = db.update(smsCodes).set({ used: true }).where(and(thisCode, eq(smsCodes.used, false))).run()
    if (!changes) refuse(`${whose}验证码已过期`)
    if (!known) countUnused(asker.network, -1)
  }
}

onClosing({ removes: ({ lbMobile }) => db.delete(smsCodes).where(eq(smsCodes.lbMobile, lbMobile ?? '')).run() })
