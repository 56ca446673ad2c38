import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Hono } from 'hono'
import sharp from 'sharp'
import { provinces } from '../../src/shared/places/regionTree'
import type { Env } from '../answer'
import { articles } from './articles'
import { compressed } from './compressed'
import { downloadPage, downloadScript, privacyPolicy, userAgreement } from './documents'
import { keep, resized, serveFile } from './keptPictures'
import { settings } from '../settings'

/** What everybody may read: the market's own pictures, the documents and the region tree. */
export const publicFiles = new Hono<Env>()

/** Each is drawn when it is first asked for. */
publicFiles.get('/pictures/:file{[\\w-]+\\.webp}', async context => {
  const file = context.req.param('file')
  const { drawing } = await import('../pictures')
  const svg = drawing(file.replace('.webp', ''))
  if (!svg) return context.notFound()
  const source = Buffer.from(svg)
  const sized = await resized(context, file, source)
  if (sized) return serveFile(context, sized)
  const path = join(settings.dataFolder, 'pictures', file)
  await keep(path, () => sharp(source).webp())
  return serveFile(context, path)
})

const clips = import.meta.glob<string>('./clips/*.webm', { query: '?inline', import: 'default' })

/** The seed's videos travel inside the program. Players read them in parts, from a file. */
publicFiles.get('/pictures/:file{clip-\\d\\.webm}', async context => {
  const file = context.req.param('file')
  const clip = await clips[`./clips/${file}`]?.()
  if (!clip) return context.notFound()
  const path = join(settings.dataFolder, 'pictures', file)
  await keep(path, () => ({ toFile: to => writeFile(to, clip.slice(clip.indexOf(',') + 1), 'base64') }))
  return serveFile(context, path)
})

const html = 'text/html; charset=utf-8'
publicFiles.get('/html/user_agreement.html', compressed(userAgreement, html))
publicFiles.get('/html/privacy_policy.html', compressed(privacyPolicy, html))
publicFiles.get('/html/download_page.html', compressed(downloadPage, html))
publicFiles.get('/html/download_page.js', compressed(downloadScript, 'text/javascript; charset=utf-8'))
for (const [name, article] of Object.entries(articles)) publicFiles.get(`/html/${name}.html`, compressed(article, html))

/** The app's own tree in the form of the download: codes of two, four and six digits, "全部" with the city's own. */
function regions() {
  const tree = provinces.map(province => ({
    name: province.label,
    code: province.value.slice(0, 2),
    childs: province.children.map(city => ({
      name: city.label,
      code: city.value.slice(0, 4),
      childs: city.children.map(({ label, value }) => ({ name: label, code: value === '0' ? city.value : value })),
    })),
  }))
  return compressed(JSON.stringify(tree), 'application/json')
}

let regionFile: ReturnType<typeof regions> | undefined
publicFiles.on('GET', ['/regions.json', '/data/regions.json'], context => (regionFile ??= regions())(context))
