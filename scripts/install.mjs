// Brings along what a fresh clone lacks; runs before anything else is installed, hence plain JavaScript.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

/** What the command says matters only when it fails. */
function install(what, command) {
  console.info(`Installing ${what} …`)
  const { status, stdout } = spawnSync(`${command} 2>&1`, { shell: true, encoding: 'utf8', maxBuffer: Infinity })
  if (status === 0) return
  console.error(`${stdout}\nCould not install ${what}.`)
  process.exit(1)
}

const changed = file => existsSync(file) ? statSync(file).mtimeMs : 0

if (changed('package-lock.json') > changed('node_modules/.package-lock.json')) install('packages', 'npm ci --no-audit --no-fund')

const hasChromium = () => Boolean(process.env.CHROMIUM) || ['chromium', 'chromium-browser', 'google-chrome']
  .some(name => spawnSync(name, ['--version'], { stdio: 'ignore' }).status === 0)

if (process.argv.includes('--browser') && !hasChromium()) {
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    install('Chromium', '(apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y chromium)')
  } else {
    console.error('This needs Chromium. Install it, or name it in CHROMIUM=/path/to/chromium, and run this again.')
    process.exit(1)
  }
}
