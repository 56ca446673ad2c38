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
import { smsCodes, users } from '../tables'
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
/** Thousands of riders can share the address of one carrier. */
const fromAddress = limit(100, tooOften)

/** Five tries for each code are many for somebody who has codes sent to a hundred numbers. */
const countNetworkTry = limit(100, '当前网络验证码错误次数过多，请稍后再试')

/** Quick to work out: a code is worth nothing after five minutes, and a slow hash would only keep the server busy. */
const hashOf = (lbMobile: string, code: string) => createHash('sha256').update(`${lbMobile} ${code}`).digest('base64url')

/** A code works once, for five minutes and five tries. */
export function sendCode(lbMobile: string, address: string) {
  if (!isMobile(lbMobile)) refuse('请输入正确的手机号')
  const lately = db.select().from(smsCodes).where(and(eq(smsCodes.lbMobile, lbMobile), gt(smsCodes.createTime, fromNow(-10 * minute)))).all()
  // The app's button allows one a minute.
  if (lately.length >= 10) refuse(tooOften)
  fromAddress(address)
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
  // As with passwords: strangers in its network can't shut out a browser that has been signed in before.
  const isKnown = asker.markOf(db.select().from(users).where(eq(users.lbMobile, lbMobile)).get())
  const forgive = isKnown ? undefined : countNetworkTry(asker.network)
  if (hashOf(lbMobile, code) !== sent.codeHash) {
    db.update(smsCodes).set({ triesLeft: sent.triesLeft - 1 }).where(thisCode).run()
    refuse(`${whose}验证码错误`)
  }
  forgive?.()
  return () => {
    const { changes } = db.update(smsCodes).set({ used: true }).where(and(thisCode, eq(smsCodes.used, false))).run()
    if (!changes) refuse(`${whose}验证码已过期`)
  }
}

onClosing({ removes: ({ lbMobile }) => db.delete(smsCodes).where(eq(smsCodes.lbMobile, lbMobile ?? '')).run() })
