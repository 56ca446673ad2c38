import { writeFileSync } from 'node:fs'
import { build } from 'vite'
import release from '../package.json' with { type: 'json' }
import { packUpdate } from './packUpdate.ts'
import { updateSettings } from './phoneSettings.ts'

const settings = updateSettings()
await build({ mode: 'phone', logLevel: 'warn', build: { outDir: 'build/phone' } })
const { zip, signature } = packUpdate('build/phone', settings)
const file = `build/quelmar-${release.version}.zip`
writeFileSync(file, zip)
writeFileSync(`${file}.sig`, signature)
console.log(`${file} and its signature ${file}.sig`)
