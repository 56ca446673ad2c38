import { existsSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { operatorOf } from '../src/shared/operator.ts' // with its ending: Vite's configuration reads the settings, too

/** Settings of the local back end, from the environment. */
const { env } = process

/** One of these words, or none, which a misspelled one would quietly count as. */
function choice(name: string, ...words: string[]) {
  const word = env[name]
  if (word && !words.includes(word)) throw new Error(`${name} can be "${words.join('" or "')}", not "${word}"`)
  return word
}

/** Without its "https://", or with one where none belongs, an address builds an app that loads nothing, or one without a chat. */
function checkForm(name: string, form: RegExp, example: string) {
  if (env[name] && !form.test(env[name])) throw new Error(`${name} can be ${example}, not "${env[name]}"`)
}

function portNumber() {
  const port = Number(env.PORT || 8080)
  if (!Number.isInteger(port) || port < 0 || port > 65535) throw new Error(`PORT can be a number up to 65535, not "${env.PORT}"`)
  return port
}

/** Node quietly takes a zone that it doesn't know for UTC. It knows more than `Intl` does: "CST-8", ":Asia/Shanghai", a zone file's path. */
function checkTimeZone() {
  if (!env.TZ) return void delete env.TZ // an empty one would count as UTC, too
  const zone = env.TZ.replace(/^:/, '')
  const summer = new Date(2026, 6) // when London, too, has another time than UTC
  const timeIn = (timeZone: string) => {
    try {
      return summer.toLocaleString('en', { timeZone })
    } catch {
      return undefined
    }
  }
  const isUtc = /^\D+0$/.test(zone) || timeIn(zone) === timeIn('UTC') || existsSync(resolve('/usr/share/zoneinfo', zone))
  if (!summer.getTimezoneOffset() && !isUtc) throw new Error(`TZ can be a time zone such as "Asia/Shanghai", not "${env.TZ}"`)
}

checkTimeZone()
checkForm('VITE_SVC_URL', /^https?:\/\/[^\s/]/, 'an address such as "https://api.example.cn"')
checkForm('VITE_CHAT_HOST', /^[^\s/]+\/*$/, 'a host such as "chat.example.cn"')
const appEnv = choice('VITE_ENV', 'dev', 'test', 'prod')

export const settings = {
  port: portNumber(),
  /** Everything that outlives a restart: the database, the uploads, the outbox of text messages. Tests remove theirs in the end. */
  dataFolder: env.VITEST ? join(tmpdir(), `market-test-${process.pid}`) : resolve(env.DATA_FOLDER || 'data'),
  /** A test keeps its data to itself, in memory. */
  inMemory: env.VITEST !== undefined,
  /** Requests without a session act as this user, as the app does when it is built with the same setting. */
  testUserId: appEnv && appEnv !== 'prod' ? env.VITE_TEST_USER_ID : undefined,
  /** What the recognition makes of uploaded papers: "unreadable", "otherName", "otherNumber"; as a rule they are the rider's own. */
  papers: choice('PAPERS', 'unreadable', 'otherName', 'otherNumber'),
  /** What becomes of a published vehicle: "refused", or its "licence" counts as unclear; as a rule it is approved. */
  vehicleReview: choice('VEHICLE_REVIEW', 'refused', 'licence'),
  /** What becomes of a withdrawal: "refused"; as a rule it is paid out. */
  payouts: choice('PAYOUTS', 'refused'),
  /** What the staff say to a new circle, and to whoever wants to own one: "refused"; as a rule they agree. */
  circleReview: choice('CIRCLE_REVIEW', 'refused'),
  /** What the staff say to a new merchant: "refused", or the grade "A" or "B"; as a rule it begins with C. */
  merchantReview: choice('MERCHANT_REVIEW', 'refused', 'A', 'B', 'C'),
  /** What becomes of an application to be an area partner: "refused"; as a rule it is approved. */
  partnerReview: choice('PARTNER_REVIEW', 'refused'),
  /** What the mall says to buyers who want their money back: "refused"; as a rule it agrees. */
  mallRefunds: choice('MALL_REFUNDS', 'refused'),
  /** Who runs the market, as the agreements name it. */
  operator: {
    ...operatorOf(env),
    /** Since when the agreements hold */
    since: env.AGREEMENTS_SINCE ?? '2026年1月1日',
  },
}
