import { execSync, spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer, type AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the built app is served for the journeys. */
    address: string
  }
}

const freePort = () => new Promise<number>(resolve => {
  const probe = createServer().listen(0, () => {
    const { port } = probe.address() as AddressInfo
    probe.close(() => resolve(port))
  })
})

/** Builds app and back end as users get them, and serves them with data of their own until the journeys are over. */
export default async function serve({ provide }: TestProject) {
  execSync('npm run --silent build', { stdio: ['ignore', 'inherit', 'inherit'] })
  const port = await freePort()
  const folder = mkdtempSync(join(tmpdir(), 'market-'))
  const server = spawn(process.execPath, ['build/server/main.js'], {
    env: { ...process.env, VITEST: undefined, NODE_ENV: undefined, PORT: String(port), DATA_FOLDER: folder },
    stdio: ['ignore', 'ignore', 'inherit'],
  })
  const address = `http://localhost:${port}`
  for (const start = Date.now(); ; await new Promise(resolve => setTimeout(resolve, 50))) {
    if (await fetch(address).then(response => response.ok, () => false)) break
    if (server.exitCode !== null || Date.now() - start > 20_000) throw new Error('the server did not start')
  }
  provide('address', address)
  return () => {
    server.kill()
    rmSync(folder, { recursive: true, force: true })
  }
}
