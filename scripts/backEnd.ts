import { getRequestListener } from '@hono/node-server'
import type { Plugin } from 'vite'

/** In development the local back end runs inside Vite and is loaded anew when its code changes. */
export function backEnd(): Plugin {
  return {
    name: 'back-end',
    apply: (_, { command, isPreview }) => command === 'serve' && !isPreview && !process.env.VITEST,
    configureServer(vite) {
      const load = <Module>(path: string) => vite.ssrLoadModule(path) as Promise<Module>
      type App = typeof import('../server/app')
      const report = (error: unknown) => vite.config.logger.error(String(error))
      load<App>('/server/app.ts').catch(report)
      vite.middlewares.use((request, response, next) => {
        load<App>('/server/app.ts').then(({ app, ownPaths }) => {
          if (ownPaths.test(request.url ?? '')) return getRequestListener(app.fetch)(request, response)
          next()
        }).catch(next)
      })
      vite.httpServer?.on('upgrade', (request, socket, head) => {
        if (!request.url?.startsWith('/KvtChatServer/')) return // the app's own updates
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
    hotUpdate({ modules }) {
      if (this.environment.name === 'ssr' && modules.length) this.environment.moduleGraph.invalidateAll()
    },
  }
}
