// Brings along what a fresh clone lacks; runs before anything else is installed, hence plain JavaScript.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

/** What the command says matters only when it fails. */
function install(what, command, advice = '') {
  console.info(`Installing ${what} …`)
  const { status, stdout } = spawnSync(`${command} 2>&1`, { shell: true, encoding: 'utf8', maxBuffer: Infinity })
  if (status === 0) return
  console.error(`${stdout}\nCould not install ${what}.${advice}`)
  process.exit(1)
}

const changed = file => existsSync(file) ? statSync(file).mtimeMs : 0

if (changed('package-lock.json') > changed('node_modules/.package-lock.json')) install('packages', 'npm ci --no-audit --no-fund')

/** Started as the tests do it: both find the same one. */
const hasChromium = () => Boolean(process.env.CHROMIUM) || spawnSync(
  'npx tsx -e "import(\'./tests/support/chromium.ts\').then(async tests => (await tests.startChromium()).close())"', { shell: true, stdio: 'ignore' },
).status === 0

if (process.argv.includes('--browser') && !hasChromium()) {
  const isDebiansRoot = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')
  install(
    'Chromium',
    isDebiansRoot ? '(apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y chromium)' : 'npx playwright-core install chromium',
    ' Install it yourself, or name it in CHROMIUM=/path/to/chromium, and run this again.',
  )
}
