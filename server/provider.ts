import { createHash, createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { inArray } from 'drizzle-orm'
import { Hono, type Context } from 'hono'
import { getCookie, setCookie } from 'hono/cookie'
import type { Payment } from '../src/api/order'
import { reply, type Env } from './answer'
import { db, inFolder, together } from './database'
import { linkAlipay, type Identity } from './people/linkedAccounts'
import { refuse } from './refusal'
import { people } from './seed/people'
import { Asker } from './session'
import { settings } from './settings'
import { payments, users } from './tables'

/**
 * Stands in for WeChat and Alipay: it says who somebody is and what has been paid. The app's own small sheets
 * (`src/platform/payment.ts`, `signIn.ts`) report here what the user chose; the rest of the back end believes only this.
 */
export const provider = new Hono<Env>()

// --- signed texts: they pass through the phone and come back unchanged --------------------------------

function readKey() {
  if (settings.inMemory) return randomBytes(32)
  const file = join(settings.dataFolder, 'provider.key')
  // A full disk leaves an empty one.
  if (!existsSync(file) || !readFileSync(file).length) writeFileSync(file, randomBytes(32), { mode: 0o600 })
  return readFileSync(file)
}

const key = inFolder(readKey)
const signature = (text: string) => createHmac('sha256', key).update(text).digest('base64url')

function signed(fields: Record<string, string>) {
  const text = new URLSearchParams(fields).toString()
  return `${text}&sign=${signature(text)}`
}

function verified(text = ''): Partial<Record<string, string>> {
  const [body = '', sign = ''] = text.split('&sign=')
  const expected = Buffer.from(signature(body))
  const given = Buffer.from(sign)
  const genuine = given.length === expected.length && timingSafeEqual(given, expected)
  return genuine ? Object.fromEntries(new URLSearchParams(body)) : {}
}

// --- payment -----------------------------------------------------------------------------------------

interface PaymentOrder {
  /** What is paid for; whoever sells it listens with `onPaid`. */
  kind: string
  /** Paid once at most within its kind. */
  orderNo: string
  /** Yuan */
  amount: number
  subject: string
}

/** The text that the app hands to the payment call. */
export const paymentOrder = ({ amount, ...order }: PaymentOrder, payType = 3) =>
  signed({ ...order, amount: amount.toFixed(2), payType: String(payType) })

/** What the app needs to pay by WeChat's mini-program (1), Alipay (2) or WeChat (3): the result of every paying request. */
export function paymentFor(payType: number, order: PaymentOrder): Payment {
  const text = paymentOrder(order, payType)
  const time = String(Math.floor(Date.now() / 1000))
  const nonce = randomBytes(16).toString('hex')
  if (payType === 2) return { orderInfo: text }
  if (payType === 1) return { mchId: text, timeStamp: time, nonceStr: nonce, package: 'prepay_id', signType: 'MD5', paySign: signature(text) }
  const form = { appid: 'wx-local', noncestr: nonce, package: 'Sign=WXPay', partnerid: 'local', prepayid: text, timestamp: time }
  return { ...form, sign: signature(new URLSearchParams(form).toString()) }
}

type Paid = (orderNo: string, amount: number, payType: number) => void

const listeners = new Map<string, Paid>()

/** `paid` runs in one transaction with the payment's own record; where it refuses, nothing is paid. */
export function onPaid(kind: string, paid: Paid) {
  listeners.set(kind, paid)
}

provider.post('/pay', async context => {
  const { order } = await context.req.parseBody()
  const { kind = '', orderNo = '', amount, payType } = verified(String(order))
  const paid = listeners.get(kind) ?? refuse('支付订单无效')
  together(() => {
    const payment = { kind, orderNo, amount: Number(amount) }
    if (!db.insert(payments).values(payment).onConflictDoNothing().run().changes) refuse('该订单已支付')
    paid(orderNo, payment.amount, Number(payType))
  })
  return reply(context, 200, '支付成功', 'heard')
})

// --- who somebody is ---------------------------------------------------------------------------------

const accounts = {
  wechat: { openId: users.lbAppOpenid, unionId: users.lbUnionid, nickName: users.lbWechatNickname, avatarUrl: users.lbWechatUrl },
  alipay: { openId: users.lbAlipayId, unionId: users.lbUnionid, nickName: users.lbAlipayNickname, avatarUrl: users.lbAlipayUrl },
}

type Service = keyof typeof accounts

/** The seeded people's accounts with a service. */
function seeded(service: Service): Identity[] {
  return db.select(accounts[service]).from(users).where(inArray(users.id, Object.values(people))).all()
    .flatMap(({ openId, unionId, nickName, avatarUrl }) =>
      openId && nickName ? [{ openId, nickName, unionId: unionId ?? '', avatarUrl: avatarUrl ?? '' }] : [])
}

/** A nickname is an account: the same one brings back the same person. */
function identity(service: Service, nickName: string): Identity {
  const hash = createHash('sha256').update(`${service} ${nickName}`).digest('hex')
  return seeded(service).find(account => account.nickName === nickName) ?? {
    openId: `${service}-${hash.slice(0, 24)}`,
    unionId: `union-${hash.slice(24, 48)}`,
    nickName,
    avatarUrl: `/pictures/avatar-${parseInt(hash.slice(0, 4), 16) % 24 + 1}.webp`,
  }
}

const cookie = 'provider'
const minutes = 15

/** Vouches to this browser alone: the token lies in a cookie that no script can read. */
function vouch(context: Context, who: Identity) {
  const token = signed({ ...who, until: String(Date.now() + minutes * 60_000) })
  setCookie(context, cookie, token, { httpOnly: true, sameSite: 'Lax', path: '/' })
  return token
}

function identityOf(token: string | undefined): Identity | undefined {
  const { openId, unionId = '', nickName = '', avatarUrl = '', until } = verified(token)
  return openId && Number(until) > Date.now() ? { openId, unionId, nickName, avatarUrl } : undefined
}

/** The person behind an open id, if whoever sends this request has just signed in as that person with WeChat or Alipay. */
export function vouched(context: Context, openId: string | undefined) {
  const who = identityOf(getCookie(context, cookie))
  return who?.openId === openId ? who : undefined
}

/** Whose Alipay profile an access token opens. */
export const alipayProfile = (accessToken: string | undefined) => identityOf(accessToken)

provider.get('/:service{wechat|alipay}', context =>
  reply(context, 200, '', seeded(context.req.param('service') as Service).map(({ nickName, avatarUrl }) => ({ nickName, avatarUrl }))))

provider.post('/wechat', async context => {
  const { nickName } = await context.req.parseBody()
  const who = identity('wechat', String(nickName))
  vouch(context, who)
  return reply(context, 200, '', who)
})

/**
 * The app is opened again with these arguments. The sign-in asks for the id in a list, as its `type` tells. Where somebody wants
 * to be paid, with `type` 1, the id is for the back end alone: it belongs to whoever is signed in, not to whom the address names.
 */
provider.post('/alipay', async context => {
  const { nickName, address } = await context.req.parseBody()
  const who = identity('alipay', String(nickName))
  if (/type=1\b/.test(String(address))) {
    linkAlipay(new Asker(context).sender(), who)
    return reply(context, 200, '授权成功', '')
  }
  const accessToken = vouch(context, who)
  const given = String(address).includes('type=2') ? { code: [who.openId], code1: accessToken } : { code: who.openId, accessToken }
  return reply(context, 200, '', `quelmar://alipay?${encodeURIComponent(JSON.stringify(given))}`)
})
