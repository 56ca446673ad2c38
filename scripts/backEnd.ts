import type { Duplex } from 'node:stream'
import { getRequestListener } from '@hono/node-server'
import type { Plugin } from 'vite'

/** In development the local back end runs inside Vite and is loaded anew when its code changes. */
export function backEnd(): Plugin {
  const phones = new Set<Duplex>()
  return {
    name: 'back-end',
    apply: (_, { command, isPreview }) => command === 'serve' && !isPreview && !process.env.VITEST,
    configureServer(vite) {
      const load = <Module>(path: string) => vite.ssrLoadModule(path) as Promise<Module>
      type App = typeof import('../server/app')
      let reported: unknown
      // What can't be loaded fails with the same error until the next change, every three seconds.
      const report = (error: unknown) => {
        if (error !== reported) vite.config.logger.error(String(error))
        reported = error
      }
      load<App>('/server/app.ts').catch(report)
      vite.middlewares.use((request, response, next) => {
        load<App>('/server/app.ts').then(({ app, ownPaths }) => {
          if (ownPaths.test(request.url ?? '')) return getRequestListener(app.fetch)(request, response)
          next()
        }, error => {
          report(error)
          // A page that is opened meanwhile comes back by itself.
          response.writeHead(500, { 'Content-Type': 'text/html; charset=utf-8' })
            .end(`<script>setTimeout(() => location.reload(), 1000)</script><pre>${String(error).replaceAll('<', '&lt;')}</pre>`)
        }).catch(next)
      })
      vite.httpServer?.on('upgrade', (request, socket, head) => {
        if (!request.url?.startsWith('/KvtChatServer/')) return // the app's own updates
        phones.add(socket)
        for (const end of ['close', 'error']) socket.on(end, () => phones.delete(socket))
        load<typeof import('../server/chatSocket')>('/server/chatSocket.ts').then(({ takeSocket }) => takeSocket(request, socket, head))
          .catch(report)
      })
      // Loaded each time, for the chores of the newest code.
      const timer = setInterval(() => {
        load<typeof import('../server/chores')>('/server/chores.ts').then(({ doChores }) => doChores()).catch(report)
      }, 3000)
      vite.httpServer?.on('close', () => clearInterval(timer)) // a changed configuration starts another server in its place
    },
    /** All of it: a file that is loaded again beside the others would register twice with them. */
    hotUpdate({ type, file, modules }) {
      // A new file may have been imported before it was there.
      const concernsServer = modules.length || (type === 'create' && file.endsWith('.ts'))
      if (this.environment.name !== 'ssr' || !concernsServer) return
      this.environment.moduleGraph.invalidateAll()
      for (const phone of phones) phone.destroy() // only the old chat knows them: they connect again, to the new one
    },
  }
}
