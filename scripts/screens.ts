import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import type { Query } from '../src/platform/stack/pageStack'
import type { PagePath } from '../src/pageTable'
import { front, go, phoneIn, signIn, startChromium } from '../tests/support/chromium'
import { newServer } from '../tests/support/server'

/** Takes the README's pictures of the app anew, from a market as it has just been seeded. */

const screens: [name: string, path: PagePath, query?: Query][] = [
  ['home', 'pages/index/index'],
  ['motorcycle', 'pageA/carDetail/carDetail', { vehicleId: '2001' }],
  ['orders', 'pages/order/order'],
  ['community', 'pages/circle/index'],
  ['rides', 'pageD/ridingIndex/ridingIndex'],
  ['mall', 'pageF/home/home'],
]

/** Large enough for the sharpest screens, and small enough for a page that everybody loads. */
const [width, height, scale] = [600, 1280, 1.6]
/** A phone's round corners, with a line that shows them on a white page. */
const corners = (paint: string) => Buffer.from(
  `<svg width="${width}" height="${height}"><rect x="1" y="1" width="${width - 2}" height="${height - 2}" rx="32" ${paint}/></svg>`)

const folder = 'docs/screens'
mkdirSync(folder, { recursive: true })
const server = await newServer()
const browser = await startChromium()
let bytes = 0
for (const [name, path, query] of screens) {
  const phone = await phoneIn(browser, server.address, { viewport: { width: width / scale, height: height / scale }, deviceScaleFactor: scale })
  await signIn(phone, '13800000001')
  await go(phone, path, query)
  await front(phone).locator('img').nth(3).waitFor()
  await phone.waitForFunction(() => [...document.images].every(({ complete, loading }) => complete || loading === 'lazy'))
  await phone.waitForTimeout(1000) // before the carousels turn
  const { size } = await sharp(await phone.screenshot())
    .composite([{ input: corners('fill="none" stroke="#ccc" stroke-width="2"') }, { input: corners('stroke="black"'), blend: 'dest-in' }])
    .webp({ quality: 80 })
    .toFile(`${folder}/${name}.webp`)
  bytes += size
}
await browser.close()
await server.end()
console.info(`${screens.length} pictures in ${folder}: ${Math.round(bytes / 1000)} kB`)
