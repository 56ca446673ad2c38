import type { AddressInfo } from 'node:net'
import { createServer } from 'vite'
import { expect, test } from 'vitest'
import { settings } from './settings'

test('in development the network gets the app’s own files, and nothing that lies beside them', async () => {
  const vite = await createServer({ cacheDir: settings.dataFolder, server: { port: 0, strictPort: false, hmr: false }, logLevel: 'silent' })
  try {
    await vite.listen()
    const { port } = vite.httpServer!.address() as AddressInfo
    const status = async (path: string) => (await fetch(`http://localhost:${port}/${path}`)).status
    expect(await Promise.all(['src/main.ts', 'README.md', 'README.md?import&raw', `@fs${process.cwd()}/README.md`].map(status))).toEqual([200, 403, 403, 403])
  } finally {
    await vite.close()
  }
})
