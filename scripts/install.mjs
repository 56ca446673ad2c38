// Brings along what a fresh clone lacks; runs before anything else is installed, and on any Node: hence plain, old JavaScript.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

function fail(message) {
  console.error(message)
  process.exit(1)
}

// For any other npm leaves out what builds the app, without a word.
const [main, minor] = process.versions.node.split('.').map(Number)
if (main < 20 || main === 21 || minor < ({ 20: 19, 22: 12 }[main] || 0)) {
  fail(`This needs Node 20.19, 22.12 or later, and runs on ${process.versions.node}. https://nodejs.org has the newest one.`)
}

/** What the command says matters only when it fails. */
function install(what, command, advice = '') {
  console.info(`Installing ${what} …`)
  const { status, stdout } = spawnSync(`${command} 2>&1`, { shell: true, encoding: 'utf8', maxBuffer: Infinity })
  if (status !== 0) fail(`${stdout}\nCould not install ${what}.${advice}`)
}

const changed = file => existsSync(file) ? statSync(file).mtimeMs : 0

/**
 * The database's binary is made for one main version of Node, and npm leaves out that of the build tool where Node is too old.
 * A process of its own tries them: Windows removes no file that is loaded here.
 */
const fitsNode = () => spawnSync(process.execPath, ['-e', "require('vite'); new (require('better-sqlite3'))(':memory:').close()"]).status === 0

if (changed('package-lock.json') > changed('node_modules/.package-lock.json') || !fitsNode()) install('packages', 'npm ci --no-audit --no-fund')

/** Why Chromium doesn't start. It is started as the tests do it: both find the same one. */
function fault() {
  const start = 'import("./tests/support/chromium.ts").then(async tests => (await tests.startChromium()).close())'
  const { status, stderr } = spawnSync(process.execPath, ['--import', 'tsx', '-e', start], { encoding: 'utf8' })
  return status === 0 ? '' : stderr.replace(/Call log:.*/s, '') // which says the same again
}

if (process.argv.includes('--browser')) {
  let reason = fault()
  if (reason && !process.env.CHROMIUM) {
    const isDebiansRoot = process.platform === 'linux' && process.getuid() === 0 && existsSync('/usr/bin/apt-get')
    install(
      'Chromium',
      isDebiansRoot ? '(apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y chromium)' : 'npx playwright-core install chromium',
      ' Install it yourself, or name it in CHROMIUM=/path/to/chromium, and run this again.',
    )
    reason = fault()
  }
  if (reason) {
    fail(`${reason}
${process.env.CHROMIUM || 'Chromium'} doesn't start. Where libraries are missing, "sudo npx playwright-core install-deps chromium" brings them.
Another browser can be named in CHROMIUM=/path/to/chromium.`)
  }
}
