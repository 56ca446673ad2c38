import { once } from 'node:events'
import { existsSync, writeFileSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { join, resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import Sqlite from 'better-sqlite3'
import { createServer, normalizePath, type ViteDevServer } from 'vite'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { chatUserId } from '../src/shared/chat/chatFrames'
import { password, people } from './seed'
import { settings } from './settings'

let vite: ViteDevServer
let address: string
/** What server/time.ts ends with. */
let addition = ''
const later = normalizePath(join(settings.dataFolder, 'later.ts'))
const withAddition = {
  name: 'with-addition',
  transform: (code: string, id: string) => id.endsWith('/server/time.ts') ? code + addition : undefined,
  resolveId: (id: string) => id === './later' && existsSync(later) ? later : undefined,
}

beforeAll(async () => {
  vi.stubEnv('VITEST', undefined) // the back end that others have while they develop
  vi.stubEnv('DATA_FOLDER', settings.dataFolder)
  vite = await createServer({ plugins: [withAddition], cacheDir: settings.dataFolder, server: { port: 0, strictPort: false }, logLevel: 'silent' })
  await vite.listen()
  address = `localhost:${(vite.httpServer!.address() as AddressInfo).port}`
})
afterAll(() => vite.close())

const change = () => vite.watcher.emit('change', resolve('server/time.ts'))
const status = async (path: string) => (await fetch(`http://${address}/${path}`)).status

test('the network gets the app’s own files, and nothing that lies beside them', async () => {
  const paths = ['src/main.ts', 'README.md', 'README.md?import&raw', `@fs${pathToFileURL('README.md').pathname}`]
  expect(await Promise.all(paths.map(status))).toEqual([200, 403, 403, 403])
})

test('a file of the server may be imported before it is there', async () => {
  addition = "import './later'"
  change()
  await expect.poll(() => status('regions.json')).toBe(500)
  writeFileSync(later, '')
  vite.watcher.emit('add', later)
  await expect.poll(() => status('regions.json')).toBe(200)
})

test('after a change to the server phones connect anew; a market that can\'t follow it waits for the next one', async () => {
  const signIn = () => fetch(`http://${address}/jeecg-boots/App/lbUser/selectUserAppLogin`, {
    method: 'POST', body: new URLSearchParams({ mobile: '13800000001', password }),
  })
  const headers = { cookie: (await signIn()).headers.getSetCookie().map(set => set.split(';')[0]).join('; ') }
  const phone = new WebSocket(`ws://${address}/KvtChatServer/chat/${chatUserId(people.rider)}`, { headers })
  await once(phone, 'open')
  const closed = once(phone, 'close')

  const file = new Sqlite(join(settings.dataFolder, 'market.db'))
  file.exec("ALTER TABLE lb_user ADD COLUMN lb_motto text; UPDATE lb_user SET lb_motto = '慢慢骑'")
  change()
  await closed
  expect((await signIn()).status).toBe(500)
  file.exec('UPDATE lb_user SET lb_motto = NULL')
  change()
  await expect.poll(async () => (await signIn()).status).toBe(200)
})
