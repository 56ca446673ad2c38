// Removes what the back end has stored; its next start brings the seed back.
import { existsSync, readdirSync, rmSync } from 'node:fs'
import { join, resolve } from 'node:path'

const folder = resolve(process.env.DATA_FOLDER || 'data')
/** macOS leaves a file of its own in folders that somebody has looked at. */
const ours = /^(\.DS_Store|market\.db(-wal|-shm)?|uploads|pictures|resized|provider\.key|sms-outbox\.txt)$/
const names = existsSync(folder) ? readdirSync(folder) : []

const foreign = names.find(name => !ours.test(name))
if (foreign) {
  console.error(`${folder} holds "${foreign}", which is none of the market's data. Nothing has been removed.`)
  process.exit(1)
}
try {
  for (const name of names) rmSync(join(folder, name), { recursive: true })
} catch ({ message }) {
  // Windows removes nothing that is open.
  console.error(`${message}\nStop the server if it is running, and run this again.`)
  process.exit(1)
}
console.info(`${folder} is empty. Restart the server if it is running.`)
