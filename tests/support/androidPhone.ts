import { execSync } from 'node:child_process'
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { inject } from 'vitest'
import { WebSocket } from 'ws'
import type { PhonePlugin } from '../../plugins/phone'
import type { Query } from '../../src/platform/stack/pageStack'
import type { PagePath } from '../../src/pageTable'
import { newPhone, otherForm } from './browser'
import { rightSettings } from './phoneSettings'

/**
 * The app as an Android phone runs it: Capacitor's own bridge in the page, and beyond it a native side that the test
 * plays. Page and back end have two origins, so that no request reaches it but by that side.
 */

const bridge = 'node_modules/@capacitor/android/capacitor'

interface Plugin {
  name: string
  methods: { name: string; rtype?: string }[]
}

/** A plugin as its source declares it, in Java or Kotlin. */
function declared(source: string): Plugin[] {
  const [, name] = /@CapacitorPlugin\([^"]*name = "(\w+)"/.exec(source) ?? []
  const methods = [...source.matchAll(/@PluginMethod(?:\(returnType = PluginMethod\.RETURN_(\w+)\))?\s[^(]*?(\w+)\(/g)]
  return name ? [{ name, methods: methods.map(([, kind = 'PROMISE', name = '']) => ({ name, rtype: kind === 'NONE' ? undefined : kind.toLowerCase() })) }] : []
}

/** What the native side tells the page of its plugins: calls that aren't there fail as they would on a phone. */
function installedPlugins() {
  const read = (file: string) => readFileSync(file, 'utf8')
  const { dependencies } = JSON.parse(read('package.json')) as { dependencies: Record<string, string> }
  const folders = Object.keys(dependencies).map(name => `node_modules/${name}/android/src/main`).filter(existsSync)
  const sources = [...folders, `${bridge}/src/main/java`].flatMap(folder => readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(java|kt)$/.test(file)).map(file => read(join(folder, file))))
  const { methods } = declared(`@CapacitorPlugin(name = "every")${read(`${bridge}/src/main/java/com/getcapacitor/Plugin.java`)}`)[0]!
  return sources.flatMap(declared).map(plugin => ({ ...plugin, methods: [...plugin.methods, ...methods] }))
}

/** Builds the app for phones, in a folder of its own: an operator's build is left alone. */
export function buildForPhones() {
  const folder = mkdtempSync(join(tmpdir(), 'phone-'))
  const svcUrl = inject('address')
  const env = {
    ...process.env, VITEST: undefined, NODE_ENV: undefined, ...rightSettings,
    VITE_SVC_URL: svcUrl, VITE_CHAT_HOST: new URL(svcUrl).host, VITE_MAP_URL: svcUrl,
  }
  execSync(`npx vite build --mode phone --outDir "${folder}" --emptyOutDir --logLevel warn`, { env, stdio: ['ignore', 'inherit', 'inherit'] })
  return { folder, end: () => rmSync(folder, { recursive: true, force: true }) }
}

interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Record<string, unknown>
}

/** A phone with the app on it, not started yet. */
export async function newAndroidPhone(folder: string) {
  const origin = 'http://localhost'
  const phone = await newPhone()
  const context = phone.context()
  const listeners: Call[] = []

  const files = new Map<string, Buffer>()
  /** What each method does that the app may call, by "Plugin.method". It refuses by throwing an error. */
  const native: Record<string, (options: never) => unknown> = {
    async 'Phone.request'({ url, method, headers, body, file = '', timeout }: Parameters<PhonePlugin['request']>[0]) {
      const data = body ? Buffer.from(body, 'base64') : files.get(file)
      const response = await context.request.fetch(url, { method, headers, data, timeout })
      // The operator's back end writes ids as numbers.
      return { status: response.status(), text: otherForm(await response.text()) }
    },
    'Phone.keep'({ file, piece }: Record<'file' | 'piece', string>) {
      files.set(file, Buffer.concat([files.get(file) ?? Buffer.of(), Buffer.from(piece, 'base64')]))
    },
    'Phone.drop': ({ file }: { file: string }) => void files.delete(file),
    'App.getLaunchUrl': () => undefined,
    'Clipboard.read': () => ({ value: '', type: 'text/plain' }),
    'Geolocation.getCurrentPosition': () => ({ coords: { longitude: 116.46, latitude: 39.92 } }),
    'Geolocation.requestPermissions': () => ({ location: 'granted', coarseLocation: 'granted' }),
    'LiveUpdate.getCurrentBundle': () => ({ bundleId: null }),
    'LiveUpdate.ready': () => ({}),
    'ScreenOrientation.lock': () => undefined,
    'SplashScreen.hide': () => undefined,
  }

  const answer = async (call: Call) => {
    try {
      return { success: true, data: await native[`${call.pluginId}.${call.methodName}`]!(call.options as never) }
    } catch (error) {
      return { success: false, error: { message: (error as Error).message } }
    }
  }
  const tell = (call: Call, result: object) =>
    phone.evaluate(`androidBridge.onmessage({ data: ${JSON.stringify(JSON.stringify({ ...call, ...result }))} })`)

  await phone.exposeFunction('toNative', async (message: string) => {
    const call = JSON.parse(message) as Call
    if (call.methodName === 'addListener') listeners.push(call)
    else await tell(call, await answer(call)).catch(() => {}) // the page may have been left
  })
  await phone.addInitScript(`
    window.Capacitor = { DEBUG: false, isLoggingEnabled: false, Plugins: {}, PluginHeaders: ${JSON.stringify(installedPlugins())} }
    window.WEBVIEW_SERVER_URL = '${origin}'
    window.CapacitorHttpAndroidInterface = { isEnabled: () => true }
    window.androidBridge = { postMessage: message => void toNative(message) }
    ${readFileSync(`${bridge}/src/main/assets/native-bridge.js`, 'utf8')}`)

  await phone.route(url => url.origin === origin, async (route, sent) => {
    const { pathname, searchParams } = new URL(sent.url())
    const proxied = searchParams.get('u')
    if (proxied) return route.fulfill({ response: await context.request.get(proxied) })
    const file = join(folder, pathname === '/' ? 'index.html' : pathname)
    return existsSync(file) ? route.fulfill({ path: file }) : route.fulfill({ status: 404 })
  })
  await phone.routeWebSocket(/KvtChatServer/, async socket => {
    const origin = inject('address') // the only one whose pages the local chat takes
    const cookie = (await context.cookies(origin)).map(({ name, value }) => `${name}=${value}`).join('; ')
    const service = new WebSocket(socket.url(), { origin, headers: { cookie } })
    service.on('message', frame => socket.send(String(frame)))
    service.on('close', () => void socket.close())
    service.on('error', error => console.warn('no chat', error))
    socket.onMessage(frame => service.send(frame))
    socket.onClose(() => service.close())
    await new Promise(resolve => { service.on('open', resolve).on('close', resolve) })
  })

  return {
    phone,
    native,
    /** At the home tab, or where that leads. */
    start: () => phone.goto(origin),
    open: (path: PagePath, query: Query = {}) => phone.goto(`${origin}/#/${path}?${new URLSearchParams(query)}`),
    emit: (pluginId: string, eventName: string, data: object) => Promise.all(listeners
      .filter(call => call.pluginId === pluginId && call.options.eventName === eventName).map(call => tell(call, { success: true, data }))),
  }
}
