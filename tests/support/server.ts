import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer, type AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const freePort = () => new Promise<number>(resolve => {
  const probe = createServer().listen(0, () => {
    const { port } = probe.address() as AddressInfo
    probe.close(() => resolve(port))
  })
})

/** The built server with data of its own, which it keeps when it is started again. */
export async function newServer() {
  const port = await freePort()
  const folder = mkdtempSync(join(tmpdir(), 'market-'))
  const address = `http://localhost:${port}`

  const run = async () => {
    const server = spawn(process.execPath, ['build/server/main.js'], {
      env: { ...process.env, VITEST: undefined, NODE_ENV: undefined, PORT: String(port), DATA_FOLDER: folder },
      stdio: ['ignore', 'ignore', 'inherit'],
    })
    const start = Date.now()
    while (!await fetch(address).then(response => response.ok, () => false)) {
      if (server.exitCode !== null || Date.now() - start > 20_000) throw new Error('the server did not start')
      await new Promise(resolve => setTimeout(resolve, 50))
    }
    return server
  }
  let server = await run()

  const stop = () => new Promise<void>(resolve => {
    server.once('exit', () => resolve())
    server.kill()
  })
  return {
    address,
    folder,
    stop,
    startAgain: async () => { server = await run() },
    end: async () => {
      await stop()
      rmSync(folder, { recursive: true, force: true })
    },
  }
}
