import { readdirSync, readFileSync } from 'node:fs'
import { brotliCompressSync } from 'node:zlib'

/** What the first screen costs over the wire: everything that `index.html` names, compressed. */

const budget = { js: 49, css: 3.5 }

const folder = 'build/app'
const html = readFileSync(`${folder}/index.html`, 'utf8')
const kB = (content: Buffer) => brotliCompressSync(content).length / 1000
const named = [...html.matchAll(/(?:src|href)="\/(assets\/[^"]+\.(js|css))"/g)].map(([, file = '', kind = '']) => ({ file, kind }))

let over = false
for (const kind of ['js', 'css'] as const) {
  const sum = named.filter(file => file.kind === kind).reduce((total, { file }) => total + kB(readFileSync(`${folder}/${file}`)), 0)
  over ||= sum > budget[kind]
  console.log(`first screen, ${kind}: ${sum.toFixed(1)} kB of ${budget[kind]} kB`)
}
console.log(`all chunks: ${readdirSync(`${folder}/assets`).length} files`)
process.exitCode = over ? 1 : 0
