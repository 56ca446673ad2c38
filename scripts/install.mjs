// Brings along what a fresh clone lacks; runs before anything else is installed, hence plain JavaScript.
import { execSync, spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

const run = command => execSync(command, { stdio: 'inherit' })
const changed = file => existsSync(file) ? statSync(file).mtimeMs : 0

if (changed('package-lock.json') > changed('node_modules/.package-lock.json')) run('npm ci --no-audit --no-fund')

const hasChromium = () => Boolean(process.env.CHROMIUM) || ['chromium', 'chromium-browser', 'google-chrome']
  .some(name => spawnSync(name, ['--version'], { stdio: 'ignore' }).status === 0)

if (process.argv.includes('--browser') && !hasChromium()) {
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    run('apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq chromium')
  } else {
    console.error('The journeys need Chromium. Install it, or name it in CHROMIUM=/path/to/chromium, and run this again.')
    process.exit(1)
  }
}
