import type { Server } from 'node:http'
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
      vite.middlewares.use((request, response, next) => {
        load<App>('/server/app.ts').then(({ app, ownPaths }) => {
          if (ownPaths.test(request.url ?? '')) return getRequestListener(app.fetch)(request, response)
          next()
        }).catch(next)
      })
      void load<typeof import('../server/chatSocket')>('/server/chatSocket.ts').then(({ attachChat }) => attachChat(vite.httpServer as Server))
        .catch((error: unknown) => vite.config.logger.error(String(error)))
      // Loaded each time, for the chores of the newest code.
      setInterval(() => void load<typeof import('../server/chores')>('/server/chores.ts').then(({ doChores }) => doChores()), 3000).unref()
    },
  }
}
