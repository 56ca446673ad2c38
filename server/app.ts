import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { compress } from 'hono/compress'
import { HTTPException } from 'hono/http-exception'
import { config } from '../src/config'
import { reply, respond, type Env } from './answer'
import { db, inFolder } from './database'
import { map } from './map'
import { provider } from './provider'
import { publicFiles } from './files/publicFiles'
import { refuse, Refusal } from './refusal'
import { seed } from './seed'
import { isForeign } from './session'
import { settings } from './settings'
import { users } from './tables'
import { uploads } from './files/uploads'

/** The local back end: endpoints by area, files, and what stands in for the providers. */

// What a file answers or registers counts from its loading on: a new file is all that a new subject needs. Pictures are drawn later.
import.meta.glob(['./**/*.ts', '!./main.ts', '!./pictures/*', '!./**/*.test.ts'], { eager: true })

// A new database starts with a market; a test says itself what it needs.
if (!settings.inMemory) inFolder(() => db.select().from(users).get() ?? seed())

/** The paths that are answered here; all others belong to the app itself. */
export const ownPaths = new RegExp(`^/((${config.contextPath}|KvtChatServer|uploads|pictures|provider|html|v3)/|(data/)?regions\\.json)`)

export const app = new Hono<Env>()

app.use(async (context, next) => {
  await next()
  const { req, res } = context
  const code = context.get('code')
  // Of files only the failures: a page has dozens of pictures.
  if (!settings.inMemory && (code || res.status >= 400)) console.info(req.method, req.path, res.status, code ?? '')
})

app.use(({ req }, next) => {
  const { origin, host } = req.header()
  if (isForeign(origin, host)) {
    if (!settings.inMemory) console.warn(`Refused: a page of ${origin} asks ${host}. A proxy has to pass on the browser's Host, with its port.`)
    throw new HTTPException(403)
  }
  // Browsers and phones tell the length of what they send. Without it a body may come byte by byte, which holds up everybody else.
  if (req.header('transfer-encoding')) throw new HTTPException(411)
  return next()
})

app.onError((error, context) => {
  if (error instanceof Refusal) return reply(context, error.code, error.message)
  if (error instanceof HTTPException) return error.getResponse()
  // A database error's own text holds the values of the query; its cause does not.
  console.error(error.cause ?? error)
  context.status(500)
  return reply(context, 500, '服务器内部错误')
})

app.route('/', uploads)
app.route('/', publicFiles)
app.route('/v3', map)

/** Lists that come as a whole may be megabytes. What is short arrives sooner as it is. */
const packed = compress({ threshold: 20_000 })
/** Room for five times the longest text that may be published. */
const smallBody = bodyLimit({ maxSize: 2 ** 20, onError: () => refuse('内容过长，请缩短后再提交') })
app.use('/provider/*', bodyLimit({ maxSize: 1 << 16 }))
app.route('/provider', provider)
app.all(`/${config.contextPath}/*`, smallBody, packed, respond)
app.all('/KvtChatServer/*', smallBody, respond)
