import { execSync } from 'node:child_process'
import type { TestProject } from 'vitest/node'
import { newServer } from './server'

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the built app is served for the journeys. */
    address: string
    /** Its data, with the outbox of text messages. */
    dataFolder: string
  }
}

/** Builds app and back end as users get them, first screen within its budget, and serves them until the journeys are over. */
export default async function serve({ provide }: TestProject) {
  // Vitest's own marks would make it another app: no production, no styles of the controls. So would an operator's settings.
  const settings = Object.keys(process.env).filter(name => /^(VITE|OPERATOR)_/.test(name))
  const env = { ...process.env, ...Object.fromEntries(['VITEST', 'NODE_ENV', ...settings].map(name => [name, undefined])) }
  execSync('npm run --silent size', { env, stdio: ['ignore', 'inherit', 'inherit'] })
  const server = await newServer()
  provide('address', server.address)
  provide('dataFolder', server.folder)
  return server.end
}
