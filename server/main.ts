import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import type { Server } from 'node:http'
import { join } from 'node:path'
import { createAdaptorServer } from '@hono/node-server'
import { Hono } from 'hono'
import { getMimeType } from 'hono/utils/mime'
import { app, ownPaths } from './app'
import { takeSocket } from './chatSocket'
import { doChores } from './chores'
import { compressed } from './files/compressed'
import { byId } from './rows'
import { password, people } from './seed'
import { settings } from './settings'
import { users } from './tables'
import { stamp } from './time'

/** Serves the built app and its back end on one port. */

function fail(message: string): never {
  console.error(message)
  process.exit(1)
}

// A full disk, or a reader that has gone, ends the log and not the server.
for (const log of [process.stdout, process.stderr]) log.on('error', () => {})

const built = join(import.meta.dirname, '../app')
if (!existsSync(join(built, 'index.html'))) fail('The app has not been built yet. "npm start" builds and serves it.')

/** In memory; whatever lies under /assets/ carries a hash of its content in its name. */
const files = new Map(readdirSync(built, { recursive: true, withFileTypes: true }).filter(entry => entry.isFile()).map(entry => {
  const file = join(entry.parentPath, entry.name)
  const path = file.slice(built.length).replaceAll('\\', '/')
  const cacheControl = path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache'
  return [path === '/index.html' ? '/' : path, compressed(readFileSync(file), getMimeType(file) ?? 'application/octet-stream', cacheControl)]
}))

const site = new Hono()

/** "重试" on the launch picture stands in the page itself: no file may have come. */
const again = createHash('sha256').update('location.reload()').digest('base64')

site.use(async (context, next) => {
  await next()
  context.header('X-Content-Type-Options', 'nosniff')
  // Articles and messages come from users: whatever slips into a page, only the app's own files run.
  context.header('Content-Security-Policy', `script-src 'self' 'unsafe-hashes' 'sha256-${again}'; object-src 'none'; base-uri 'self'`)
})

site.all('*', context => {
  const { path, raw } = context.req
  if (ownPaths.test(path)) return app.fetch(raw, context.env)
  return files.get(path)?.(context) ?? context.notFound()
})

// A large video over a weak network takes longer than Node's five minutes.
const server = createAdaptorServer({ fetch: site.fetch, serverOptions: { requestTimeout: 3600_000 } }) as Server
server.on('upgrade', takeSocket)
setInterval(doChores, 3000).unref()

server.on('error', (error: NodeJS.ErrnoException) => fail(error.code === 'EADDRINUSE'
  ? `Port ${settings.port} is taken. Stop what uses it, or set PORT to a free one, such as ${settings.port + 1}.`
  : error.message))

server.listen(settings.port, async () => {
  const phone = (id: string) => byId(users, id)?.lbMobile ?? '(account closed, "npm run reset" brings it back)'
  console.info(`
  http://localhost:${settings.port}

  Sign in as a rider with ${phone(people.rider)}, as an owner with ${phone(people.owner)}; the password is ${password}.

  It is ${stamp().slice(0, -3)} here. Where the browser's clock shows another hour, set TZ to its time zone, such as Asia/Shanghai.
`)
  // Compresses the app before somebody waits for it.
  for (const path of files.keys()) await site.request(path, { headers: { 'Accept-Encoding': 'br' } })
})

// What is running may finish; the chat's sockets would stay open for ever.
for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => {
    server.close()
    setTimeout(() => process.exit(), 500)
  })
}
